#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"

#include <vector>

namespace Tessaro {

class Camera;

// Moves a camera, and other nodes with it, when a finger drags to the side. Either it glides freely between
// two limits, as on a map, or it snaps from page to page. The offset tells how far the world was pushed, so
// the camera looks at -offset. It reports nothing.
class Widget_ScrollableCamera : public HeldWidget {
public:
    Widget_ScrollableCamera(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override;   // without camera, pages and followers

    void setCamera(Camera* camera);   // the camera must outlive this widget; null: none
    // Sets the lower limit of the offset to minus the widget's width. With `bounded`, it doesn't snap to
    // pages.
    void setBoundsFromWidget(bool bounded, const Widget& widget);
    void setLimits(float lower, float upper);
    void setLocked(bool locked) { mLocked = locked; }                   // the camera doesn't move
    void setScrollable(bool scrollable) { mScrollable = scrollable; }   // by fingers

    void addFollowerWidget(Widget& widget);
    void addFollowerNode(Node& node);

    // Add the pages from left to right. With setLoops(), the last one must look like the first.
    void addPage(Widget& page, bool withIndicator = false);
    void setIndicatorTextures(SharedPtr<Texture> inactive, SharedPtr<Texture> active);
    void setLoops(bool loops) { mLoops = loops; }
    void goToPage(int page, float seconds = 0);
    int getPageIndex() const { return mPage; }

    float getOffset() const { return mScroll.position; }
    void setOffset(bool free, float offset);   // free: may be outside the limits
    bool isIdle() const;

    // Makes `count` movements: from `from` to `to`, back, and so on. False if `from` or `to` was outside the
    // limits and was changed.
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
        float x;   // the node's x at offset 0
    };

    float _pageOffset(int page) const;   // the offset that shows the page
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
    bool mFree = false;   // the offset may be outside the limits for now
    float mLower = 0;
    float mUpper = 0;

    Scroller mScroll;
    float mPagePlace = 0;   // 1.5: half way between the pages 1 and 2
    int mPage = 0;
    int mTargetPage = -1;   // the page to which the offset is snapping; -1: none
    bool mIsGoingToPage = false;
};

}
