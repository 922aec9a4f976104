#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"

namespace Tessaro {

// A window that shows a part of one large widget, usually a group, which a finger scrolls. Buttons on that
// widget can still be tapped: a touch becomes a drag after `dragThreshold`. The window itself is invisible
// and reports nothing.
class Widget_ScrollableGroup : public HeldWidget {
public:
    Widget_ScrollableGroup(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override;   // without the content

    void setContentWidget(Widget* content);   // becomes a child; its size is only read here
    Widget* getContentWidget() const { return mContent.get(); }
    void setScrollScale(Vector2 scale) { mScrollScale = scale; }   // (0, 1): only up and down
    // How many pixels the content can be pulled beyond an end.
    void setOverscroll(float pixels) { mX.overscroll = mY.overscroll = pixels; }
    // The share of its speed that the released content keeps after 1/60 second.
    void setGlide(float share) { mX.glide = mY.glide = share; }

    // Positions of the window on the content, from -1 to 1: (0, -1) shows the upper end.
    void setScrollPosition(Vector2 position);
    void startEasedScroll(Vector2 from, Vector2 to, float duration);
    // After a delay, makes `count` movements: from `from` to `to`, back, and so on. Each takes `duration`
    // seconds.
    void startRepeatingScroll(Vector2 from, Vector2 to, int count, float duration, float delay);
    Vector2 getOffset() const { return {mX.position, mY.position}; }   // of the content's middle, in pixels

    bool turnWheel(float notches) override;   // scrolls vertically if possible, otherwise horizontally
    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchRect() const override { return visiblePart(getDrawRect()); }
    AABB getTouchBounds() const override { return getTouchRect(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override;

    float dragThreshold;   // pixels

protected:
    void dragged(const FingerInfo& finger) override;

private:
    Vector2 _offsetAt(Vector2 position) const;
    void _play(Vector2 from, Vector2 to, Scroller::Play play);
    void _place();

    LivePtr<Widget> mContent;
    Vector2 mScrollScale = {1, 1};
    Scroller mX, mY;   // of the content's middle
};

}
