/*
 * Turns the short choice of a level into what the game needs to load, name and record it. `of`
 * begins with values from the choice, lets the level's database row replace them, and puts the
 * files of a draft on top, so the later step wins. The other methods derive event values and the
 * path of the hints from the finished description.
 */
#include "game/data/levels/LevelDescription.h"

#include "engine/files/FileManager.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/PlayerPlace.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr const char* kMysteryThings = "_Myst";   // appended to the name of the level's files

void describe(LevelDescription& level, const LevelPlacementRecord& row) {
    if (!row.location.empty())   // gifts are on no map
        level.location = row.location;
    level.order = row.levelOrder;
    level.number = GameSettings::getGlobalLevelNumber(row.id);
    level.challengeOrder = row.challengeOrder;
    level.type = row.levelType;
    level.character = row.character;
    level.challenge =
        row.levelType == kChallengeLevel ? challengeTypeFromNameKey(row.shortDescription) : kNoChallenge;
    level.ducksPossible = row.ducksPossible;
    level.name = row.levelName;
    level.words = row.description;
    level.soil = row.fileName + ".png";
    // If the row names no expert level, the id becomes empty here, and the progress isn't saved.
    if (level.isExpert()) {
        level.id = row.expertModeLevelID;
        level.words = row.levelType == kNormalLevel ? "NIGHT_RULE" : level.words;
    }
    // A mystery level keeps the ground of the normal level. Without a file of its own, `things`
    // stays empty, which means the .xml beside the picture.
    if (!level.isMystery())
        return;
    const std::string things = row.fileName + kMysteryThings + ".xml";
    level.id = row.mysteryLevelID;
    if (Tessaro::FileManager::getInstancePtr()->fileExists(things))
        level.things = things;
}

}

LevelDescription LevelDescription::of(const LevelChoice& choice) {
    LevelDescription level;
    level.choice = choice;
    level.id = choice.id;
    level.location = GameSettings::playerPlace().location;
    if (!choice.draft)   // the id of a draft isn't a text key
        level.name = choice.id;
    if (const auto row = GameSettings::findLevel(choice.id)) {
        describe(level, *row);
    } else if (choice.draft) {
        level.type = choice.draft->type;
        level.character = choice.draft->character;
    }
    // This has to follow describe(), which would otherwise replace the draft's picture with that
    // of the row.
    if (choice.draft) {
        level.soil = choice.draft->soil;
        level.things = choice.draft->things;
    }
    return level;
}

int LevelDescription::locationNumber() const { return GameSettings::getLocationNumber(location); }

int LevelDescription::mastery() const {
    return challengeOrder >= 0 ? challengeOrder : type == kChallengeLevel || isMystery();
}

std::string LevelDescription::kind() const {
    // The order matters: the mystery version of a duck rush counts as "duckrush".
    return type == kDuckRush         ? "duckrush"
           : type == kChallengeLevel ? challengeTypeToAnalyticsName(challenge)
           : isMystery()             ? "mysterty_duck"   // misspelt, but events have always used it
                                     : characterToString(character);
}

// Challenges, mystery levels and night levels have their own files with hints.
std::string LevelDescription::hints() const {
    // The things of a test play are in a temporary file.
    const std::string& file = things.empty() || isMystery() || isTestPlay() ? soil : things;
    std::string base = file.substr(0, file.rfind('.'));
    if (type == kChallengeLevel) {
        base = file.substr(0, file.rfind('/') + 1) + id;
        // Cuts the last part off the id, so "s_a_C_b" becomes "s_a_C". Without an underscore,
        // rfind() returns npos, for which erase() would throw; min() turns it into the length, and
        // nothing is cut.
        if (isExpert())
            base.erase(std::min(base.rfind('_'), base.size()));
    } else if (isMystery()) {
        // `file` is the ground here, since the name of the things may already end in this suffix.
        base += kMysteryThings;
    } else if (isExpert()) {
        base += "_Night";
    }
    return base + "_hints.xml";
}

}
