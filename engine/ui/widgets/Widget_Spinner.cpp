/*
 * Turns a dial by the angle that the finger covers around its centre, and lets a scroller spin it
 * on after the release. dragged() feeds the scroller with degrees, update() reports them while the
 * dial is held, and paint() turns them back into radians.
 */
#include "engine/ui/widgets/Widget_Spinner.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/Inks.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

namespace Tessaro {

bool Widget_Spinner::reaches(Vector2 point) const {
    return distance(point, getWorldPosition2D()) <= getScaledSize().x * 0.5f;
}

void Widget_Spinner::dragged(const FingerInfo& finger) {
    const Vector2 arm = finger.position - getWorldPosition2D();
    const Vector2 now = arm.normalized();
    const Vector2 before = (finger.previousPosition - getWorldPosition2D()).normalized();
    // The clamp also keeps a product that rounding lifts above 1 from making acos() return NaN.
    const float turn = std::acos(std::clamp(dot(now, before), 0.f, 1.f));   // a quarter turn at most
    const float step = cross(now, before) > 0 ? -turn : turn;
    const float radius =
        std::max(arm.length(), 0.1f * getScaledSize().x);   // limits the speed near the centre
    // The speed across the arm, divided by its length, is the angular speed: 100 at a radius of
    // 100 is 1 radian, or about 57 degrees.
    mTurn.follow(step / kDegree, cross(now, finger.velocity) / radius / kDegree);
}

bool Widget_Spinner::update(WidgetUpdateRecord& record, float dt) {
    mTurn.update(dt, isHeld());
    record.value = mTurn.position;
    record.detail = mTurn.speed;
    return isHeld();
}

void Widget_Spinner::paint(const WidgetPainter& painter) const {
    if (!hasTexture(0))
        return;
    painter.picture(getTexture(0), {.size = painter.size, .angle = mTurn.position * kDegree});
    if (isHeld())
        painter.pie({}, 0.48f * painter.size.x, 0, 360, Inks::kGleam, 1);
}

void Widget_Spinner::readLayout(const LayoutElement& element) {
    if (SharedPtr<Texture> texture; element.readTexture("texName", texture))
        setTexture(0, texture);
}

}
