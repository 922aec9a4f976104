/*
 * Turns the finger's position along a track, which may be rotated, into a share of the range, and
 * reports the stepped value. mPlace holds the share as the finger left it; getValue() steps it for
 * the handle and the report. grabbed() and dragged() change mPlace and mark the change, which the
 * next update() reports once and passes to the linked set. setValue() marks nothing, so the set
 * can move the handle without getting its own change back.
 */
#include "engine/ui/widgets/Widget_Slider.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/widgets/Widget_ScrollableSet.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tessaro {

std::unique_ptr<Widget> Widget_Slider::clone(int id) const {
    auto copy = cloneOf(*this, id);
    // The original's set would ignore the copy, which isn't its indicator. The copy needs its own
    // setIndicator() call.
    static_cast<Widget_Slider&>(*copy).mSet = {};
    return copy;
}

float Widget_Slider::_snapped(float value) const {
    if (step <= 0)
        return value;
    // Steps count from 0, and the rest is cut off towards 0: with a step of 0.1, 0.37 becomes 0.3
    // and -0.37 becomes -0.3.
    const float steps = value / step;
    return step * std::trunc(steps + std::copysign(1e-3f, steps));   // 2.9999 steps count as 3
}

float Widget_Slider::getValue() const { return _snapped(minimum + (maximum - minimum) * mPlace); }

void Widget_Slider::setValue(float value) {
    // The place isn't clamped, so the caller must keep the value between minimum and maximum. An
    // empty range would divide by 0.
    mPlace = maximum == minimum ? 0 : (_snapped(value) - minimum) / (maximum - minimum);
}

void Widget_Slider::setLinkedSet(Widget_ScrollableSet* set) { mSet = set; }

float Widget_Slider::_handlePlace() const {
    // Uses the stepped value, so the handle jumps from step to step while mPlace moves freely. On
    // a track of 200, 0.75 of the range is 50 from the middle.
    return maximum == minimum ? 0 : _track() * ((getValue() - minimum) / (maximum - minimum) - 0.5f);
}

void Widget_Slider::grabbed(const FingerInfo& finger) {
    const float angle = getOrientedWorldAngle();
    const Vector2 handle = getWorldPosition2D() + Vector2(std::cos(angle), std::sin(angle)) * _handlePlace();
    // Without this offset, the handle would jump when it is grabbed beside its middle.
    mGrabOffset = finger.position - handle;
    if (std::fabs(mGrabOffset.x) > handleSize.x || std::fabs(mGrabOffset.y) > handleSize.y)
        mGrabOffset = {};   // the finger is beside the handle, which jumps to it
    dragged(finger);
}

void Widget_Slider::dragged(const FingerInfo& finger) {
    const float angle = getOrientedWorldAngle();
    const Vector2 way = finger.position - mGrabOffset - getWorldPosition2D();
    const float track = _track();
    // Only the movement along the slider counts: 50 on a track of 200 gives 0.25 + 0.5 = 0.75.
    const float target =
        track > 0 ? std::clamp(dot(way, {std::cos(angle), std::sin(angle)}) / track + 0.5f, 0.f, 1.f) : 0;
    mPlace += std::clamp(target - mPlace, -maxChange, maxChange);
    // A change stays marked until update() reports it, even if the finger rests in a later call.
    mChanged |= finger.state != FingerInfo::kStill;
}

bool Widget_Slider::update(WidgetUpdateRecord& record, float dt) {
    if (highlightedStep >= 0)
        mHighlightTime += dt;
    if (!std::exchange(mChanged, false))
        return false;
    record.value = getValue();
    if (mSet)
        mSet->followIndicator(*this);
    return true;
}

void Widget_Slider::paint(const WidgetPainter& painter) const {
    const Color color = isEnabled() ? Color() : Color(96, 96, 96, 96);
    painter.picture(getTexture(kBackground), {.size = painter.size, .color = color});
    const float handle = _handlePlace();
    if (hasTexture(kFill)) {
        // Measured from the left edge. With a width of 200 and the handle at 50, it is 150: the
        // fill reaches from -100 to 50 and shows 0.75 of its picture, which is cut off rather than
        // squeezed.
        const float filled = handle + painter.size.x * 0.5f;
        painter.picture(getTexture(kFill), {.centre = {(filled - painter.size.x) * 0.5f, 0},
                                            .size = {filled, painter.size.y},
                                            .color = color,
                                            .part = {{0, 0}, {filled / painter.size.x, 1}}});
    }
    if (hasTexture(kStep))
        _paintSteps(painter, color);
    painter.picture(getTexture(kHandle),
                    {.centre = {handle, 0}, .size = handleSize, .color = color, .angle = handleAngle});
}

void Widget_Slider::_paintSteps(const WidgetPainter& painter, Color color) const {
    // The deduction keeps a quotient such as 10.0001 from being rounded up to 11 steps.
    const float steps = step > 0 ? std::ceil((maximum - minimum) / step - 1e-3f) : 0;
    if (steps <= 0)
        return;
    const float track = _track();
    painter.picture(getTexture(kLine), {.size = {track, stepSize.y * 0.333333f}, .color = color});
    // This must come before the cast to int, which a huge number would overflow; in this form it
    // also stops NaN. With the default step of 0.001 and a range of 1, there are 1000 steps, so a
    // track of 200 shows only the line.
    if (!(steps <= track))
        return;   // there is less than a pixel for each step
    const int count = int(steps);
    for (int i = 0; i <= count; ++i) {
        float pulse = 0;
        Color tint = color;
        if (i == highlightedStep) {
            // Rises and falls between 0 and 1 about once a second, and drives both the colour and
            // the size.
            pulse = std::fabs(std::sin(3 * mHighlightTime));
            const auto mix = [&](int from, int to) {
                return std::uint8_t(float(from) + float(to - from) * pulse);
            };
            tint = {mix(color.r, highlightColor.r), mix(color.g, highlightColor.g),
                    mix(color.b, highlightColor.b), mix(color.a, highlightColor.a)};
        }
        painter.picture(getTexture(kStep), {.centre = {track * (float(i) / float(count) - 0.5f), 0},
                                            .size = stepSize * (1 + 0.3f * pulse),
                                            .color = tint});
    }
}

void Widget_Slider::readLayout(const LayoutElement& element) {
    static constexpr std::pair<const char*, Slot> kPictures[] = {{"texBGName", kBackground},
                                                                 {"texFillName", kFill},
                                                                 {"texHandleName", kHandle},
                                                                 {"texStepName", kStep},
                                                                 {"texLineName", kLine}};
    for (const auto& [name, slot] : kPictures)
        if (SharedPtr<Texture> texture; element.readTexture(name, texture))
            setTexture(slot, texture);
    // mPlace is a share of the range, so a new range changes the value: a place of 0.5 means 0.5
    // from 0 to 1, but 5 from 0 to 10.
    element.read("minSlideVal", minimum);
    element.read("maxSlideVal", maximum);
    element.read("slideStep", step);
    element.readPartSize("handleSizeMM", "handleSize", "forceHandleAspect", handleSize);
    element.readPartSize("stepSizeMM", "stepSize", "forceStepAspect", stepSize);
    if (float degrees = 0; element.read("handleAngle", degrees))
        handleAngle = degrees * kDegree;
}

}
