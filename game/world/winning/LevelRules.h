#pragma once

#include "game/data/Kinds.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

enum ChallengeType : int;

// What fingers do in some challenges instead of digging. The numbers are used in level files.
enum class FingerTool { None = -1, Pull = 0, Tap = 1, Pour = 2, Push = 3, Drill = 4 };

// What is different in this level, and what its challenge demands.
struct LevelRules {
    bool isBonus = false;               // no friend, wider fingers; what leaves the level is removed
    std::optional<float> secondsLeft;   // in expert levels, and in challenges with a time limit
    struct Scrolling {                  // of a duck rush, in units and seconds
        float speed = -5;
        float acceleration = 0;
        float limit = -5;
        float haste = 1;   // factor of the speed while the player is ahead
    };
    Scrolling scrolling;

    // Only challenges use the following members.
    bool isUpsideDown = false;
    bool turnsOver = false;   // it is upside-down, or will be after the player has seen it upright
    std::optional<Character> duckCategory;   // the friend whose ducks replace the normal ones
    FingerTool tool = FingerTool::None;
    std::vector<PowerupType> powerups;   // active from the start
    bool hasNewDuckPlacement = false;    // the challenge has its own ducks
    bool isSpongeRock = false;
    bool isMelody = false;   // ducks are notes, which must be filled in order
    std::optional<Character> guest;
    std::optional<ChallengeType> challenge;
    std::vector<FluidType> fluidsToLose;   // the challenge is won when none of these is left

    // Breaking one of these rules ends the attempt.
    struct Explosions {
        int count;
        bool ignoresMixing;
    };
    std::vector<int> duckCounts;   // exactly this many ducks must be filled
    std::vector<Explosions> explosions;
    std::vector<int> touches;
    std::vector<std::string> untouchedSwitches, untouchedSpouts, unpoppedBalloons, notPoppedByFinger;
    bool keepsOozeOffAlgae = false;
    float winWait = -1;   // seconds between the win and the last check of these rules; -1: none
};

}
