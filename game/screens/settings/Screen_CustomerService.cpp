/*
 * Offers a help page and an e-mail to the support, and checks for a connection before the e-mail
 * is begun. A press and its outcome are two steps: buttonPressed() notes the wish and sends
 * kAskConnection, and messageRx() acts when kConnection comes in. After that, mWritten keeps the
 * write button idle until the page is covered, uncovered or closed.
 */
#include "game/screens/settings/Screen_CustomerService.h"

#include "engine/files/TextManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"
#include "game/ui/TowelColumn.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBand = 2, kHeading = 3, kWords = 4, kWrite = 5, kHelpPage = 8 };

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

}

Screen_CustomerService::Screen_CustomerService()
    : SettingsPage({kScreenCustomerService, "screen_customer_service", "/Fluvo/Data/SN_CustomerService.xml"}),
      MessageReceiver(kGameMessages) {}

void Screen_CustomerService::prepare() {
    // Players who are not over 12 see neither button. Writing also needs canWriteToSupport().
    const bool isGrownUp = GameSettings::isAgeOver12();
    mWidgets.neededWidget(kHelpPage).setVisible(isGrownUp);
    mWidgets.neededWidget(kWrite).setVisible(isGrownUp && FluvoGame::getInstancePtr()->canWriteToSupport());
    TowelColumn{kTowel, kHeading, kBand, {{kWords}, {kHelpPage}, {kWrite}}}.layOut(mWidgets);
}

void Screen_CustomerService::covered() {
    SettingsPage::covered();
    mWritten = false;
}

void Screen_CustomerService::closeTowel() {
    mWritten = false;
    SettingsPage::closeTowel();
}

void Screen_CustomerService::buttonPressed(int id) {
    if (id == kHelpPage)
        return send(Messages::kOpenLink, {{"URLName", Messages::kHelpPage}});
    if (id != kWrite || mWritten)
        return;
    // Set before the question goes out, so that an answer arriving during the send still finds the
    // wish.
    mWantsToWrite = true;
    send(Messages::kAskConnection);
}

bool Screen_CustomerService::messageRx(Message& message) {
    if (message.id != Messages::kConnection)
        return false;
    // Reading the wish also clears it: one press leads to at most one e-mail, and an answer that
    // this page didn't ask for starts none.
    const bool wantsToWrite = std::exchange(mWantsToWrite, false);
    if (message.properties.getInt("IsConnected") != 1 &&
        message.properties.getInt("IsConnectedToWifi") != 1) {
        // Shown for an offline answer even if the player had no wish to write.
        ScreenSettings::goDialogue({.id = Messages::kOfflineNotice,
                                    .heading = TextManager::getString("WHOOPS"),
                                    .words = TextManager::getString("ERROR_NETWORK")});
    } else if (wantsToWrite) {
        send(Messages::kWriteToSupport, {{"BodyText", TextManager::getString("CUSTOMER_SERVICE_EMAIL")}});
        mWritten = true;
    }
    return true;
}

}
