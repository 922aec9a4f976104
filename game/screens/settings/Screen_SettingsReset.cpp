/*
 * Runs the reset lock on a screen of its own. enter() restarts the lock once the layout has
 * loaded, and buttonPressed() offers each id to the lock before it looks for the back button. The
 * screen closes through that button, or when the kLater message for the reset notice arrives.
 */
#include "game/screens/settings/Screen_SettingsReset.h"

#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBack = 2, kFirstFriend = 5, kFirstMark = 70 };

}

Screen_SettingsReset::Screen_SettingsReset()
    : WidgetScreen(kScreenSettingsReset), MessageReceiver(kGameMessages),
      mResetLock(mWidgets, mTimeline, {kFirstFriend, kFirstMark}) {}

void Screen_SettingsReset::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_settings_reset"}});
    if (loadLayout("/Fluvo/Data/SN_SettingsReset.xml"))
        mResetLock.restart();
}

void Screen_SettingsReset::exit() {
    if (GameSettings::isCloudSyncEnabled())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kCompareDevices);
}

void Screen_SettingsReset::buttonPressed(int id) {
    // A true result from tap() ends the handling, so such a press is never also taken for the back
    // button.
    if (mResetLock.tap(id) || id != kBack)
        return;
    FluvoGame::getInstancePtr()->logEvent("navigation_action", {{"button_pressed", "back_button"},
                                                                {"from_location", "screen_settings_reset"},
                                                                {"to_location", "screen_settings"}});
    close();
}

bool Screen_SettingsReset::messageRx(Message& message) {
    if (message.id == Messages::kLater && message.properties.getInt("ID", -1) == Messages::kResetNotice)
        close();
    return false;
}

}
