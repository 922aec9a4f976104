#pragma once

#include <array>
#include <string>

namespace Fluvo {

// The player's lost things, achievements and unlocks, as texts that their devices exchange. Merging a text
// never lowers a value, so two devices that have merged each other's texts have the same progress.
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
Texts getRemoteProgress();                      // what the devices have shared
bool mergeRemoteProgress(const Texts& texts);   // true: something was added; also updates the player's rows
std::string serialize(Key key);                 // "duck01:Uv;duck02:UV;"
void clearProgressCaches();

}

}
