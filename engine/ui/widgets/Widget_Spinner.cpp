#include "engine/ui/widgets/Widget_Spinner.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/Inks.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ScrollPhysics.h"
#include "engine/ui/WidgetPainter.h"

namespace Tessaro {

bool Widget_Spinner::reaches(Vector2 point) const {
    return distance(point, getWorldPosition2D()) <= getScaledSize().x * 0.5f;
}

void Widget_Spinner::dragged(const FingerInfo& finger) {
    const Vector2 now = (finger.position - getWorldPosition2D()).normalized();
    const Vector2 before = (finger.previousPosition - getWorldPosition2D()).normalized();
    const float turn = std::acos(std::clamp(dot(now, before), 0.f, 1.f));   // a quarter turn at most
    mStep = (cross(now, before) > 0 ? -turn : turn) / kDegree;
    mAngle += mStep;
}

bool Widget_Spinner::update(WidgetUpdateRecord& record, float dt) {
    if (!isHeld()) {
        mSpeed *= ScrollPhysics::kept(0.95f, dt);
        mAngle += mSpeed * dt;
        return false;
    }
    mSpeed = ScrollPhysics::speed(mStep, dt, mSpeed);
    record.value = mAngle;
    record.detail = mSpeed;
    return true;
}

void Widget_Spinner::paint(const WidgetPainter& painter) const {
    if (!hasTexture(0))
        return;
    painter.picture(getTexture(0), {.size = painter.size, .angle = mAngle * kDegree});
    if (isHeld())
        painter.pie({}, 0.48f * painter.size.x, 0, 360, Inks::kGleam, 1);
}

void Widget_Spinner::readLayout(const LayoutElement& element) {
    if (SharedPtr<Texture> texture; element.readTexture("texName", texture))
        setTexture(0, texture);
}

}
