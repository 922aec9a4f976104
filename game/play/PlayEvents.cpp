#include "game/play/PlayEvents.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/CurrentLevel.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/LevelInfo.h"
#include "game/data/LevelProgress.h"

namespace Fluvo::PlayEvents {

using namespace GameSettings;
using Tessaro::Property;
using Tessaro::PropertyList;

namespace {

PropertyList action(const char* name, const Property& type, const Property& message) {
    const CurrentLevel& level = currentLevel();
    return {{"context", getLocationIDFromName(level.location)},
            {"action", name},
            {"type", type},
            {"level", getGlobalLevelNumber(level.id)},
            {"message", message}};
}

void log(const PropertyList& properties) { FluvoGame::getInstancePtr()->logEvent("game_action", properties); }

void logEnd(const char* name, const Property& message) {
    PropertyList end = action(name, getLevelKind(), message);
    const std::string& id = currentLevel().id;
    end.setValueForKey("ducks_collected", getLevelDucksCollected(id));
    end.setValueForKey(
        "ducks_possible",
        DataTableManager::getInstance()->getLevelInfoRow(id).getColumn("DucksPossible").asInt());
    log(end);
}

}

std::string getLevelKind() {
    const CurrentLevel& level = currentLevel();
    if (level.type == kDuckRush)
        return "duckrush";
    if (level.type == kChallengeLevel)
        return challengeTypeToAnalyticsName(level.challenge);
    return level.isMystery ? "mysterty_duck" : characterToString(level.character);   // the name is known so
}

void started() {
    log(action("game_start", getLevelKind(), currentLevel().id));
    const int number = getGlobalLevelNumber(currentLevel().id);
    constexpr int kFirstStep = 11, kWatchedLevels = 3;
    if (number >= 1 && number <= kWatchedLevels && currentLevel().type == kNormalLevel)
        FluvoGame::getInstancePtr()->logTutorialStep(
            kFirstStep + number, "Level " + std::to_string(number) + " Start", number == kWatchedLevels);
}

void won(int ducks) { logEnd("success", ducks); }

void foundCollectible(int id) {
    Tessaro::DatabaseIterator found(kGameDatabase, "SELECT Name FROM CollectibleInfo WHERE CollectibleID = ?",
                                    {id});
    log(action("collectible", found.next() ? found.getStringAtIndex(0) : "", ""));
}

void failed() { logEnd("fail", "retry_button"); }

void retried(int timesGivenUp) { logEnd("retry", timesGivenUp); }

void lasted(float seconds) {
    FluvoGame::getInstancePtr()->logEvent("step_timing",
                                          {{"location", getGlobalLevelNumber(currentLevel().id)},
                                           {"elapsed_time", seconds},
                                           {"context", getLevelKind()}});
}

void showedHint(int stroke) { log(action("use_hint_image", stroke, "")); }

void wentTo(const char* button, const char* screen) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", button}, {"from_location", "screen_game"}, {"to_location", screen}});
}

}
