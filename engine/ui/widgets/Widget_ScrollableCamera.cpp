#include "engine/ui/widgets/Widget_ScrollableCamera.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/scene/Camera.h"
#include "engine/ui/ScrollPhysics.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"

namespace Tessaro {

namespace {

constexpr float kWayBack = 0.2f;    // seconds, from beyond an end
constexpr float kGlide = 3.5f;      // seconds, until it rests
constexpr float kMaxSpeed = 1500;   // pixels per second

float easeOut(float way) { return (way - 1) * (way - 1) * (way - 1) + 1; }

}

std::unique_ptr<Widget> Widget_ScrollableCamera::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& scroll = static_cast<Widget_ScrollableCamera&>(*copy);
    scroll.mCamera = nullptr;
    scroll.mPages.clear();
    scroll.mIndicators.clear();
    scroll.mFollowers.clear();
    scroll.mState = kIdle;
    return copy;
}

void Widget_ScrollableCamera::setCamera(Camera* camera) {
    mCamera = camera;
    _follow();
}

void Widget_ScrollableCamera::setBoundsFromWidget(bool bounded, const Widget& widget) {
    mBounded = bounded;
    setLimits(-widget.getSize().x, mUpper);
}

void Widget_ScrollableCamera::setLimits(float lower, float upper) {
    mLower = lower;
    mUpper = upper;
}

void Widget_ScrollableCamera::addFollowerWidget(Widget& widget) { addFollowerNode(widget); }

void Widget_ScrollableCamera::addFollowerNode(Node& node) {
    mFollowers.push_back({&node, std::trunc(node.getLocalPosition2D().x)});
}

void Widget_ScrollableCamera::setOffset(bool free, float offset) {
    mFree = free;
    mOffset = free ? offset : std::clamp(offset, mLower, std::max(mLower, mUpper));
    _follow();
}

float Widget_ScrollableCamera::_pageOffset(int page) const {
    return mPages[page] ? -mPages[page]->getLocalPosition2D().x : mOffset;
}

void Widget_ScrollableCamera::goToPage(int page, float seconds) {
    if (page < 0 || page >= int(mPages.size()))
        return;
    mTargetPage = page;
    mStart = mOffset;
    mTime = 0;
    mDuration = seconds;
    mState = kGoingToPage;
}

void Widget_ScrollableCamera::grabbed(const FingerInfo&) {
    mStep = mSpeed = 0;
    mState = kDragging;
}

void Widget_ScrollableCamera::dragged(const FingerInfo& finger) {
    if (mState == kGoingToPage)
        return;
    mStep = finger.movement().x;
    mOffset = _hasPages()
                  ? ScrollPhysics::drag(mOffset, mStep, _pageOffset(int(mPages.size()) - 1), _pageOffset(0))
                  : mOffset + mStep;
    mState = kDragging;
}

void Widget_ScrollableCamera::letGo() {
    if (mState != kDragging)
        return;
    // A flick goes on to the next page on its way, a finger that rested chooses the nearest.
    const int page = int(mSpeed > 0   ? mPagePlace
                         : mSpeed < 0 ? std::floor(mPagePlace) + 1
                                      : mPagePlace + 0.5f);
    mTargetPage = std::clamp(page, 0, std::max(int(mPages.size()) - 1, 0));
    mReleaseSpeed = mSpeed;
    mTime = 0;
    mState = _hasPages() ? kSnapping : kGliding;
}

bool Widget_ScrollableCamera::update(WidgetUpdateRecord&, float dt) {
    if (mScript.ways > 0)
        mState = kScripted;
    const State before = mState;
    switch (mState) {
    case kIdle:
        _rest();
        break;
    case kDragging:
        mSpeed = std::clamp(ScrollPhysics::speed(mStep, dt, mSpeed), -kMaxSpeed, kMaxSpeed);
        break;
    case kSnapping:
        _snap(dt);
        break;
    case kGoingToPage:
        mTime += dt;
        mOffset = mTime >= mDuration ? _pageOffset(mTargetPage)
                                     : mStart + (_pageOffset(mTargetPage) - mStart) * mTime / mDuration;
        if (mTime >= mDuration)
            mState = kIdle;
        break;
    case kGliding:
        _glide(dt);
        break;
    case kReturning:
        _return(dt);
        break;
    case kScripted:
        _runScript(dt);
        break;
    }
    if (!mPages.empty()) {
        _findPage();
        if (mLoops)
            _goRound();
        if (before != kIdle && mState == kIdle)
            _showPage();
    }
    _follow();
    return false;
}

void Widget_ScrollableCamera::_snap(float dt) {
    mSpeed *= ScrollPhysics::kept(0.1f, dt);
    mOffset += mSpeed * dt;
    const float target = _pageOffset(mTargetPage);
    const bool isEnd = mTargetPage == 0 || mTargetPage == int(mPages.size()) - 1;
    mOffset = isEnd ? ScrollPhysics::settle(mOffset, target, dt)
                    : ScrollPhysics::settle(mOffset, target, dt, 0.25f, 1);
    if (mOffset == target)
        mState = kIdle;
}

