#pragma once

#include <string>

namespace Fluvo {

// What kind of dare a level is. Tables, level files and messages use these numbers. Headers that only pass
// one on declare it with `enum ChallengeType : int;`.
enum ChallengeType : int {
    kNoChallenge = 0,
    kUpsideDown = 1,
    kDrillFinger = 4,
    kVacuumFinger = 5,
    kGoalSwap = 6,
    kFerraChallenge = 7,
    kDuckSwap = 9,
    kZeroDuck = 10,
    kOneLine = 11
};
ChallengeType challengeTypeFromNameKey(const std::string& key);      // kUpsideDown for an unknown one
std::string challengeTypeToNameKey(ChallengeType challenge);         // "ZERODUCK_NAME", the key of its title
std::string challengeTypeToAnalyticsName(ChallengeType challenge);   // "zeroduck"

// Its sign in /Fluvo/Textures; "%" stands for "_ingame" or "_pause".
std::string challengeTypeToIcon(ChallengeType challenge);

}
