#include "engine/ui/widgets/Widget_ScrollableGroup.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/ui/ScrollPhysics.h"

namespace Tessaro {

Widget_ScrollableGroup::Widget_ScrollableGroup(int id, Vector2 position, Vector2 size)
    : Widget(id, WT_SCROLLABLE_GROUP, position, size), dragThreshold(screenMetrics().size.x * 0.026041668f) {}

std::unique_ptr<Widget> Widget_ScrollableGroup::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& group = static_cast<Widget_ScrollableGroup&>(*copy);
    group.mContent = {};
    group.clearFingerState();
    return copy;
}

void Widget_ScrollableGroup::setContentWidget(Widget* content) {
    mContent = content;
    mLimit = {};
    if (!content)
        return;
    if (content->getParent() != this) {
        const Vector2 place = content->getWorldPosition2D() - getWorldPosition2D();
        addChild(content);
        content->setLocalPosition(place);
    }
    const Vector2 hidden = (content->getScaledSize() - getScaledSize()) * 0.5f;
    mLimit = {std::max(hidden.x, 0.f), std::max(hidden.y, 0.f)};
}

Vector2 Widget_ScrollableGroup::_offsetAt(Vector2 position) const {
    const Vector2 offset = -position * mLimit;
    return {std::clamp(offset.x, -mLimit.x, mLimit.x), std::clamp(offset.y, -mLimit.y, mLimit.y)};
}

void Widget_ScrollableGroup::setScrollPosition(Vector2 position) {
    mOffset = _offsetAt(position) * mScrollScale;
    _place();
}

void Widget_ScrollableGroup::startEasedScroll(Vector2 from, Vector2 to, float duration) {
    mScroll = {.from = _offsetAt(from), .to = _offsetAt(to), .duration = duration, .ways = 1, .eased = true};
}

void Widget_ScrollableGroup::startRepeatingScroll(Vector2 from, Vector2 to, int count, float duration,
                                                  float delay) {
    mScroll = {
        .from = _offsetAt(from), .to = _offsetAt(to), .duration = duration, .elapsed = -delay, .ways = count};
}

// Up and down, or else to the side. Notches that follow fast add up.
bool Widget_ScrollableGroup::turnWheel(float notches) {
    constexpr float kNotch = 160, kSeconds = 0.3f;
    const Vector2 way = mLimit * mScrollScale;
    const bool isRunning = mScroll.ways > 0;
    if (!isEnabled() || mFinger != kNoFinger || (isRunning && !mScroll.isOfWheel) ||
        (way.x <= 0 && way.y <= 0))
        return false;
    Vector2 to = isRunning ? mScroll.to : mOffset;
    float& along = way.y > 0 ? to.y : to.x;
    along += notches * kNotch;
    to = {std::clamp(to.x, -mLimit.x, mLimit.x), std::clamp(to.y, -mLimit.y, mLimit.y)};
    mScroll = {.from = mOffset, .to = to, .duration = kSeconds, .ways = 1, .isOfWheel = true};
    return true;
}

bool Widget_ScrollableGroup::acceptNewFingerDown(const FingerInfo& finger) {
    if (isEnabled() && mFinger == kNoFinger) {
        mTracked = finger.id;
        mTouchStart = finger.position;
        mStep = {};
    }
    return false;   // the button below may want it
}

bool Widget_ScrollableGroup::acceptNewFingerEntered(const FingerInfo& finger) {
    if (!isEnabled() || mFinger != kNoFinger)
        return false;
    if (mTracked != finger.id)
        return acceptNewFingerDown(finger);   // came from outside; its way counts from here
    if (distance(finger.position, mTouchStart) < dragThreshold)
        return false;
    mFinger = finger.id;
    mStep = {};
    return true;
}

bool Widget_ScrollableGroup::releaseFingerMoved(const FingerInfo& finger) {
    if (finger.id != mFinger || mScroll.ways > 0)
        return false;
    mStep = finger.movement() * mScrollScale;
    const auto drag = [&](float offset, float step, float limit) {
        const float next = ScrollPhysics::drag(offset, step, -limit, limit);
        const bool tooFar = std::fabs(next) > limit + overscrollLimit && std::fabs(next) > std::fabs(offset);
        return tooFar ? offset : next;
    };
    mOffset = {drag(mOffset.x, mStep.x, mLimit.x), drag(mOffset.y, mStep.y, mLimit.y)};
    return false;
}

bool Widget_ScrollableGroup::releaseFingerLeft(const FingerInfo& finger) {
    releaseFingerUp(finger);
    return true;
}

void Widget_ScrollableGroup::releaseFingerUp(const FingerInfo& finger) {
    if (finger.id == mFinger)
        clearFingerState();
}

bool Widget_ScrollableGroup::update(WidgetUpdateRecord&, float dt) {
    if (!mContent)
        return false;
    if (mScroll.ways > 0) {
        _scroll(dt);
    } else if (mFinger != kNoFinger) {
        mSpeed = {ScrollPhysics::speed(mStep.x, dt, mSpeed.x), ScrollPhysics::speed(mStep.y, dt, mSpeed.y)};
    } else {
        mSpeed *= ScrollPhysics::kept(glide, dt);
        mOffset += mSpeed * dt;
        mOffset = {ScrollPhysics::springBack(mOffset.x, -mLimit.x, mLimit.x, dt),
                   ScrollPhysics::springBack(mOffset.y, -mLimit.y, mLimit.y, dt)};
    }
    _place();
    return false;
}

void Widget_ScrollableGroup::_scroll(float dt) {
    mSpeed = {};
    mScroll.elapsed += dt;
    if (mScroll.elapsed <= 0)
        return;
    const float way = mScroll.duration > 0 ? std::min(mScroll.elapsed / mScroll.duration, 1.f) : 1;
    const float u = way - 1;
    const float eased = mScroll.eased ? 0.5f - 0.5f * std::cos(kPi * way) : u * u * u + 1;
    mOffset = lerp(mScroll.from, mScroll.to, eased) * mScrollScale;
    if (way >= 1) {
        --mScroll.ways;
        mScroll.elapsed = 0;
        std::swap(mScroll.from, mScroll.to);
    }
}

// What doesn't scroll stays where it lies.
void Widget_ScrollableGroup::_place() {
    if (!mContent)
        return;
    const Vector2 place = mContent->getLocalPosition2D();
    mContent->setLocalPosition(
        {mScrollScale.x != 0 ? mOffset.x : place.x, mScrollScale.y != 0 ? mOffset.y : place.y});
}

}
