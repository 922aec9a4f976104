/*
 * Shows one layout file and slides it in and out. update() moves mShare towards 1, or towards 0
 * after leave(), and places the root widget accordingly. Pressed buttons are only remembered, and
 * the owner fetches them with takePressed() and deletes the sheet once isGone() is true.
 */
#include "platform/advertising/HouseSheet.h"

#include "engine/core/Trigonometry.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kMoves = 0.33f;   // seconds to slide in or out

}

HouseSheet::HouseSheet(const std::string& layout, Vector2 hidden) : mHidden(hidden) {
    WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/" + layout + ".xml", mWidgets);
}

void HouseSheet::write(int label, const char* textKey) const {
    if (auto* words = mWidgets.getWidget<Widget_Label>(label))
        words->setText(TextManager::getString(textKey));
}

void HouseSheet::paint(int widget, const std::string& picture) const {
    if (Widget* painted = find(widget))
        painted->setTexture(0, TextureManager::getManager()->getTexture("/Fluvo/Textures/" + picture));
}

bool HouseSheet::contains(Vector2 place) const {
    const Widget* card = find(1);
    return card && !mIsLeaving && card->getDrawRect().contains(place);
}

void HouseSheet::update(float dt) {
    // The clamp ends at exactly 0, which isGone() compares with.
    mShare = std::clamp(mShare + (mIsLeaving ? -dt : dt) / kMoves, 0.f, 1.f);
    // Fast at first and slow near the final place: at mShare 0.5 the sine is 0.71, so only 29% of
    // the way is left.
    mWidgets.getRoot().setLocalPosition(mHidden * (1 - sine(mShare * kPi / 2)));
    mWidgets.update(dt);
}

void HouseSheet::draw(SpriteBatch& batch, int firstLayer, int lastLayer) {
    useScreenProjection();
    batch.start();
    mWidgets.drawLayers(batch, firstLayer, lastLayer);
    batch.flush();
}

void HouseSheet::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    // Presses during the slide out no longer count.
    if (record.flag && widget.getType() == WT_PUSH_BUTTON && !mIsLeaving)
        mPressed = id;
}

}
