/*
 * Turns what happens in a level into events for the statistics. Most functions build their
 * properties with action() and pass them to log(), which drops those of test plays; the ones that
 * end a try go through logEnd(), which adds the ducks. Nothing is kept between calls.
 */
#include "game/play/PlayEvents.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"

#include <string>

namespace Fluvo::PlayEvents {

using namespace GameSettings;
using Tessaro::Property;
using Tessaro::PropertyList;

namespace {

// "level_name" and "level_mastery" are used by platform/GameEvents.
PropertyList action(const LevelDescription& level, const char* name, const Property& type,
                    const Property& message) {
    return {{"context", getLocationIDFromName(level.location)},
            {"action", name},
            {"type", type},
            {"level", level.number},
            {"message", message},
            {"level_name", level.name},
            {"level_mastery", level.mastery()}};
}

void log(const LevelDescription& level, const PropertyList& properties, const char* event = "game_action") {
    if (!level.isTestPlay())
        FluvoGame::getInstancePtr()->logEvent(event, properties);
}

void logEnd(const LevelDescription& level, const char* name, const std::string& type,
            const Property& message) {
    PropertyList end = action(level, name, type, message);
    // This count is looked up by the level's ID, not taken from the current try. won() sends the
    // ducks of the try as the message.
    end.setValueForKey("ducks_collected", getLevelDucksCollected(level.id));
    end.setValueForKey("ducks_possible", level.ducksPossible);
    log(level, end);
}

}

void started(const LevelDescription& level) {
    log(level, action(level, "game_start", level.kind(), level.id));
    // The levels 1, 2 and 3 become the tutorial steps 12, 13 and 14, and the last of them is
    // marked as the end.
    constexpr int kFirstStep = 11, kWatchedLevels = 3;
    // The tutorial step doesn't pass through log(), so test plays have to be excluded here too.
    if (level.number >= 1 && level.number <= kWatchedLevels && level.type == kNormalLevel &&
        !level.isTestPlay())
        FluvoGame::getInstancePtr()->logTutorialStep(kFirstStep + level.number,
                                                     "Level " + std::to_string(level.number) + " Start",
                                                     level.number == kWatchedLevels);
}

void won(const LevelDescription& level, int ducks) { logEnd(level, "success", level.kind(), ducks); }

void foundCollectible(const LevelDescription& level, int id) {
    Tessaro::DatabaseIterator found(kGameDatabase, "SELECT Name FROM CollectibleInfo WHERE CollectibleID = ?",
                                    {id});
    // An ID without a row is still reported, with an empty name.
    log(level, action(level, "collectible", found.next() ? found.getStringAtIndex(0) : "", ""));
}

void lost(const LevelDescription& level, const std::string& type, const char* why) {
    logEnd(level, "fail", type, why);
}

// This is the same "fail" action as in lost(); only the message "retry_button" tells them apart.
void gaveUp(const LevelDescription& level) { logEnd(level, "fail", level.kind(), "retry_button"); }

void retried(const LevelDescription& level, int timesGivenUp) {
    logEnd(level, "retry", level.kind(), timesGivenUp);
}

// This event has its own keys instead of those from action(): "location" holds the number of the
// level, and "context" its kind.
void lasted(const LevelDescription& level, float seconds) {
    log(level, {{"location", level.number}, {"elapsed_time", seconds}, {"context", level.kind()}},
        "step_timing");
}

// The number of the stroke is sent as the type, and the message stays empty.
void showedHint(const LevelDescription& level, int stroke) {
    log(level, action(level, "use_hint_image", stroke, ""));
}

// There is no level to ask here, so the event goes straight to the game and not through log().
void wentTo(const char* button, const char* screen) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", button}, {"from_location", "screen_game"}, {"to_location", screen}});
}

}
