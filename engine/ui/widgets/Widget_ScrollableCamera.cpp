/*
 * Turns sideways drags into an offset and places a camera and follower nodes by it. Finger events
 * and calls such as goToPage() and startScroll() only change mScroll or mTargetPage; update() then
 * moves the offset, finds the page in view and passes the result on through _follow(). While
 * mTargetPage is set, _snap() moves the offset instead of the scroller's own update, so whatever
 * starts another movement clears it first. Page offsets are negated x positions, so they fall from
 * the first page to the last.
 */
#include "engine/ui/widgets/Widget_ScrollableCamera.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/scene/Camera.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Tessaro {

Widget_ScrollableCamera::Widget_ScrollableCamera(int id, Vector2 position, Vector2 size)
    : HeldWidget(id, WT_SCROLLABLE_CAMERA, position, size) {
    // Per 1/60 second, so about 30 percent of the speed is left after one second (0.98 to the
    // power of 60).
    mScroll.glide = 0.98f;
    mScroll.slowest = 20;
}

std::unique_ptr<Widget> Widget_ScrollableCamera::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& scroll = static_cast<Widget_ScrollableCamera&>(*copy);
    // Otherwise two widgets would move the same camera and nodes. The target page must go together
    // with the pages, because _snap() uses it as an index into them.
    scroll.mCamera = nullptr;
    scroll.mPages.clear();
    scroll.mIndicators.clear();
    scroll.mFollowers.clear();
    scroll.mTargetPage = -1;
    return copy;
}

void Widget_ScrollableCamera::setCamera(Camera* camera) {
    mCamera = camera;
    _follow();
}

void Widget_ScrollableCamera::setBoundsFromWidget(bool bounded, const Widget& widget) {
    mBounded = bounded;
    // A widget 800 wide gives a lower limit of -800, at which the camera stands at x = 800. The
    // upper limit stays as it was.
    setLimits(-widget.getSize().x, mUpper);
}

// Doesn't move the present offset. The scroller gets the new limits in the next update().
void Widget_ScrollableCamera::setLimits(float lower, float upper) {
    mLower = lower;
    mUpper = upper;
}

void Widget_ScrollableCamera::addFollowerWidget(Widget& widget) { addFollowerNode(widget); }

void Widget_ScrollableCamera::addFollowerNode(Node& node) {
    // The present x counts as the place at offset 0, whatever the offset is now. A node added at x
    // = 10 while the offset is -300 is therefore put at 310 by the next _follow().
    mFollowers.push_back({&node, std::trunc(node.getLocalPosition2D().x)});
}

void Widget_ScrollableCamera::setOffset(bool free, float offset) {
    mFree = free;
    // std::clamp needs an upper bound that isn't below the lower one. If the limits are the wrong
    // way round, mLower wins.
    mScroll.position = free ? offset : std::clamp(offset, mLower, std::max(mLower, mUpper));
    _follow();
}

bool Widget_ScrollableCamera::isIdle() const {
    return !isHeld() && !mScroll.isPlaying() && mScroll.speed == 0 && mTargetPage < 0 && !mScroll.isOutside();
}

float Widget_ScrollableCamera::_pageOffset(int page) const {
    // A page at x = 800 is shown at offset -800. For a page that no longer exists, the present
    // offset is returned, so going there moves nothing. The index isn't checked here.
    return mPages[page] ? -mPages[page]->getLocalPosition2D().x : mScroll.position;
}

void Widget_ScrollableCamera::goToPage(int page, float seconds) {
    if (page < 0 || page >= int(mPages.size()))
        return;
    // A page still being snapped to would keep update() from running the movement started below.
    mTargetPage = -1;
    // Keeps fingers off through reaches() until update() sees that the movement has ended.
    mIsGoingToPage = true;
    mScroll.play(
        {.from = mScroll.position, .to = _pageOffset(page), .seconds = seconds, .easing = Scroller::kLinear});
}

void Widget_ScrollableCamera::grabbed(const FingerInfo&) {
    mScroll.stop();
    mTargetPage = -1;
}

