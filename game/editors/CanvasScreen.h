#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <optional>
#include <string>

namespace Fluvo {

// The base of the editors: a part of some world, seen through a canvas, which follows the fingers. One moves
// what is chosen, or the view; two turn it, or come closer. Places are those of the world, y up.
class CanvasScreen : public WidgetScreen {
public:
    void draw(int pass) override;
    void turnWheel(float notches) override;   // away from the player: nearer

    // Where something lies on the screen, by its name; the view moves there when it must. For scripts of
    // fingers.
    virtual std::optional<Vector2> reveal(const std::string&) { return {}; }

    Vector2 getCameraCentre() const { return mCentre; }
    Vector2 getCameraSize() const { return mSize; }

protected:
    explicit CanvasScreen(int screenId, int canvas = 0);   // a widget

    struct Pair {        // of fingers, in this frame and the one before
        float turn;      // radians, against the clock
        float stretch;   // how much farther they are from each other, in the world
        Vector2 movement;
    };
    virtual void drawWorld() = 0;   // its projection is set
    virtual void fingerDown(Vector2) {}
    virtual bool fingerMoved(Vector2, Vector2) { return false; }   // now and before; false: the view moves
    virtual bool fingersMoved(const Pair&) { return false; }       // false: the view moves and zooms
    virtual void tapped(Vector2) {}
    virtual void fingersLifted() {}

    void playWidgetSound(Tessaro::Widget& widget, Tessaro::WidgetFingerEvent event) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;

    void showWidth(float width);   // as high as the screen wants it
    void look(Vector2 centre, Vector2 size) { mCentre = centre, mSize = size; }
    Vector2 toWorld(Vector2 pixel) const;
    Vector2 toPixel(Vector2 place) const;
    float pixel() const;   // how large one is in the world

    // A line that shows on soil, rock and water alike; its width in pixels.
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
