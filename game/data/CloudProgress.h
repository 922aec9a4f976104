#pragma once

#include <array>
#include <string>

namespace Fluvo {

// The player's finds, achievements and unlocked things, in the form that their devices share. Values never
// decrease, so two devices that have read each other's texts know everything that either of them knows.
namespace CloudProgress {

// The order in which the texts are read from the cloud and written to it.
enum Key {
    kLevelInfo,
    kLevelPackInfo,
    kCollectibleInfo,
    kAchievementInfo,
    kChallengeInfo,
    kEvilObjectInfo,
    kKeyCount
};
extern const std::array<const char*, kKeyCount> kNames;

using Texts = std::array<std::string, kKeyCount>;

bool collectLocalProgress();                    // true: something was added
bool mergeRemoteProgress(const Texts& texts);   // the same; also updates the player's rows
std::string serialize(Key key);                 // "duck01:Uv;duck02:UV;"
void clearProgressCaches();

}

}
