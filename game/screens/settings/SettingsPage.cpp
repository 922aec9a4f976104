#include "game/screens/settings/SettingsPage.h"

#include "engine/core/Message.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"

namespace Fluvo {

SettingsPage::SettingsPage(const Description& description)
    : ResizablePopupScreen(description.id), mDescription(description) {}

void SettingsPage::loadPropertyList(const PropertyList& properties) {
    if (properties.keyExists("PresentationOrigin"))
        setCollapsePoint(properties.getVector2("PresentationOrigin"));
}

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
