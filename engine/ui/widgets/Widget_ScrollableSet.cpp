#include "engine/ui/widgets/Widget_ScrollableSet.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/ScrollPhysics.h"
#include "engine/ui/widgets/Widget_Slider.h"

#include <utility>

namespace Tessaro {

std::unique_ptr<Widget> Widget_ScrollableSet::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& set = static_cast<Widget_ScrollableSet&>(*copy);
    set.clearEntries();
    set.clearFingerState();
    set.mIndicator = {};
    set.mTarget = {};
    return copy;
}

void Widget_ScrollableSet::addEntry(Widget& entry) {
    const Vector2 position = entry.getLocalPosition2D();
    mEntries.push_back({&entry, mAxis == kHorizontal ? position.y : position.x});
    _place();
}

void Widget_ScrollableSet::clearEntries() { mEntries.clear(); }

void Widget_ScrollableSet::setTargetNode(Node* node) {
    mTarget = node;
    if (node)
        mTargetStart = node->getLocalPosition2D();
}

void Widget_ScrollableSet::setIndicator(Widget_Slider* slider) {
    mIndicator = slider;
    if (slider)
        slider->setLinkedSet(this);
}

void Widget_ScrollableSet::followIndicator(const Widget_Slider& slider) {
    if (&slider != mIndicator.get())
        return;
    mOffset = _end() * slider.getValue();
    mIndex = _clamped(int(slider.getValue() * float(getCount() - 1) + 0.5f));
    mSpeed = 0;
}

void Widget_ScrollableSet::scrollToIndex(int index, float duration) {
    mTargetIndex = _clamped(index);
    mDuration = duration;
    mProgress = -0.25f;
}

void Widget_ScrollableSet::jumpAndScrollToIndex(int from, int to, float duration) {
    mIndex = _clamped(from);
    mOffset = -_spacing() * float(mIndex);
    _place();
    scrollToIndex(to, duration);
}

bool Widget_ScrollableSet::acceptNewFingerDown(const FingerInfo&) {
    if (isEnabled() && mFinger == kNoFinger && mTargetIndex < 0) {
        mIndexAtTouch = mIndex;
        mSpeed = mStep = 0;
    }
    return false;   // a button of the page may want it
}

bool Widget_ScrollableSet::acceptNewFingerEntered(const FingerInfo& finger) {
    if (!isEnabled() || mFinger != kNoFinger)
        return false;
    acceptNewFingerDown(finger);
    mFinger = finger.id;
    return true;
}

bool Widget_ScrollableSet::releaseFingerMoved(const FingerInfo& finger) {
    if (mTargetIndex >= 0 || finger.id != mFinger)
        return false;
    mStep = mAxis == kHorizontal ? finger.movement().x : finger.movement().y;
    mOffset = mWraps ? mOffset + mStep : ScrollPhysics::drag(mOffset, mStep, _end(), 0);
    mIndex = int(std::floor(0.5f - mOffset / std::max(_spacing(), 1.f)));
    if (!mWraps)
        mIndex = _clamped(mIndex);
    return false;
}

bool Widget_ScrollableSet::releaseFingerLeft(const FingerInfo& finger) {
    releaseFingerUp(finger);
    return true;
}

void Widget_ScrollableSet::releaseFingerUp(const FingerInfo& finger) {
    if (finger.id != mFinger)
        return;
    mFinger = kNoFinger;
    mFlicked = true;
}

bool Widget_ScrollableSet::update(WidgetUpdateRecord&, float dt) {
    if (mEntries.empty())
        return false;
    if (mTargetIndex >= 0)
        _scroll(dt);
    else if (mFinger != kNoFinger)
        mSpeed = ScrollPhysics::speed(mStep, dt, mSpeed);
    else
        _coast(dt);
    if (mWraps)
        _goRound();
    _place();
    return false;
}

void Widget_ScrollableSet::_scroll(float dt) {
    const float way = std::clamp(mProgress, 0.f, 1.f);
    const float from = -_spacing() * float(mIndex);
    const float to = -_spacing() * float(mTargetIndex);
    mOffset = from + (to - from) * (0.5f - 0.5f * std::cos(way * kPi));
    mProgress += mDuration > 0 ? dt / mDuration : 2;
    if (mProgress >= 1.25f) {
        mIndex = std::exchange(mTargetIndex, -1);
        mOffset = to;
        mSpeed = 0;
        mFlicked = false;
    }
}

void Widget_ScrollableSet::_coast(float dt) {
    mSpeed *= ScrollPhysics::kept(0.9f, dt);
    mOffset += mSpeed * dt;
    if (std::exchange(mFlicked, false) && mIndex == mIndexAtTouch && mSpeed != 0)
        mIndex += mSpeed < 0 ? 1 : -1;
    if (!mWraps)
        mIndex = mOffset > 0 ? 0 : mOffset < _end() ? getCount() - 1 : _clamped(mIndex);
    if (!mWraps && (mOffset > 0 || mOffset < _end()))
        mOffset = ScrollPhysics::springBack(mOffset, _end(), 0, dt);
    else
        mOffset = ScrollPhysics::settle(mOffset, -_spacing() * float(mIndex), dt, 0.25f, 1);
}

void Widget_ScrollableSet::_goRound() {
    const int rounds = int(std::floor(float(mIndex) / float(getCount())));
    mIndex -= rounds * getCount();
    mOffset += float(rounds * getCount()) * _spacing();
}

void Widget_ScrollableSet::_place() {
    const auto along = [&](float way, float across) {
        return mAxis == kHorizontal ? Vector2(way, across) : Vector2(across, way);
    };
    if (mTarget) {
        mTarget->setLocalPosition(mTargetStart + along(mOffset, 0));
    } else {
        const float spacing = _spacing();
        const float round = spacing * float(getCount());
        for (int i = 0; i < getCount(); ++i) {
            Widget* widget = mEntries[i].widget.get();
            if (!widget)
                continue;
            float place = mOffset + spacing * float(i);
            if (mWraps && round > 0) {
                place -= round * std::floor((place + spacing * 0.5f) / round);
                widget->setLocalScale(i == (mIndex + 1) % getCount() ? Vector2(1.3f, 1.3f) : Vector2(1, 1));
            }
            widget->setLocalPosition(along(place, mEntries[i].across));
        }
    }
    if (mIndicator && !mIndicator->isHeld() && getCount() > 1)
        mIndicator->setValue(std::clamp(mOffset / _end(), 0.f, 1.f));
}

}
