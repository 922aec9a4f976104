/*
 * Turns the place of a held finger into a lean between the plate's centre and its edge, and
 * reports it through update() when mChanged is set.
 */
#include "engine/ui/widgets/Widget_ClassicControls.h"

#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

#include <utility>

namespace Tessaro {

void Widget_ClassicControls::dragged(const FingerInfo& finger) {
    const Vector2 size = getScaledSize();
    if (size.x <= 0 || size.y <= 0)
        return;
    // On a plate 200 pixels wide, a finger 50 pixels right of the centre gives 0.5. Beyond length
    // 1 only the direction is kept.
    mLean = (finger.position - getWorldPosition2D()) * 2 / size;
    if (mLean.length() > 1)
        mLean = mLean.normalized();
    mChanged = true;
}

void Widget_ClassicControls::letGo() {
    mLean = {};
    mChanged = true;
}

bool Widget_ClassicControls::update(WidgetUpdateRecord& record, float) {
    record.value = mLean.x;
    record.detail = mLean.y;
    return std::exchange(mChanged, false);
}

void Widget_ClassicControls::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(kPlate), {.size = painter.size});
    // At full lean the half-sized stick just reaches the plate's edge: 0.25 + 0.25 = 0.5.
    painter.picture(getTexture(kStick),
                    {.centre = mLean * painter.size * 0.25f, .size = painter.size * 0.5f, .layer = 1});
}

void Widget_ClassicControls::readLayout(const LayoutElement& element) {
    SharedPtr<Texture> texture;
    if (element.readTexture("texBGName", texture))
        setTexture(kPlate, texture);
    if (element.readTexture("texHandleName", texture))
        setTexture(kStick, texture);
}

}
