#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo::GameSettings {

// The level that is chosen or played, and where on the road the player stands. Whoever launches a level fills
// it; everyone may read it.
struct CurrentLevel {
    std::string id;        // progress is kept under this one
    std::string focusId;   // on which the map stands
    std::string name;
    std::string location = "location1";
    int order = 0;
    int challengeOrder = -1;
    LevelType type = kNormalLevel;
    Character character = kGubbo;
    ChallengeType challenge = kNoChallenge;
    bool isMystery = false;          // the version with the mystery duck
    bool isExpert = false;           // the version of the expert mode
    bool introPending = false;       // the gameplay screen has not shown its introduction yet
    bool isFirstPlay = false;        // the first level of a new player: it costs nothing
    int rewardPack = -1;             // that offered or brought this level
    int bonusChallenge = -1;         // that waits to be accepted; they have a table of their own
    bool isBonusChallenge = false;   // it was, and the level is played for it
};

CurrentLevel& currentLevel();

int getLevelMastery();   // for events: the challenge order, else 1 for a challenge or mystery level, else 0

}
