#pragma once

#include <array>
#include <string>

namespace Fluvo {

// A copy of the player's finds, achievements and unlocked things that his devices share. It only ever grows:
// two devices that read each other's texts end with all that either has.
namespace CloudProgress {

// In the order in which the store is read and written.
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

bool collectLocalProgress();                    // true: the copy has grown
bool mergeRemoteProgress(const Texts& texts);   // the same; the player's own rows grow with it
std::string serialize(Key key);                 // "duck01:Uv;duck02:UV;"
void clearProgressCaches();

}

}
