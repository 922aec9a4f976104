/*
 * Rolls a picture by a scroller's position, which a finger sets and which glides on after the
 * release. update() moves the scroller on in every frame but reports only while the wheel is held.
 * paint() turns the position into a shift of the visible part of the picture, either flat or in
 * bands that imitate a drum.
 */
#include "engine/ui/widgets/Widget_SlideWheel.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

namespace Tessaro {

bool Widget_SlideWheel::update(WidgetUpdateRecord& record, float dt) {
    mRoll.update(dt, isHeld());
    record.value = mRoll.position;
    record.detail = mRoll.speed;
    return isHeld();
}

void Widget_SlideWheel::paint(const WidgetPainter& painter) const {
    const Vector2 room = painter.size - Vector2(padding.left + padding.right, padding.top + padding.bottom);
    // The shift of the middle that uneven padding causes: 10 on the left and 4 on the right move
    // it by 3.
    const Vector2 middle = Vector2(padding.left - padding.right, padding.top - padding.bottom) * 0.5f;
    if (room.x <= 0 || room.y <= 0)
        return;
    if (!warp) {
        painter.picture(
            getTexture(0),
            {.centre = middle, .size = room, .part = {{0, -mRoll.position * uvScale.y / room.y}, uvScale}});
        return;
    }
    // Half of the drum is visible. Its bands show equal slices of the picture and look thinner near the
    // edges. In the middle, the surface moves as fast as the finger.
    constexpr int kBands = 16;
    const float slice = uvScale.y / kBands;
    // The visible half of the drum is kPi * room.y / 2 long and shows uvScale.y of the picture,
    // which gives this ratio.
    const float turned = mRoll.position * 2 * uvScale.y / (kPi * room.y);
    const auto edge = [&](int band) { return room.y * 0.5f * -std::cos(float(band) * kPi / kBands); };
    for (int band = 0; band < kBands; ++band) {
        // With a height of 200, the first band is about 2 pixels high and the one above the middle
        // about 20.
        const float top = edge(band);
        const float bottom = edge(band + 1);
        painter.picture(getTexture(0), {.centre = middle + Vector2(0, (top + bottom) * 0.5f),
                                        .size = {room.x, bottom - top},
                                        .part = {{0, float(band) * slice - turned}, {uvScale.x, slice}}});
    }
}

void Widget_SlideWheel::readLayout(const LayoutElement& element) {
    if (SharedPtr<Texture> texture; element.readTexture("texName", texture))
        setTexture(0, texture);
    element.read("uv_scale", uvScale);
    element.read("warp_uv", warp);
    element.readSides("padding", padding);
}

}
