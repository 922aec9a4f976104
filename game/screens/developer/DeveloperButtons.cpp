/*
 * Holds the actions behind the developers' buttons, which change the player's progress, powerups
 * and energy or open test screens. press() looks the id up in kButtons and runs the function
 * stored there, provided that the tools are allowed. Actions that alter levels end with
 * tellNewProgress(), so that receivers of kGameMessages learn of it.
 */
#include "game/screens/developer/DeveloperButtons.h"

#include "engine/core/Message.h"
#include "engine/data/AchievementManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Achievements.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/screens/developer/Screen_DebugInfoOverlay.h"
#include "game/ui/DeveloperTools.h"

#include <algorithm>
#include <string>
#include <vector>

namespace Fluvo::DeveloperButtons {

using namespace Tessaro;

namespace {

void tellNewProgress() { BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kProgressReloaded); }

void openUnlocking(const char* type) {
    ScreenSettings::goPopup(kScreenDebugUnlock, {{"DebugScreenType", type}});
}

// Marks all finds and ducks as new.
void forgetWhatWasSeen() {
    // Each row is saved by itself. Agents and achievements keep their state.
    for (const ShelfItem& find : ShelfItems::finds()) {
        DataTableRow& row = DataTableManager::getInstance()->getCollectibleRow(find.id);
        row.getColumn("Viewed") = false;
        row.save();
    }
    for (const ShelfItem& duck : ShelfItems::ducks())
        ShelfItems::markDuckSeen(duck.id, false);
}

void addPowerups() {
    for (int powerup = 0; powerup < kPowerupTypeCount; ++powerup)
        GameSettings::powerups().addCount(powerup, 1);
}

// Completes a stamp card, which wins a mystery duck. Then completes three levels for each mystery duck that
// the player has.
void openLevelsForMysteryDucks() {
    constexpr int kLevelsOfDuck = 3;
    auto* achievements = AchievementManager::getInstancePtr();
    // Takes the first stamp card that isn't complete yet. If there is none, only the levels below
    // are completed.
    const auto card =
        std::ranges::find_if(achievements->getAchievements(), [](const AchievementRecord& achievement) {
            return achievement.achievementType == GameSettings::kStampAchievement &&
                   achievement.percentComplete < 100;
        });
    if (card != achievements->getAchievements().end())
        achievements->setPercentComplete(std::string(card->id), -1, true, 100);
    // Counted after the card was completed, so that a duck won by it is included. Two ducks give 6
    // levels, taken from the start of the list whether or not they were won before.
    int left = kLevelsOfDuck * GameSettings::countMysteryDucks();
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels()) {
        // Checks before it counts down: with `left` at 6 the loop stops at the seventh level, and
        // without ducks at the first.
        if (left-- <= 0)
            break;
        GameSettings::unlockLevel(level.id);
        GameSettings::winLevel(level.id, {});
    }
    tellNewProgress();
}

void winAllLevels() {
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels()) {
        GameSettings::unlockLevel(level.id);
        // Wins each level with as many ducks as it can give.
        GameSettings::winLevel(level.id, {.ducks = level.ducksPossible});
    }
    tellNewProgress();
}

// Adds or removes a duck at the first level where that is possible. There is no other way to change the
// total, which is the sum over all levels.
void changeDucks(int change) {
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels()) {
        // Adding to a level with 3 of 3 ducks would give 4, and removing from one with 0 would
        // give -1; such levels are passed over. If no level is left, nothing changes and no
        // message is sent.
        const int ducks = GameSettings::getLevelDucksCollected(level.id) + change;
        if (ducks < 0 || ducks > level.ducksPossible)
            continue;
        GameSettings::changeLevelProgress(level.id, [&](LevelProgress& progress) { progress.ducks = ducks; });
        GameSettings::tellDucksChanged();
        return tellNewProgress();
    }
}

// The functions take no arguments and the lambdas capture nothing, as plain function pointers
// require. Buttons that differ only in a value, such as 1901 and 1902, therefore each have a
// lambda that passes it.
const struct {
    int id;
    void (*press)();
} kButtons[] = {
    {50, [] { ScreenSettings::goGateUnlockedPopup({.gate = 1}); }},
    {52, forgetWhatWasSeen},
    {53,
     [] {
         ScreenSettings::startFade(true, ScreenSettings::kFadeSeconds,
                                   {.closesAll = true, .opens = {{kScreenAnimationTest}}});
     }},
    {54, [] { ScreenSettings::goWithFade(kScreenAchievementTest); }},
    {55, Screen_DebugInfoOverlay::toggle},
    {56, ScreenSettings::goPerformanceTest},
    {99, ScreenSettings::goLocationMapSelect},
    {100, [] { openUnlocking("UnlockLevels"); }},
    {101, [] { openUnlocking("GiftKeys"); }},
    {102, addPowerups},
    {104, openLevelsForMysteryDucks},
    {105, winAllLevels},
    {1801, [] { GameSettings::energySystem().addEnergy(1); }},
    {1802, [] { GameSettings::energySystem().spendEnergy(1); }},
    {1901, [] { changeDucks(1); }},
    {1902, [] { changeDucks(-1); }},
};

}

bool press(int id) {
    const auto button = std::ranges::find(kButtons, id, [](const auto& entry) { return entry.id; });
    // Both cases give false, so the caller can treat the id as one of its own buttons. The id must
    // be checked before `button` is used, since it may be the end of the table.
    if (button == std::end(kButtons) || !DeveloperTools::areAllowed())
        return false;
    button->press();
    return true;
}

}
