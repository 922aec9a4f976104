#pragma once

#include "engine/scene/Camera.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "game/screens/map/ParallaxManager.h"

#include <memory>
#include <utility>

namespace Tessaro {
class Widget_ScrollableGroup;
}

namespace Fluvo {

// The wide ground of a map, of which the screen shows a part. Everything on it is a child of one widget, in
// pixels from its upper left corner, and moves with it: under a finger, or by itself.
class MapGround {
public:
    MapGround(Tessaro::WidgetManager& widgets, float width);

    template <class Kind> Kind* add(std::unique_ptr<Kind> widget, int priority = 0) {
        widget->clipToBounds = false;
        return mWidgets.addWidget(std::move(widget), priority, *mOrigin);
    }
    // Copies a template of the layout with everything below it. The ids of its parts have the same distance
    // from `id` as in the template.
    Tessaro::Widget* addCopy(int templateId, int id, Vector2 place);
    void addParallax(Tessaro::Node& node, Vector2 factor) { mParallax.addNode(node, factor, mCamera); }

    float getWidth() const { return mWidth; }
    float getX() const { return mCamera.getPosition().x; }   // x in the middle of the screen
    float getDistanceTo(float x) const;                      // how far it would scroll
    void jumpTo(float x);
    void scrollTo(float x, float seconds);
    void arrive(float distance, float x, float seconds);   // scrolls to x from this far beyond the left end
    bool isArriving() const { return mArrival.left > 0; }
    bool isScrolling() const { return mSecondsLeft > 0; }
    bool isInView(Vector2 place, float margin) const;
    Vector2 toScreen(Vector2 place) const { return place + mOrigin->getWorldPosition2D(); }
    Vector2 toGround(Vector2 pixel) const { return pixel - mOrigin->getWorldPosition2D(); }
    Tessaro::WidgetManager& getWidgets() const { return mWidgets; }
    void update(float dt);                                // call it after the widgets' update
    void liftTo(float pixels) { mWantedLift = pixels; }   // makes room for a banner at the bottom

private:
    Vector2 _positionFor(float x) const;   // in the window's units, from -1 to 1
    void _continueArrival(float dt);
    void _follow();

    Tessaro::WidgetManager& mWidgets;
    const float mWidth;
    Tessaro::Widget_ScrollableGroup* mWindow;
    Tessaro::Widget_Group* mStrip;    // as large as the ground
    Tessaro::Widget_Group* mOrigin;   // its upper left corner
    Tessaro::Camera mCamera;
    ParallaxManager mParallax;
    float mSecondsLeft = 0;
    float mLift = 0, mWantedLift = 0;
    struct {
        float outside = 0;   // pixels to move before the ground begins
        float inside = 0;
        float seconds = 1;
        float left = 0;     // seconds
        float toCome = 0;   // pixels until the ground begins
    } mArrival;
};

}
