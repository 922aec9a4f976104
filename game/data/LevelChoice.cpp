/*
 * Carries a chosen level through a property list. Writer and reader share the keys below, and the
 * enums travel as plain numbers, so reordering their values changes what a list means.
 */
#include "game/data/LevelChoice.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr const char* kId = "ChosenLevel";
constexpr const char* kVersion = "ChosenVersion";
constexpr const char* kChallenge = "ChosenChallenge";
constexpr const char* kOrigin = "ChosenFrom";

}

LevelChoice LevelChoice::from(const Tessaro::PropertyList& p) {
    // Clamped before the cast, so that a number out of range, such as -1, becomes the nearest
    // allowed one.
    const int version = std::clamp(p.getInt(kVersion), 0, static_cast<int>(LevelVersion::Gift));
    const int origin = std::clamp(p.getInt(kOrigin), 0, static_cast<int>(LevelOrigin::Link));
    return {p.getString(kId), static_cast<LevelVersion>(version), p.getString(kChallenge),
            static_cast<LevelOrigin>(origin)};
}

void LevelChoice::writeTo(Tessaro::PropertyList& p) const {
    p.setValueForKey(kId, id);
    p.setValueForKey(kVersion, static_cast<int>(version));
    p.setValueForKey(kChallenge, challenge);
    p.setValueForKey(kOrigin, static_cast<int>(origin));
}

}
