#pragma once

#include "engine/ui/Widget.h"

namespace Tessaro {

// A window on one large widget, usually a group, that a finger moves behind it. What lies on that widget can
// still be tapped: a finger becomes a drag once it has gone far enough. It shows nothing itself and reports
// nothing.
class Widget_ScrollableGroup : public Widget {
public:
    Widget_ScrollableGroup(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override;   // without the content

    void setContentWidget(Widget* content);   // becomes a child; asks for its size now
    Widget* getContentWidget() const { return mContent.get(); }
    void setScrollScale(Vector2 scale) { mScrollScale = scale; }   // (0, 1) moves up and down alone

    // Positions of the window on the content, from -1 to 1: (0, -1) shows its upper end.
    void setScrollPosition(Vector2 position);
    void startEasedScroll(Vector2 from, Vector2 to, float duration);
    // To and fro: `count` ways of `duration` seconds each, after a delay.
    void startRepeatingScroll(Vector2 from, Vector2 to, int count, float duration, float delay);
    bool turnWheel(float notches) override;
    Vector2 getOffset() const { return mOffset; }   // of the content's middle, in pixels

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchRect() const override { return visiblePart(getDrawRect()); }
    AABB getTouchBounds() const override { return getTouchRect(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override;
    bool releaseFingerMoved(const FingerInfo& finger) override;
    bool releaseFingerStayed(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    bool releaseFingerLeft(const FingerInfo& finger) override;
    void releaseFingerUp(const FingerInfo& finger) override;
    void notifyFingerLost(const FingerInfo& finger) override { releaseFingerUp(finger); }
    void clearFingerState() override { mFinger = mTracked = kNoFinger; }

    float dragThreshold;           // pixels that make a drag of a touch
    float overscrollLimit = 200;   // how far a drag may go past an end
    float glide = 0.9f;            // the part of its speed that a flick keeps in a sixtieth of a second

private:
    struct Scroll {
        Vector2 from;
        Vector2 to;
        float duration = 0;
        float elapsed = 0;
        int ways = 0;   // still to go; 0: none runs
        bool eased = false;
        bool isOfWheel = false;
    };

    Vector2 _offsetAt(Vector2 position) const;
    void _scroll(float dt);
    void _place();

    LivePtr<Widget> mContent;
    Vector2 mLimit;   // the offset goes from -limit to limit
    Vector2 mScrollScale = {1, 1};
    Vector2 mOffset;
    Vector2 mSpeed;
    Vector2 mStep;
    Scroll mScroll;

    int mFinger = kNoFinger;    // drags
    int mTracked = kNoFinger;   // went down here, and may drag yet
    Vector2 mTouchStart;
};

}
