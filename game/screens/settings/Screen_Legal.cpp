/*
 * Turns three buttons into messages: the terms and the privacy policy share kOpenLink and differ
 * in URLName, while the licences have a message of their own. Other ids do nothing.
 */
#include "game/screens/settings/Screen_Legal.h"

#include "engine/core/Message.h"
#include "game/data/Messages.h"

namespace Fluvo {

void Screen_Legal::buttonPressed(int id) {
    enum { kTerms = 4, kPrivacy = 5, kLicences = 7 };
    const auto send = [](int message, const PropertyList& properties = {}) {
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, message, properties);
    };
    if (id == kTerms)
        send(Messages::kOpenLink, {{"URLName", Messages::kTermsPage}});
    else if (id == kPrivacy)
        send(Messages::kOpenLink, {{"URLName", Messages::kPrivacyPage}});
    else if (id == kLicences)
        send(Messages::kShowLicences);
}

}
