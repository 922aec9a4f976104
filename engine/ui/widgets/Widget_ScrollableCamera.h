#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"

#include <vector>

namespace Tessaro {

class Camera;

// Turns drags to the side into the movement of a camera, and takes others along. Either it glides freely
// between two ends, as on a map, or it snaps from page to page. Its offset is where the world has been
// pushed: the camera looks at -offset. It reports nothing.
class Widget_ScrollableCamera : public HeldWidget {
public:
    Widget_ScrollableCamera(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override;   // without camera, pages and followers

    void setCamera(Camera* camera);   // must outlive the widget, or be taken away: null
    void setBoundsFromWidget(bool bounded, const Widget& widget);   // free between 0 and minus its width
    void setLimits(float lower, float upper);
    void setLocked(bool locked) { mLocked = locked; }                   // the camera stays where it is
    void setScrollable(bool scrollable) { mScrollable = scrollable; }   // by fingers

    void addFollowerWidget(Widget& widget);
    void addFollowerNode(Node& node);

    // Pages from left to right; the last one may repeat the first, to go round.
    void addPage(Widget& page, bool withIndicator = false);
    void setIndicatorTextures(SharedPtr<Texture> inactive, SharedPtr<Texture> active);
    void setLoops(bool loops) { mLoops = loops; }
    void goToPage(int page, float seconds = 0);
    int getPageIndex() const { return mPage; }

    float getOffset() const { return mScroll.position; }
    void setOffset(bool free, float offset);   // free: also beyond the limits
    bool isIdle() const;

    // To and fro, `count` ways in all. False when an end had to be moved to a limit.
    bool startScroll(int count, bool free, Scroller::Easing easing, float from, float to, float duration,
                     float delay);

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override { return acceptNewFingerDown(finger); }

protected:
    bool reaches(Vector2) const override { return mScrollable && !mIsGoingToPage; }
    void grabbed(const FingerInfo&) override;
    void dragged(const FingerInfo& finger) override;
    void letGo() override;

private:
    struct Follower {
        LivePtr<Node> node;
        float x;   // at offset 0
    };

    float _pageOffset(int page) const;   // at which it rests
    bool _hasPages() const { return !mBounded && !mPages.empty(); }
    void _setEnds();
    void _snap(float dt);
    void _findPage();
    void _goRound();
    void _follow();
    void _showPage();
    void _addIndicator();

    Camera* mCamera = nullptr;
    std::vector<LivePtr<Widget>> mPages;
    std::vector<LivePtr<Widget>> mIndicators;
    std::vector<Follower> mFollowers;
    SharedPtr<Texture> mInactive;
    SharedPtr<Texture> mActive;

    bool mScrollable = true;
    bool mLocked = false;
    bool mLoops = false;
    bool mBounded = false;
    bool mFree = false;   // may lie beyond the limits for now
    float mLower = 0;
    float mUpper = 0;

    Scroller mScroll;
    float mPagePlace = 0;   // with the fraction of the way to the next
    int mPage = 0;
    int mTargetPage = -1;   // to which it snaps; -1: it rests, or a finger holds it
    bool mIsGoingToPage = false;
};

}
