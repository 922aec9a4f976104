#pragma once

#include "game/data/Kinds.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

enum ChallengeType : int;

// What a finger does in some challenges, in place of digging. The numbers stand in level files.
enum class FingerTool { None = -1, Pull = 0, Tap = 1, Pour = 2, Push = 3, Drill = 4 };

// What is different in this level, and what its challenge asks of the player.
struct LevelRules {
    bool isBonus = false;   // without a friend; fingers are larger, and nothing comes back from outside
    std::optional<float> secondsLeft;   // of expert levels, and of challenges that say so
    struct Scrolling {                  // of a duck rush, in units and seconds
        float speed = -5;
        float acceleration = 0;
        float limit = -5;
        float haste = 1;   // times as fast, while the player is ahead
    };
    Scrolling scrolling;

    // Challenges alone have the rest.
    bool isUpsideDown = false;
    bool turnsOver = false;                  // it is or will be, once the player has seen it upright
    std::optional<Character> duckCategory;   // whose ducks the plain ones are
    FingerTool tool = FingerTool::None;
    std::vector<PowerupType> powerups;   // that are at work from the start
    bool hasNewDuckPlacement = false;    // ducks of its own
    bool isSpongeRock = false;
    bool isMelody = false;   // ducks are notes, won one after another
    std::optional<Character> guest;
    std::optional<ChallengeType> challenge;
    std::vector<FluidType> fluidsToLose;   // won when nothing of them is left

    // Each breaks the attempt.
    struct Explosions {
        int count;
        bool ignoresMixing;
    };
    std::vector<int> duckCounts;   // exactly so many ducks
    std::vector<Explosions> explosions;
    std::vector<int> touches;
    std::vector<std::string> untouchedSwitches, untouchedSpouts, unpoppedBalloons, notPoppedByFinger;
    bool keepsOozeOffAlgae = false;
    float winWait = -1;   // seconds between the last goal and the verdict; -1: none
};

}
