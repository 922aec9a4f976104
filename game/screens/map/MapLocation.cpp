/*
 * Answers what a map asks about its levels: where they are, which are open or won, and which comes
 * next. load() must come first, with name and isExpert already set, since the searches rely on the
 * order of the levels that it stores. Progress isn't kept here but asked from GameSettings and the
 * gates at each call. The returned level pointers point into the stored list, so another load()
 * makes them invalid.
 */
#include "game/screens/map/MapLocation.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "host/Folders.h"

#include <algorithm>
#include <filesystem>
#include <utility>

namespace Fluvo {

void MapLocation::load(LocationContent read) {
    content = std::move(read);
    levels = GameSettings::getLevelsOfLocation(name);
    // Night falls back to day if no level here has an expert version.
    isExpert = isExpert && std::any_of(levels.begin(), levels.end(),
                                       [](const auto& level) { return !level.expertModeLevelID.empty(); });
    // Both steps are stable: the other levels keep the order in which GameSettings lists them, and
    // so do challenges with the same challengeOrder.
    const auto challenges = std::stable_partition(
        levels.begin(), levels.end(), [](const auto& level) { return level.levelType != kChallengeLevel; });
    std::stable_sort(challenges, levels.end(),
                     [](const auto& a, const auto& b) { return a.challengeOrder < b.challengeOrder; });
}

// The stored position counts in screens: x = 1.5 on a screen 1000 pixels wide is pixel 1500 of the
// map.
Vector2 MapLocation::placeOf(const LevelPlacementRecord& level) const {
    return level.placedPosition * Tessaro::screenMetrics().size;
}

bool MapLocation::isUnlocked(const LevelPlacementRecord& level) const {
    return isExpert || isEdited ? isPlayed(level) : GameSettings::isLevelUnlocked(level.id);
}

bool MapLocation::isOpenFromStart(const LevelPlacementRecord& level) const {
    const std::vector<Gate*> gates = GateManager::getInstancePtr()->getMiniGates(name);
    return level.levelType != kChallengeLevel && (gates.empty() || gates.front()->isAfterLevel(level));
}

bool MapLocation::isReached(const LevelPlacementRecord& level) const {
    const LevelPlacementRecord* reached = getReached();
    return isExpert || (reached && level.levelOrder <= reached->levelOrder);
}

bool MapLocation::isWon(const LevelPlacementRecord& level) const {
    return isPlayed(level) && (isEdited || GameSettings::isLevelCompleted(progressId(level)));
}

const LevelPlacementRecord* MapLocation::findByOrder(int order) const {
    const auto found = std::find_if(levels.begin(), levels.end(), [&](const LevelPlacementRecord& level) {
        return level.levelOrder == order && level.levelType != kChallengeLevel;
    });
    return found != levels.end() ? &*found : nullptr;
}

// The search ends at the first order number that has no level. If 3 was played, 4 and 5 are won
// and 6 isn't, the result is 6. If 6 is won too and there is no 7, it is 4.
const LevelPlacementRecord* MapLocation::findNext(const LevelPlacementRecord& played) const {
    const LevelPlacementRecord* next = nullptr;
    for (int order = played.levelOrder + 1; const LevelPlacementRecord* level = findByOrder(order); ++order) {
        if (isPlayed(*level) && !isWon(*level))
            return level;
        if (isPlayed(*level) && !next)
            next = level;
    }
    return next;
}

const LevelPlacementRecord* MapLocation::getReached() const {
    const auto isPassed = [this](int order) {
        return std::ranges::any_of(levels, [&](const LevelPlacementRecord& level) {
            return level.levelOrder == order && isWon(level);
        });
    };
    const LevelPlacementRecord* reached = nullptr;
    // A later match replaces an earlier one, so a level that was left out doesn't hold the player
    // back. By day, with 1 and 3 won, 2 not won and 4 unlocked, level 3 is passed over because 2
    // isn't won, but 4 follows 3 and becomes the result. At night the loop stops at the first
    // level that isn't won; if there is none, the last one stays.
    for (const LevelPlacementRecord& level : levels)
        if (level.levelType != kChallengeLevel && isUnlocked(level) &&
            (isExpert || !reached || isPassed(level.levelOrder - 1))) {
            reached = &level;
            if (isExpert && !isWon(level))
                break;
        }
    return reached;
}

const LevelPlacementRecord* MapLocation::getNext() const {
    const LevelPlacementRecord* reached = getReached();
    if (reached && !isWon(*reached))
        return reached;
    // In the example of getReached(), once 4 is won and 5 is still locked, this finds level 2.
    const auto leftOut = std::find_if(levels.begin(), levels.end(), [&](const LevelPlacementRecord& level) {
        return level.levelType != kChallengeLevel && isUnlocked(level) && !isWon(level);
    });
    return leftOut != levels.end() ? &*leftOut : reached;
}

const LevelPlacementRecord* MapLocation::findByProgress(const std::string& levelID) const {
    // A level without an expert or mystery version has an empty id there, which an empty levelID
    // would match.
    const auto found = std::find_if(levels.begin(), levels.end(), [&](const LevelPlacementRecord& level) {
        return !levelID.empty() &&
               (levelID == progressId(level) || levelID == level.id || levelID == level.mysteryLevelID);
    });
    return found != levels.end() ? &*found : nullptr;
}

bool MapLocation::leadsOn() const {
    return !isEdited && isOpen(next()) &&
           std::ranges::all_of(levels, [this](const LevelPlacementRecord& level) {
               return level.levelType == kChallengeLevel || !isPlayed(level) || isWon(level);
           });
}

MapLocation::Ducks MapLocation::ducksAt(const LevelPlacementRecord& level) const {
    Ducks ducks;
    // The level itself is recognised by its address, so the caller must pass an element of levels,
    // not a copy.
    for (const LevelPlacementRecord& other : levels)
        if (isPlayed(other) && (&other == &level || (other.levelType == kChallengeLevel &&
                                                     other.levelOrder == level.levelOrder))) {
            ducks.collected += GameSettings::getLevelDucksCollected(progressId(other));
            ducks.possible += other.ducksPossible;
        }
    return ducks;
}

MapLocation::Ducks MapLocation::ducksOfAll() const {
    Ducks ducks;
    for (const LevelPlacementRecord& level : levels)
        if (isPlayed(level)) {
            ducks.collected += GameSettings::getLevelDucksCollected(progressId(level));
            ducks.possible += level.ducksPossible;
        }
    return ducks;
}

int MapLocation::countNewDucks() const {
    int count = 0;
    for (const LevelPlacementRecord& level : levels)
        if (isPlayed(level)) {
            const LevelProgress progress = GameSettings::getLevelProgress(progressId(level));
            // The limit of 0 applies to each level: 3 ducks with 1 animated add 2, while 1 duck
            // with 2 animated takes nothing away from the sum.
            count += std::max(progress.ducks - progress.ducksAnimated, 0);
        }
    return count;
}

int MapLocation::number() const { return GameSettings::getLocationNumber(name); }

bool MapLocation::exists(const std::string& location) {
    const std::string map = "/Fluvo/Locations/" + location + ".xml";
    Tessaro::FileManager* files = Tessaro::FileManager::getInstancePtr();
    // Locations that don't come with the game also need the archive that they share.
    return GameSettings::getLocationIDFromName(location) >= 0 && files->fileExists(map) &&
           (std::filesystem::exists(Host::folders().bundle + "/Content" + map) ||
            files->fileExists("/locationsshared.zip"));
}

bool MapLocation::isOpen(const std::string& location) {
    return exists(location) && GateManager::getInstancePtr()->isLocationOpen(location);
}

// The first level stands for the whole location, and its day id is used. A location without levels
// isn't new.
bool MapLocation::isNew(const std::string& location) {
    const std::vector<LevelPlacementRecord> all = GameSettings::getLevelsOfLocation(location);
    return !all.empty() && !GameSettings::getLevelProgress(all.front().id).isDisplayed;
}

}
