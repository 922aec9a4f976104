#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <functional>
#include <optional>
#include <string>

namespace Fluvo {

// Base class of the editors: shows a part of a world. One finger moves the chosen things, or the view. Two
// fingers turn the chosen things, or move and zoom the view. Positions are in the world, y up.
class CanvasScreen : public WidgetScreen {
public:
    void draw(int pass) override;
    void turnWheel(float notches) override;   // positive: away from the player, which zooms in

    // Calls `then`, which closes the screen or the program. If that would lose work, asks the player first.
    virtual void dropWork(std::function<void()> then) { then(); }

    // Returns the position in pixels of the thing with this name. Some screens scroll there first. For
    // scripts that simulate fingers.
    virtual std::optional<Vector2> reveal(const std::string&) { return {}; }

    Vector2 getCameraCentre() const { return mCentre; }
    Vector2 getCameraSize() const { return mSize; }

protected:
    explicit CanvasScreen(int screenId, int canvas = 0);   // `canvas`: ID of a widget

    struct Pair {        // how two fingers have moved since the last frame
        float turn;      // radians, counter-clockwise
        float stretch;   // growth of the distance between them, in world units
        Vector2 movement;
    };
    virtual void drawWorld() = 0;   // called with the projection of the world
    virtual void fingerDown(Vector2) {}
    // Gets the position now and the one before. False: the view moves instead.
    virtual bool fingerMoved(Vector2, Vector2) { return false; }
    virtual bool fingersMoved(const Pair&) { return false; }   // false: the view moves and zooms
    virtual void tapped(Vector2) {}
    virtual void fingersLifted() {}

    void playWidgetSound(Tessaro::Widget& widget, Tessaro::WidgetFingerEvent event) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;

    void showWidth(float width);   // the height depends on the shape of the screen
    void look(Vector2 centre, Vector2 size) { mCentre = centre, mSize = size; }
    Vector2 toWorld(Vector2 pixel) const;
    Vector2 toPixel(Vector2 place) const;
    float pixel() const;   // size of a pixel in world units

    // Draws a line that is visible on soil, rock and water. `width` is in pixels.
    void drawCasedLine(Vector2 from, Vector2 to, Tessaro::Color color, float width = 4);
    void say(int label, const std::string& words) const;
    void enable(int button, bool enabled) const;
    void setPicture(int button, const std::string& texture) const;

private:
    const int mCanvas;
    Vector2 mCentre;
    Vector2 mSize;
};

}