void Widget_ScrollableCamera::dragged(const FingerInfo& finger) {
    constexpr float kFastest = 1500;   // pixels per second
    // Only the speed is limited, which tames the glide after release. The movement itself is
    // passed on whole, so the world stays under the finger.
    mScroll.follow(finger.movement().x, std::clamp(finger.velocity.x, -kFastest, kFastest));
}

// After a flick, shows the next page in its direction. If the finger stopped first, shows the nearest page.
void Widget_ScrollableCamera::letGo() {
    if (!_hasPages() || mScroll.isPlaying())
        return;
    // A positive speed leads to earlier pages. From place 1.7 it gives page 1, because the cast
    // below drops the fraction; a negative speed gives floor(1.7) + 1 = 2, and no speed gives 2.2,
    // so page 2.
    const float page = mScroll.speed > 0   ? mPagePlace
                       : mScroll.speed < 0 ? std::floor(mPagePlace) + 1
                                           : mPagePlace + 0.5f;
    mTargetPage = int(std::clamp(page, 0.f, float(mPages.size() - 1)));
}

// Sets the range of the offset. Beyond its ends, pages follow a finger at half its speed; a view without
// pages follows it for an eighth of the screen's width.
void Widget_ScrollableCamera::_setEnds() {
    constexpr float kEndless = std::numeric_limits<float>::infinity();
    mScroll.give = _hasPages() ? 0.5f : 1;
    mScroll.overscroll = _hasPages() ? kEndless : screenMetrics().size.x / 8;
    // Runs in each update(), so changed limits and moved pages take effect without another call.
    // The last page has the lowest offset and so makes the lower end.
    if (mFree || mLoops)
        mScroll.setEnds(-kEndless, kEndless);
    else if (_hasPages())
        mScroll.setEnds(_pageOffset(int(mPages.size()) - 1), _pageOffset(0));
    else
        mScroll.setEnds(mLower, mUpper);
}

bool Widget_ScrollableCamera::update(WidgetUpdateRecord&, float dt) {
    _setEnds();
    if (mTargetPage >= 0)
        _snap(dt);
    else
        mScroll.update(dt, isHeld());
    // Must come after the scroller has moved, so that fingers are let in again in the frame in
    // which the movement ends.
    mIsGoingToPage = mIsGoingToPage && mScroll.isPlaying();
    if (!mPages.empty()) {
        const int before = mPage;
        _findPage();
        if (mLoops)
            _goRound();
        if (mPage != before)
            _showPage();
    }
    // Comes last, so the camera gets the offset after _goRound() and never shows the place beyond
    // the end.
    _follow();
    return false;
}

void Widget_ScrollableCamera::_snap(float dt) {
    const float target = _pageOffset(mTargetPage);
    const bool isEnd = mTargetPage == 0 || mTargetPage == int(mPages.size()) - 1;
    // Drops the speed of the flick. Otherwise it would glide on after the snap, and isIdle() would
    // stay false.
    mScroll.speed = 0;
    mScroll.settle(target, dt, isEnd ? 0.5f : 0.25f, isEnd ? 3 : 1);
    if (mScroll.position == target)
        mTargetPage = -1;
}

bool Widget_ScrollableCamera::startScroll(int count, bool free, Scroller::Easing easing, float from, float to,
                                          float duration, float delay) {
    // Kept for the result, since the limits may change both values below.
    const float wanted[] = {from, to};
    if (!free) {
        from = std::clamp(from, mLower, std::max(mLower, mUpper));
        to = std::clamp(to, mLower, std::max(mLower, mUpper));
    }
    mFree = free;
    mTargetPage = -1;
    // Both ends can be clamped to the same value: with limits of -800 and 0, going from -900 to
    // -1000 becomes -800 to -800, and no movement is made.
    mScroll.play({.from = from,
                  .to = to,
                  .seconds = duration,
                  .easing = easing,
                  .ways = from == to ? 0 : count,
                  .delay = delay});
    return from == wanted[0] && to == wanted[1];
}

