#include "game/play/LevelExits.h"

#include "game/data/FluvoGame.h"
#include "game/data/LevelDescription.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/play/PlayOptions.h"

namespace Fluvo {

namespace {

PropertyList describe(const LevelDescription& level) {
    PropertyList properties = {{"levelName", level.name},           {"levelOrder", level.order},
                               {"levelType", int(level.type)},      {"challengeType", int(level.challenge)},
                               {"storyline", int(level.character)}, {"description", level.words}};
    level.choice.writeTo(properties);
    return properties;
}

}

void LevelExits::toPowerups(const LevelDescription& level, const PlayOptions& options, bool isRetry) {
    PropertyList properties = describe(level);
    properties.setValueForKey("levelID", level.number);
    properties.setValueForKey("showSmartPwrTip", options.showsPowerupTip);
    properties.setValueForKey("isRetry", isRetry);
    properties.setValueForKey("finalPlayCost", options.playCost);
    properties.setValueForKey("isExtendedEnergy", options.hasExtendedEnergy);
    ScreenSettings::goPreLevelPowerUps(properties);
}

void LevelExits::toPause(const LevelDescription& level) {
    PropertyList properties = describe(level);
    properties.setValueForKey("levelID", level.id);
    properties.setValueForKey("ChallengeDescription", level.words);
    ScreenSettings::goPause(properties);
}

void LevelExits::toEnergy(const LevelDescription& level) {
    ScreenSettings::goEnergy({{"NextAction", 2}, {"context", "postgame_popup"}, {"level", level.id}});
}

void LevelExits::toHint(const LevelDescription& level) {
    PropertyList properties = {{"levelID", level.id}};
    level.choice.writeTo(properties);
    ScreenSettings::goHint(properties);
}

void LevelExits::toResults(const LevelDescription& level, const PropertyList& attempt) {
    PropertyList results;
    level.choice.writeTo(results);
    for (const auto& [key, value] : attempt)
        results.setValueForKey(key, value);
    if (level.isTestPlay()) {
        results.setValueForKey("CameFromEditor", 1);
        ScreenSettings::goEditorResult(results);
    } else if (level.choice.from == LevelOrigin::Drawer) {
        offerAds(kAfterGift);
        ScreenSettings::startWaterWipe(
            true, ScreenSettings::popToScreen(kScreenCollectibles, {{"Drawer", level.choice.id}}));
    } else if (level.isGift()) {   // what it was is told in the menu
        offerAds(kAfterGift);
        ScreenSettings::goMainMenu();
    } else {
        ScreenSettings::goLevelResults(results);
    }
}

void LevelExits::offerAds(AdPlaces place) { FluvoGame::getInstancePtr()->showAds(place); }

}
