#pragma once

#include <string>

namespace Fluvo {

// The challenge of a level. Tables, level files and messages use these numbers. Headers that only need the
// name of the type declare it with `enum ChallengeType : int;`.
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
ChallengeType challengeTypeFromNameKey(const std::string& key);      // kUpsideDown if unknown
std::string challengeTypeToNameKey(ChallengeType challenge);         // "ZERODUCK_NAME", the key of its title
std::string challengeTypeToAnalyticsName(ChallengeType challenge);   // "zeroduck"

// The name of its icon in /Fluvo/Textures, in which "%" must be replaced by "_ingame" or "_pause".
std::string challengeTypeToIcon(ChallengeType challenge);

}
