#pragma once

#include "engine/ui/Widget.h"

#include <vector>

namespace Tessaro {

// An invisible area that follows every finger that went down on it, even beyond its edge. In each frame with
// a finger, it reports the number of fingers (`number`) and the gesture; getFingers() has the details. A tap
// that is shorter than a frame is reported, too: down in one frame, released in the next.
class Widget_FingerCatcher : public Widget {
public:
    enum Gesture { kNone = 0, kDown = 1, kMoved = 2, kReleased = 3, kLetGo = 4, kTwoFingers = 5 };

    struct Touch {
        int id = -1;
        Vector2 position;
        Vector2 previous;   // in the previous frame
        Vector2 start;
        float seconds = 0;   // since it went down
        bool moved = false;
    };

    Widget_FingerCatcher(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override;

    const std::vector<Touch>& getFingers() const { return mDown; }        // sorted by id
    const std::vector<Touch>& getReleased() const { return mReleased; }   // lifted in this frame

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override;
    bool releaseFingerMoved(const FingerInfo& finger) override;
    bool releaseFingerStayed(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    bool releaseFingerLeft(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    void releaseFingerUp(const FingerInfo& finger) override;
    void notifyFingerLost(const FingerInfo& finger) override { releaseFingerUp(finger); }
    void clearFingerState() override;
    void readProperties(const PropertyList& properties) override;
    void readLayout(const LayoutElement& element) override;

    bool acceptsEntered = true;   // takes fingers that slide onto it, too

protected:
    Widget_FingerCatcher(int id, WidgetType type, Vector2 position, Vector2 size);
    virtual Gesture gestureOfRelease(const Touch&) const { return kReleased; }

private:
    struct Finger : Touch {
        bool reported = false;   // the listener has been told of kDown
        bool lifted = false;
    };
    std::vector<Finger> mFingers;   // by id
    std::vector<Touch> mDown;
    std::vector<Touch> mReleased;
};

}
