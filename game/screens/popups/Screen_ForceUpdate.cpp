/*
 * Shows the update notice from its own layout, and turns a press of the extra button into a
 * request to open the store page.
 */
#include "game/screens/popups/Screen_ForceUpdate.h"

#include "engine/core/Message.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

Screen_ForceUpdate::Screen_ForceUpdate() : NoticePopup(kScreenForceUpdate) {}

void Screen_ForceUpdate::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_forceUpdate"}});
    show({"UPDATE_TITLE", "UPDATE_DESC", "", ""}, "/Fluvo/Data/SN_ForceUpdate.xml");
}

void Screen_ForceUpdate::buttonPressed(int id) {
    // No close is started here, so the notice stays up after the link was requested.
    if (id == kExtra)
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kOpenLink,
                                                               {{"URLName", Messages::kStorePage}});
}

}
