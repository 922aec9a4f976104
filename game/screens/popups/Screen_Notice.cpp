/*
 * Shows one of several fixed notices, chosen by the screen's id, and reports when it has been
 * closed. The constructor binds mNotice to its row in the table, and enter combines that row's
 * texts with the gifts of the gate from the property list. The main button starts the closing, and
 * the row's message goes out when the closing animation has ended.
 */
#include "game/screens/popups/Screen_Notice.h"

#include "engine/core/Assert.h"
#include "engine/core/Message.h"
#include "game/data/Messages.h"
#include "game/ui/ScreenIds.h"

#include <algorithm>
#include <iterator>

namespace Fluvo {

struct Screen_Notice::Notice {
    int screenId;
    const char* heading;
    const char* words;
    const char* button;
    int readMessage;
    const char* layout = "/Fluvo/Data/SN_Notice.xml";
};

// Rows that name no layout use the default, SN_Notice.xml.
const Screen_Notice::Notice Screen_Notice::kNotices[] = {
    {kScreenExpertModePopup, "EXPERT_MODE", "EXPERT_MODE_DESC", "OK", Messages::kExpertModeRead,
     "/Fluvo/Data/SN_NightFalls.xml"},
    {kScreenGateUnlockedPopup, "GATE_UNLOCKED_HEADER", "GATE_UNLOCKED_DESC", "OK", Messages::kGateNoticeRead,
     "/Fluvo/Data/SN_GateUnlocked.xml"},
    {kScreenLocationUnlockedPopup, "LOCATION_UNLOCKED", "LOCATION_UNLOCKED_DESC", "OK",
     Messages::kGateNoticeRead, "/Fluvo/Data/SN_Gifts.xml"},
    {kScreenMysteryDuckPopup, "MYSTERY_DUCK", "MYSTERY_DUCK_DESC", "OK", Messages::kMysteryDuckRead},
    {kScreenRemoveEnergy, "ENERGY_REMOVED", "ENERGY_REMOVED_DESC", "OK", Messages::kEnergyRemovalRead},
};

// The search stops before the last row, so an unknown id yields that row and not the end of the
// array, which must not be read. The assertion then reports the mismatch.
Screen_Notice::Screen_Notice(int screenId)
    : NoticePopup(screenId),
      mNotice(*std::find_if(std::begin(kNotices), std::end(kNotices) - 1,
                            [&](const Notice& notice) { return notice.screenId == screenId; })) {
    TESSARO_ASSERT(mNotice.screenId == screenId);
}

void Screen_Notice::loadPropertyList(const PropertyList& properties) {
    NoticePopup::loadPropertyList(properties);
    mGate = fromProperties<GateNotice>(properties);
}

void Screen_Notice::enter() {
    Texts texts = {mNotice.heading, mNotice.words, mNotice.button, ""};
    texts.gifts = GameSettings::listGifts(mGate.gifts);
    show(texts, mNotice.layout);
}

void Screen_Notice::buttonPressed(int id) {
    if (id == kMainButton)
        closeTowel();
}

void Screen_Notice::onAnimationFinished(bool opened, bool closed) {
    NoticePopup::onAnimationFinished(opened, closed);
    // Sent after the animation, with the gate's id, so that the receiver knows which gate was read
    // about.
    if (closed)
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, mNotice.readMessage,
                                                               {{"gateID", mGate.gate}});
}

}
