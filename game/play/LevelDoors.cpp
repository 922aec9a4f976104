/*
 * Leads from a level to other screens, and packs what each of them needs to know into a property
 * list. The data comes from the play options and from the current level, which is shared state.
 * Only toResults() changes that state: it uses up the reward pack of the level.
 */
#include "game/play/LevelDoors.h"

#include "game/data/CurrentLevel.h"
#include "game/data/FluvoGame.h"
#include "game/data/LevelInfo.h"
#include "game/flow/Navigation.h"
#include "game/play/PlayOptions.h"

#include <utility>

namespace Fluvo {

using GameSettings::currentLevel;

void LevelDoors::toPowerups(const PlayOptions& options, bool isRetry) {
    PropertyList properties = options.describeLevel();
    // The power-up screen gets the global level number under "levelID", while the other screens
    // get the id itself.
    properties.setValueForKey("levelID", GameSettings::getGlobalLevelNumber(currentLevel().id));
    properties.setValueForKey("showSmartPwrTip", options.showsPowerupTip);
    properties.setValueForKey("isRetry", isRetry);
    properties.setValueForKey("finalPlayCost", options.playCost);
    properties.setValueForKey("isExtendedEnergy", options.hasExtendedEnergy);
    ScreenSettings::goPreLevelPowerUps(properties);
}

void LevelDoors::toPause(const PlayOptions& options) {
    PropertyList properties = options.describeLevel();
    properties.setValueForKey("levelID", currentLevel().id);
    properties.setValueForKey("ChallengeDescription", options.description);
    ScreenSettings::goPause(properties);
}

void LevelDoors::toEnergy() {
    ScreenSettings::goEnergy(
        {{"NextAction", 2}, {"context", "postgame_popup"}, {"level", currentLevel().id}});
}

void LevelDoors::toHint() { ScreenSettings::goHint({{"levelID", currentLevel().id}}); }

void LevelDoors::toResults(const PlayOptions& options, PropertyList results) {
    // The editor comes first, so a test play leaves the reward pack untouched. Otherwise the pack
    // is read and set to -1 in one step: a pack of 2 leads to the main menu once, and the next
    // call finds -1 and opens the normal results.
    if (options.isFromEditor) {
        results.setValueForKey("CameFromEditor", 1);
        ScreenSettings::goEditorResult(results);
    } else if (std::exchange(currentLevel().rewardPack, -1) >= 0) {   // what it was is told in the menu
        offerAds(kAfterGift);
        ScreenSettings::goMainMenu();
    } else {
        ScreenSettings::goLevelResults(results);
    }
}

void LevelDoors::offerAds(AdPlaces place) { FluvoGame::getInstancePtr()->showAds(place); }

}
