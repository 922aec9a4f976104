/*
 * Shows a notice with two buttons, and on either one stores that it was seen and whether the main
 * button was pressed, before it calls requestTrackingPermission() and closes.
 */
#include "game/screens/popups/Screen_TrackingPermission.h"

#include "game/data/FluvoGame.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

Screen_TrackingPermission::Screen_TrackingPermission() : NoticePopup(kScreenTrackingPermission) {}

void Screen_TrackingPermission::enter() { show({"TRACKING_TITLE", "TRACKING_DESC", "YES", "NO"}); }

void Screen_TrackingPermission::buttonPressed(int id) {
    if (id != kMainButton && id != kOtherButton)
        return;
    GameSettings::setSeenTrackingPermission(true);
    GameSettings::setTrackingAllowed(id == kMainButton);
    FluvoGame::getInstancePtr()->requestTrackingPermission();
    closeTowel();
}

}