void Widget_ScrollableCamera::_glide(float dt) {
    mTime += dt;
    mSpeed = mReleaseSpeed * (1 - easeOut(std::min(mTime / kGlide, 1.f)));
    mOffset += mSpeed * dt;
    if (_isOutside() || mTime >= kGlide || mReleaseSpeed == 0)
        _rest();
}

void Widget_ScrollableCamera::_return(float dt) {
    mTime += dt;
    const float end = mStart > mUpper ? mUpper : mLower;
    const float way = std::min(mTime / kWayBack, 1.f);
    mOffset = way < 1 ? mStart + (end - mStart) * easeOut(way) : end;
    if (way >= 1)
        mState = kIdle;
}

// Where it is; or, beyond an end, on its way back.
void Widget_ScrollableCamera::_rest() {
    mSpeed = mTime = 0;
    mStart = mOffset;
    mState = _isOutside() && !mFree && !_hasPages() ? kReturning : kIdle;
}

bool Widget_ScrollableCamera::startScroll(int count, bool free, Easing easing, float from, float to,
                                          float duration, float delay) {
    const float wanted[] = {from, to};
    if (!free) {
        from = std::clamp(from, mLower, std::max(mLower, mUpper));
        to = std::clamp(to, mLower, std::max(mLower, mUpper));
    }
    mFree = free;
    mScript = {from == to ? 0 : count, easing, from, to, duration, -delay};
    return from == wanted[0] && to == wanted[1];
}

void Widget_ScrollableCamera::_runScript(float dt) {
    mScript.elapsed += dt;
    if (mScript.elapsed <= 0)
        return;
    const float way = mScript.duration > 0 ? std::min(mScript.elapsed / mScript.duration, 1.f) : 1;
    const float eased = mScript.easing == kLinear ? way : easeOut(way);
    mOffset = mScript.from + (mScript.to - mScript.from) * eased;
    if (way < 1)
        return;
    std::swap(mScript.from, mScript.to);
    mScript.elapsed = 0;
    mScript.easing = kEaseOut;
    if (--mScript.ways == 0)
        mState = kIdle;
}

void Widget_ScrollableCamera::_findPage() {
    const int count = int(mPages.size());
    const float halfScreen = screenMetrics().size.x * 0.5f;
    int next = 0;   // the first page that lies to the right of the view's middle
    while (next < count && mOffset <= _pageOffset(next))
        ++next;
    if (next == 0)
        mPagePlace = -(mOffset - _pageOffset(0)) / halfScreen;
    else if (next == count)
        mPagePlace = float(count - 1) + (_pageOffset(count - 1) - mOffset) / halfScreen;
    else
        mPagePlace =
            float(next) - (mOffset - _pageOffset(next)) / (_pageOffset(next - 1) - _pageOffset(next));
    mPage = std::clamp(int(mPagePlace + 0.5f), 0, count - 1);
}

// The last page looks like the first, so nobody sees the jump.
void Widget_ScrollableCamera::_goRound() {
    const int copy = int(mPages.size()) - 1;
    const float round = _pageOffset(0) - _pageOffset(copy);
    const int jump = mOffset > _pageOffset(0) ? 1 : mOffset <= _pageOffset(copy) ? -1 : 0;
    if (copy < 1 || jump == 0)
        return;
    mOffset -= float(jump) * round;
    mTargetPage = std::clamp(mTargetPage + jump * copy, 0, copy);
    _findPage();
}

void Widget_ScrollableCamera::_follow() {
    if (mCamera && !mLocked) {
        const float beyond = screenMetrics().size.x / 8;
        if (!mFree && !_hasPages())
            mOffset = std::clamp(mOffset, mLower - beyond, std::max(mLower, mUpper) + beyond);
        mCamera->setPosition({-mOffset, mCamera->getPosition().y});
    }
    for (const Follower& follower : mFollowers)
        if (follower.node)
            follower.node->setLocalPosition(
                Vector2(follower.x - mOffset, follower.node->getLocalPosition2D().y));
}

AABB Widget_ScrollableCamera::getTouchBounds() const {
    if (!mCamera)
        return ownTouchBounds();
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
    const Vector2 place(-0.054f * screen.x + float(number) * 1.3f * side, 0.96f * screen.y);
    auto dot = std::make_unique<Widget_Label>(5000 + number, place, Vector2(side, side));
    dot->setEnabled(false);
    dot->setLayer(10);
    Widget* added = getManager()->addWidget(std::move(dot));
    mIndicators.push_back(added);
    addFollowerWidget(*added);
    _showPage();
}

void Widget_ScrollableCamera::_showPage() {
    for (int i = 0; i < int(mIndicators.size()); ++i)
        if (mIndicators[i])
            mIndicators[i]->setTexture(0, i == mPage ? mActive : mInactive);
}

}
