/*
 * Shows the terms and records that the player has acknowledged them. enter logs the first tutorial
 * step, and closeTowel logs the second and stores that the message was seen. The extra button asks
 * for the terms page by message and leaves the popup open.
 */
#include "game/screens/popups/Screen_PelloriaTerms.h"

#include "engine/core/Message.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

Screen_PelloriaTerms::Screen_PelloriaTerms() : NoticePopup(kScreenPelloriaTerms) {}

void Screen_PelloriaTerms::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_pelloria"}});
    FluvoGame::getInstancePtr()->logTutorialStep(1, "View Pelloria/Varnel ToS/PP message");
    show({"TERMS_TITLE", "", "OK", ""}, "/Fluvo/Data/SN_Pelloria.xml");
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kAskSignedIn);
}

void Screen_PelloriaTerms::buttonPressed(int id) {
    if (id == kMainButton)
        closeTowel();
    else if (id == kExtra)
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kOpenLink,
                                                               {{"URLName", Messages::kTermsPage}});
}

void Screen_PelloriaTerms::closeTowel() {
    // Keeps a second tap from logging the step again.
    if (mClosing)
        return;
    NoticePopup::closeTowel();
    // Stored on closing and not in enter, so showing the message alone doesn't count as seen.
    GameSettings::setSeenNewPublisher(true);
    FluvoGame::getInstancePtr()->logTutorialStep(2, "Acknowledge Pelloria/Varnel ToS/PP message");
}

}
