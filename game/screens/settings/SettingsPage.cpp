/*
 * Gives the settings pages a common way in: enter() loads the layout, lets the derived class set
 * up its widgets in prepare(), and then opens the towel. If loading fails, neither of the last two
 * happens.
 */
#include "game/screens/settings/SettingsPage.h"

#include "engine/core/Message.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"

namespace Fluvo {

// The description is copied, but its strings are only pointed to, so they must outlive the page,
// as literals do.
SettingsPage::SettingsPage(const Description& description)
    : ResizablePopupScreen(description.id), mDescription(description) {}

void SettingsPage::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", mDescription.name}});
    const bool loaded = loadLayout(mDescription.layout);
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kAskSignedIn);
    if (!loaded)
        return;
    prepare();
    openTowel(true);
}

}
