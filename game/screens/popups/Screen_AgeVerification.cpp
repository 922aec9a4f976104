/*
 * Asks for the player's age and stores it when the main button is pressed. Numbers from the wheel
 * arrive in onWidgetUpdated(), and _setAge() keeps the latest one and enables the button for ages
 * above 0.
 */
#include "game/screens/popups/Screen_AgeVerification.h"

#include "game/data/settings/PlayerSettings.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using namespace Tessaro;

Screen_AgeVerification::Screen_AgeVerification() : NoticePopup(kScreenAgeVerification) {}

void Screen_AgeVerification::enter() {
    show({"AGE_TITLE", "AGE_DESC", "OK", ""}, "/Fluvo/Data/SN_AgeVerification.xml");
    // Must follow show(), which loads the button. It stays disabled until the wheel reports a
    // number.
    _setAge(0);
}

void Screen_AgeVerification::_setAge(int age) {
    mAge = age;
    if (Widget* button = mWidgets.getWidget(kMainButton))
        button->setEnabled(mAge > 0);
}

void Screen_AgeVerification::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    if (id == kExtra)
        _setAge(record.number);
    else
        NoticePopup::onWidgetUpdated(id, record, widget);
}

void Screen_AgeVerification::buttonPressed(int id) {
    if (id != kMainButton)
        return;
    GameSettings::setAge(mAge);
    closeTowel();
}

}
