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

// The wide ground of a map, of which the screen shows a part. Everything on the map is a child of one widget,
// and moves with it when the map scrolls. Positions are in pixels from the ground's upper left corner.
class MapGround {
public:
    MapGround(Tessaro::WidgetManager& widgets, float width);

    template <class Kind> Kind* add(std::unique_ptr<Kind> widget, int priority = 0) {
        widget->clipToBounds = false;
        return mWidgets.addWidget(std::move(widget), priority, *mOrigin);
    }
    // Copies a template of the layout with all its children. The difference between a child's id and `id` is
    // the same as in the template.
    Tessaro::Widget* addCopy(int templateId, int id, Vector2 place);
    void addParallax(Tessaro::Node& node, Vector2 factor) { mParallax.addNode(node, factor, mCamera); }

    float getWidth() const { return mWidth; }
    float getX() const { return mCamera.getPosition().x; }   // the map's x in the middle of the screen
    float getDistanceTo(float x) const;                      // pixels that scrollTo(x) would scroll
    void jumpTo(float x);
    void scrollTo(float x, float seconds);
    // Scrolls to x, starting `distance` pixels left of the map.
    void arrive(float distance, float x, float seconds);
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
    Tessaro::Widget_Group* mOrigin;   // the ground's upper left corner
    Tessaro::Camera mCamera;
    ParallaxManager mParallax;
    float mSecondsLeft = 0;
    float mLift = 0, mWantedLift = 0;
    struct {
        float outside = 0;   // pixels to scroll before the map's left end is reached
        float inside = 0;
        float seconds = 1;
        float left = 0;     // seconds that are left
        float toCome = 0;   // pixels of `outside` that are left
    } mArrival;
};

}
