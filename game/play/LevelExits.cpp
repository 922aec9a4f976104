/*
 * Chooses the screen after a win by where the level came from, and passes requests for
 * advertisements on to the game.
 */
#include "game/play/LevelExits.h"

#include "game/data/FluvoGame.h"
#include "game/data/levels/LevelDescription.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

void LevelExits::toResults(const LevelDescription& level, const LevelResult& result) {
    // Test play is checked first, so it leads back to the editor whatever the level's origin.
    if (level.isTestPlay()) {
        ScreenSettings::goEditorResult(result);
    } else if (level.choice.from == LevelOrigin::Gift) {   // the menu shows what the gift was
        offerAds(kAfterGift);
        ScreenSettings::goMainMenu();
    } else {
        ScreenSettings::goLevelResults(result);
    }
}

void LevelExits::offerAds(AdPlaces place) { FluvoGame::getInstancePtr()->showAds(place); }

}
