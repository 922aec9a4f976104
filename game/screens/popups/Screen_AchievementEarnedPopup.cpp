/*
 * Shows one achievement and, when the popup has closed, decides what comes next. enter() looks up
 * the record and fills the popup, and the main button closes it. onAnimationFinished() then either
 * opens the card of a duck or reports that the achievement has been read.
 */
#include "game/screens/popups/Screen_AchievementEarnedPopup.h"

#include "engine/core/Message.h"
#include "engine/data/AchievementManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/ui/ScreenIds.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

Screen_AchievementEarnedPopup::Screen_AchievementEarnedPopup() : NoticePopup(kScreenAchievementEarnedPopup) {}

void Screen_AchievementEarnedPopup::loadPropertyList(const PropertyList& properties) {
    mId = properties.getString("ACH_ID");
}

void Screen_AchievementEarnedPopup::enter() {
    const AchievementManager* achievements = AchievementManager::getInstancePtr();
    const AchievementRecord* earned = achievements->getAchievement(mId);
    Texts texts = {.heading = "ACHIEVEMENT_EARNED", .words = mId, .mainButton = "OK"};
    // An id without a record still gets a popup, with the id as the key of its words, but without
    // a picture or descriptions.
    if (earned) {
        texts.picture = achievements->getImageFolder() + earned->image;
        texts.more = {earned->preEarnedDescription, earned->earnedDescription};
    }
    show(texts, "/Fluvo/Data/SN_Achievement_Earned_Popup.xml");
}

void Screen_AchievementEarnedPopup::buttonPressed(int id) {
    if (id == kMainButton)
        closeTowel();
}

void Screen_AchievementEarnedPopup::onAnimationFinished(bool opened, bool closed) {
    NoticePopup::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    const std::vector<ShelfItem> ducks = ShelfItems::ducks();
    const auto duck =
        std::ranges::find_if(ducks, [&](const ShelfItem& item) { return item.key == mId && item.isOwned; });
    // The message is sent only if no card follows. A duck counts only if its key equals the
    // achievement's id and the player owns it.
    if (duck == ducks.end())
        return BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAchievementRead);
    ScreenSettings::goDialogue(ShelfItems::makeNewDuckCard(*duck));
}

}
