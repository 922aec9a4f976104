#include "game/play/LevelExits.h"

#include "game/data/FluvoGame.h"
#include "game/data/levels/LevelDescription.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"

namespace Fluvo {

void LevelExits::toResults(const LevelDescription& level, const LevelResult& result) {
    if (level.isTestPlay()) {
        ScreenSettings::goEditorResult(result);
    } else if (level.choice.from == LevelOrigin::Drawer) {
        offerAds(kAfterGift);
        ScreenSettings::startWaterWipe(
            true, ScreenSettings::popToScreen(kScreenCollectibles,
                                              toProperties(DresserVisit{.drawer = level.choice.id})));
    } else if (level.isGift()) {   // the menu shows what the gift was
        offerAds(kAfterGift);
        ScreenSettings::goMainMenu();
    } else {
        ScreenSettings::goLevelResults(result);
    }
}

void LevelExits::offerAds(AdPlaces place) { FluvoGame::getInstancePtr()->showAds(place); }

}