// Works out mPagePlace and the nearest page from the offset. With pages at x = 0, 800 and 1600 and
// an offset of -1200, `next` is 2 and the place is 2 - 400 / 800 = 1.5, which rounds to page 2.
// Beyond the first or last page, half a screen counts as one page. Needs at least one page.
void Widget_ScrollableCamera::_findPage() {
    const int count = int(mPages.size());
    const float halfScreen = screenMetrics().size.x * 0.5f;
    int next = 0;   // the first page that lies to the right of the view's middle
    // When the loop stops between two pages, the offset is above that of `next` and not above that
    // of the page before, so the divisor below is greater than 0.
    while (next < count && mScroll.position <= _pageOffset(next))
        ++next;
    if (next == 0)
        mPagePlace = -(mScroll.position - _pageOffset(0)) / halfScreen;
    else if (next == count)
        mPagePlace = float(count - 1) + (_pageOffset(count - 1) - mScroll.position) / halfScreen;
    else
        mPagePlace = float(next) -
                     (mScroll.position - _pageOffset(next)) / (_pageOffset(next - 1) - _pageOffset(next));
    mPage = int(std::clamp(mPagePlace + 0.5f, 0.f, float(count - 1)));
}

// Beyond the first or the last page, jumps to the other end. These two pages look the same, so the jump isn't
// visible.
void Widget_ScrollableCamera::_goRound() {
    const int copy = int(mPages.size()) - 1;
    const float round = _pageOffset(0) - _pageOffset(copy);
    // With pages at 0, 800 and 1600, an offset of 30 becomes 30 - 1600 = -1570, and -1600 becomes
    // 0. Only one of the two comparisons includes its end, so an offset that has just jumped
    // doesn't jump back.
    const int jump = mScroll.position > _pageOffset(0) ? 1 : mScroll.position <= _pageOffset(copy) ? -1 : 0;
    if (copy < 1 || jump == 0)
        return;
    mScroll.position -= float(jump) * round;
    if (mTargetPage >= 0)
        mTargetPage = std::clamp(mTargetPage + jump * copy, 0, copy);
    _findPage();
}

void Widget_ScrollableCamera::_follow() {
    // A lock holds only the camera; the followers still move with the offset. The y positions are
    // kept.
    if (mCamera && !mLocked)
        mCamera->setPosition({-mScroll.position, mCamera->getPosition().y});
    for (const Follower& follower : mFollowers)
        if (follower.node)
            follower.node->setLocalPosition(
                Vector2(follower.x - mScroll.position, follower.node->getLocalPosition2D().y));
}

AABB Widget_ScrollableCamera::getTouchBounds() const {
    if (!mCamera)
        return ownTouchBounds();
    // The camera moves through the world, so the touchable area is what it shows now, not the
    // widget's own rectangle.
    const Vector2 half = mCamera->getSize() * 0.5f;
    return {mCamera->getPosition() - half, mCamera->getPosition() + half};
}

void Widget_ScrollableCamera::addPage(Widget& page, bool withIndicator) {
    mPages.push_back(&page);
    if (withIndicator)
        _addIndicator();
}

void Widget_ScrollableCamera::setIndicatorTextures(SharedPtr<Texture> inactive, SharedPtr<Texture> active) {
    mInactive = std::move(inactive);
    mActive = std::move(active);
    _showPage();
}

// A row of dots at the lower edge of the screen.
void Widget_ScrollableCamera::_addIndicator() {
    if (!getManager())
        return;
    const Vector2 screen = screenMetrics().size;
    const int number = int(mPages.size()) - 1;
    const float side = 0.025f * screen.x;
    // On a screen 1000 wide, a dot is 25 wide and the dots stand 32.5 apart, at -54, -21.5, 11 and
    // so on. As followers, they keep their place on the screen when the camera moves.
    const Vector2 place(-0.054f * screen.x + float(number) * 1.3f * side, 0.96f * screen.y);
    auto dot = std::make_unique<Widget_Label>(5000 + number, place, Vector2(side, side));
    dot->setEnabled(false);
    dot->setLayer(10);
    Widget* added = getManager()->addWidget(std::move(dot));
    mIndicators.push_back(added);
    addFollowerWidget(*added);
    _showPage();
}

// Dot i is taken for page i, so pages with dots must come first, without a gap.
void Widget_ScrollableCamera::_showPage() {
    for (int i = 0; i < int(mIndicators.size()); ++i)
        if (mIndicators[i])
            mIndicators[i]->setTexture(0, i == mPage ? mActive : mInactive);
}

}
