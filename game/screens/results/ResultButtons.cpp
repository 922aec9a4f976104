/*
 * Lays out the row of buttons below the results between two fixed edges. show() decides which
 * buttons appear, places them from left to right, and gives the rest of the row to the button to
 * the map. When that button gets narrow, its text moves below its icon. The other methods change
 * the look of the buttons without moving them.
 */
#include "game/screens/results/ResultButtons.h"

#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Parts { kOnwardSign = 54, kOnwardText = 55, kDareSign = 57, kAgainWideSign = 59, kOnwardTextBelow = 71 };

// Pixels between the buttons. The gap before the button to the map is wider.
constexpr float kGap = 14, kGapToOnward = 24;

// Puts a button at `left`, and moves `left` to the button's right edge.
void place(Widget& button, float width, float& left) {
    button.setSize({width, button.getSize().y});
    button.setLocalPosition(Vector2(left + width / 2, button.getLocalPosition2D().y));
    left += width;
}

}

void ResultButtons::show(Again again, const SharedPtr<Texture>& dareSign) {
    Widget &small = mWidgets.neededWidget(kAgain), &wide = mWidgets.neededWidget(kAgainWide),
           &dare = mWidgets.neededWidget(kDare), &onward = mWidgets.neededWidget(kOnward);
    // Both edges must be read before place() moves anything. They stay the same, so show() can be
    // called again.
    float left = small.getLocalPosition2D().x - small.getSize().x / 2;
    const float right = onward.getLocalPosition2D().x + onward.getSize().x / 2;
    _show(kAgain, again == Again::Small);
    _show(kAgainWide, again == Again::Wide);
    _show(kDare, dareSign != nullptr);

    // The wide button and the button to the map share what is left equally. In a row of 600 with a
    // dare of 100, that is (600 - 114 - 24) / 2 = 231 for each.
    const float dareWidth = dareSign ? dare.getSize().x + kGap : 0;
    if (again == Again::Small)
        place(small, small.getSize().x, left);
    else if (again == Again::Wide)
        place(wide, (right - left - dareWidth - kGapToOnward) / 2, left);
    if (dareSign) {
        mWidgets.neededWidget(kDareSign).setTexture(0, dareSign);
        left += kGap;
        place(dare, dare.getSize().x, left);
    }
    // If the button to the map is alone, it has no gap and fills the whole row.
    if (again != Again::Hidden || dareSign)
        left += kGapToOnward;
    place(onward, right - left, left);
    if (again == Again::Wide || dareSign)
        _narrowOnward();
}

void ResultButtons::_show(int id, bool isShown) const {
    Widget& button = mWidgets.neededWidget(id);
    if (isShown)
        WidgetHelper::showAndEnableWidgetTree(button);
    else
        WidgetHelper::hideAndDisableWidgetTree(button);
}

// Puts the text of the button to the map below its icon, as on the other buttons.
void ResultButtons::_narrowOnward() const {
    constexpr Vector2 kBelowShine = {0, 6};
    mWidgets.neededWidget(kOnwardText).setVisible(false);
    mWidgets.neededWidget(kOnwardTextBelow).setVisible(true);
    Widget& sign = mWidgets.neededWidget(kOnwardSign);
    const Widget& other = mWidgets.neededWidget(kAgainWideSign);
    sign.setLocalPosition(other.getLocalPosition2D() + kBelowShine);
    sign.setSize(other.getSize());
}

void ResultButtons::leadToDresser() const {
    constexpr const char* kSign = "/Fluvo/Textures/PFD2_UI_sign_previous.webp";
    mWidgets.neededWidget(kOnwardSign).setTexture(0, TextureManager::getManager()->getTexture(kSign));
    // Both labels get the text, because show() decides which of them is visible.
    for (const int id : {kOnwardText, kOnwardTextBelow})
        mWidgets.neededWidget<Widget_Label>(id).setText(TextManager::getString("FINDS"));
}

void ResultButtons::fade(float secondsToWork) const {
    constexpr float kPale = 0.4f, kSeconds = 0.25f;
    // The opacity stays at 0.4 until 0.15 seconds are left, is 0.6 at 0.1 seconds, and reaches 1
    // at zero.
    for (const int id : {kAgain, kAgainWide, kDare, kOnward})
        mWidgets.neededWidget(id).setOpacity(std::clamp(1 - secondsToWork / kSeconds, kPale, 1.0f));
}

Vector2 ResultButtons::getPlaceOfDare() const { return mWidgets.neededWidget(kDare).getWorldPosition2D(); }

}
