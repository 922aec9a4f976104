/*
 * Fills a single tab with achievement plates and answers taps on them. enter builds the plates and
 * then asks by message about the achievements page; the answer reaches messageRx, which shows or
 * hides the button for it. itemPressed leaves a level in mOffered and opens a dialogue. If the
 * player says yes there, messageRx takes the level out of mOffered and opens the map at its
 * location.
 */
#include "game/screens/collection/Screen_Achievements.h"

#include "engine/data/AchievementManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr const char* kGone = "Achievements/gone.png";
constexpr int kCard = 20;   // sent with the dialogue's answer as "ID"
constexpr int kServicePage = 151;

}

Screen_Achievements::Screen_Achievements() : ShelvesScreen(kScreenAchievements) {}

void Screen_Achievements::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_achievements"}});
    if (!openShelves("/Fluvo/Data/SN_Achievements.xml"))
        return;
    std::vector<ShelfItem> plates = ShelfItems::achievements();
    for (ShelfItem& plate : plates)
        if (!plate.isOwned)
            plate.icon = kGone;
    // This stores only how many achievements are earned. The plates keep their own isNew, so their
    // marks stay until each one is tapped.
    ShelfItems::markAchievementsSeen();
    addTab("ACHIEVEMEMENTS", std::move(plates));
    arrangeTabs(0);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskAchievementsPage);
}

void Screen_Achievements::buttonPressed(int id) {
    if (id == kServicePage)
        FluvoGame::getInstancePtr()->showAchievements();
    else
        ShelvesScreen::buttonPressed(id);
}

bool Screen_Achievements::messageRx(Message& message) {
    if (message.id == Messages::kAchievementsPage) {
        if (Widget* button = mWidgets.getWidget(kServicePage))
            button->setVisible(message.properties.getInt("hasAchievementsUI") == 1);
        return true;
    }
    if (message.id != Messages::kYes || message.properties.getInt("ID") != kCard || mOffered.empty())
        return false;
    // The exchange empties mOffered, so a second yes would find nothing to open.
    ScreenSettings::goLocationMap({.location = GameSettings::getLevelLocation(std::exchange(mOffered, {})),
                                   .isNight = false});   // the level may not exist at night
    return true;
}

void Screen_Achievements::itemPressed(int tab, ShelfItem& plate, Widget&) {
    // The plate itself is changed, so the next tap skips this block.
    if (std::exchange(plate.isNew, false)) {
        AchievementManager::getInstancePtr()->markViewed(plate.key);
        removeNewMark(tab, plate);
    }
    Dialogue card = {.id = kCard,
                     .heading = TextManager::getString(plate.name),
                     .words = TextManager::getString(plate.words)};
    // The level has to be settled before the card is finished, because the card asks a question
    // only if a level is left. An earned achievement offers none, and neither does a level that is
    // still locked.
    mOffered =
        DataTableManager::getInstance()->getAchievementRow(plate.key).getColumn("LevelFile").asString();
    if (plate.isOwned || !GameSettings::isLevelUnlocked(mOffered))
        mOffered.clear();
    if (plate.isOwned) {
        card.picture = "/Fluvo/Textures/" + plate.card;
        // For an earned plate, plate.words describes the success. The task goes above it, with an
        // empty line between them.
        if (const AchievementRecord* earned = AchievementManager::getInstancePtr()->getAchievement(plate.key))
            card.words = TextManager::getString(earned->preEarnedDescription) + "\n\n" + card.words;
    }
    if (!mOffered.empty()) {
        card.type = Dialogue::kYesOrNo;
        card.yes = TextManager::getString("TRY_NOW");
        card.no = TextManager::getString("OK");
    }
    ScreenSettings::goDialogue(card);
}

}
