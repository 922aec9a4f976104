/*
 * Moves a row of pages, or one node in their place, by a single scroll offset that fingers,
 * animations and a slider all change. Input sets the offset and the index of the page to rest at.
 * update() then moves the scroller on, settles it at that page when nothing else drives it, and
 * _place() turns the offset into positions. Offsets run backwards: they get smaller as the index
 * grows. The slider is linked both ways, but it isn't written to while it is held.
 */
#include "engine/ui/widgets/Widget_ScrollableSet.h"

#include "engine/ui/widgets/Widget_Slider.h"

#include <cmath>
#include <limits>

namespace Tessaro {

std::unique_ptr<Widget> Widget_ScrollableSet::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& set = static_cast<Widget_ScrollableSet&>(*copy);
    // With the copied pointers, the copy would move the original's pages, slider and node.
    set.clearEntries();
    set.mIndicator = {};
    set.mTarget = {};
    return copy;
}

void Widget_ScrollableSet::addEntry(Widget& entry) {
    const Vector2 position = entry.getLocalPosition2D();
    // The position across the axis is taken now, so setAxis() must come before the pages are
    // added.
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
    // A slider that setIndicator() has replaced still has its link to this set; its calls are
    // ignored here.
    if (&slider != mIndicator.get())
        return;
    mScroll.speed = 0;
    mScroll.position = _offsetOf(getCount() - 1) * slider.getValue();
    // The nearest page: with 4 pages, a value of 0.4 gives int(1.2 + 0.5) = 1.
    mIndex = _clamped(int(slider.getValue() * float(getCount() - 1) + 0.5f));
}

void Widget_ScrollableSet::scrollToIndex(int index, float duration) {
    // getIndex() gives the goal from now on, before anything has moved.
    mIndex = _clamped(index);
    mScroll.play({.from = mScroll.position,
                  .to = _offsetOf(mIndex),
                  .seconds = duration,
                  .easing = Scroller::kEaseBoth,
                  .delay = duration / 4,
                  .rest = duration / 4});
}

void Widget_ScrollableSet::jumpAndScrollToIndex(int from, int to, float duration) {
    mScroll.position = _offsetOf(_clamped(from));
    _place();
    scrollToIndex(to, duration);
}

// The finger isn't accepted yet, because a button of the page may need it.
bool Widget_ScrollableSet::acceptNewFingerDown(const FingerInfo&) {
    if (isEnabled() && !isHeld()) {
        mIndexAtTouch = mIndex;
        mScroll.stop();
    }
    return false;
}

bool Widget_ScrollableSet::acceptNewFingerEntered(const FingerInfo& finger) {
    if (!isEnabled() || isHeld())
        return false;
    // Called for its side effects. Its result is dropped, because a finger that slides in is taken
    // at once.
    acceptNewFingerDown(finger);
    return true;
}

void Widget_ScrollableSet::dragged(const FingerInfo& finger) {
    const auto along = [&](Vector2 way) { return mAxis == kHorizontal ? way.x : way.y; };
    mScroll.follow(along(finger.movement()), along(finger.velocity));
    // The nearest page: an offset of -170 with a spacing of 100 gives floor(0.5 + 1.7) = 2. The
    // index may lie outside the row until update() clamps or wraps it.
    if (!mScroll.isPlaying())
        mIndex = int(std::floor(0.5f - mScroll.position / std::max(_spacing(), 1.f)));
}

// A flick turns the page, however short it was.
void Widget_ScrollableSet::letGo() {
    // If the drag has already reached another page, no second one is turned. A negative speed
    // leads to higher pages.
    if (mIndex == mIndexAtTouch && mScroll.speed != 0)
        mIndex += mScroll.speed < 0 ? 1 : -1;
}

bool Widget_ScrollableSet::update(WidgetUpdateRecord&, float dt) {
    if (mEntries.empty())
        return false;
    constexpr float kEndless = std::numeric_limits<float>::infinity();
    if (mWraps) {
        mScroll.setEnds(-kEndless, kEndless);
    } else {
        mScroll.setEnds(_offsetOf(getCount() - 1), 0);
        mIndex = _clamped(mIndex);
    }
    mScroll.update(dt, isHeld());
    if (!isHeld() && !mScroll.isPlaying()) {
        // Positive offsets lie before page 0. Past an end, the end page becomes the current one.
        if (mScroll.isOutside())
            mIndex = mScroll.position > 0 ? 0 : getCount() - 1;
        else
            mScroll.settle(_offsetOf(mIndex), dt, 0.25f, 1);
    }
    if (mWraps)
        _goRound();
    _place();
    return false;
}

void Widget_ScrollableSet::_goRound() {
    // Index and offset shift together, so nothing jumps: with 4 pages 100 apart, index -1 at
    // offset 100 becomes index 3 at -300.
    const int rounds = int(std::floor(float(mIndex) / float(getCount())));
    mIndex -= rounds * getCount();
    mScroll.position += float(rounds * getCount()) * _spacing();
}

void Widget_ScrollableSet::_place() {
    const auto along = [&](float way, float across) {
        return mAxis == kHorizontal ? Vector2(way, across) : Vector2(across, way);
    };
    if (mTarget) {
        mTarget->setLocalPosition(mTargetStart + along(mScroll.position, 0));
    } else {
        const float spacing = _spacing();
        const float round = spacing * float(getCount());
        for (int i = 0; i < getCount(); ++i) {
            Widget* widget = mEntries[i].widget.get();
            if (!widget)
                continue;
            float place = mScroll.position + spacing * float(i);
            if (mWraps && round > 0) {
                // Brings the place into the range from -spacing / 2 to round - spacing / 2. With 4
                // pages 100 apart and an offset of -200, page 0 goes from -200 to 200, behind page
                // 3 at 100.
                place -= round * std::floor((place + spacing * 0.5f) / round);
                widget->setLocalScale(i == (mIndex + 1) % getCount() ? Vector2(1.3f, 1.3f) : Vector2(1, 1));
            }
            widget->setLocalPosition(along(place, mEntries[i].across));
        }
    }
    // The last two checks keep the divisor from being 0.
    if (mIndicator && !mIndicator->isHeld() && getCount() > 1 && _spacing() > 0)
        mIndicator->setValue(std::clamp(mScroll.position / _offsetOf(getCount() - 1), 0.f, 1.f));
}

}
