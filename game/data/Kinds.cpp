/*
 * Translates between the names in data and the enum values, through one table for each kind.
 * kindOf searches a table by name and nameOf by value, both from the front, so the order of
 * entries matters where a value repeats or is missing.
 */
#include "game/data/Kinds.h"

#include "engine/core/StringHelper.h"

namespace Fluvo {

namespace {

using Tessaro::StringHelper::toLowerCase;

template <class Kind> struct Named {
    const char* name;
    Kind kind;
};

// Several names may share a value: "lava" and "ooze" both give kOoze. Names must be in lower case
// here, since the text is lowered before it is compared.
const Named<FluidType> kFluids[] = {
    {"steam", kSteam}, {"water", kWater}, {"contaminatedwater", kPoison},
    {"lava", kOoze},   {"ooze", kOoze},   {"mud", kMud},
    {"wetmud", kMud},  {"drymud", kMud},
};
const Named<Character> kCharacterNames[] = {{"gubbo", kGubbo}, {"grumbo", kGrumbo}, {"ferra", kFerra}};
const Named<LevelType> kLevelTypes[] = {
    {"normal", kNormalLevel}, {"challenge", kChallengeLevel}, {"duckrush", kDuckRush}};
const Named<PowerupType> kPowerups[] = {{"magnetic", kMagnet}, {"drop", kDrop}, {"adapter", kAdapter}};

template <class Kind, std::size_t N>
Kind kindOf(const Named<Kind> (&names)[N], const std::string& name, Kind unknown) {
    for (const Named<Kind>& known : names)
        if (name == known.name)
            return known.kind;
    return unknown;
}

template <class Kind, std::size_t N> std::string nameOf(const Named<Kind> (&names)[N], Kind kind) {
    for (const Named<Kind>& known : names)
        if (kind == known.kind)
            return known.name;
    // A value without an entry gets the first name: kCharacterCount gives "gubbo".
    return names[0].name;
}

}

FluidType stringToFluidType(const std::string& name) { return kindOf(kFluids, toLowerCase(name), kWater); }

Character stringToCharacter(const std::string& name) {
    return kindOf(kCharacterNames, toLowerCase(name), kGubbo);
}
std::string characterToString(Character character) { return nameOf(kCharacterNames, character); }

// Upper and lower case count here: "DuckRush" gives kNormalLevel.
LevelType stringToLevelType(const std::string& name) { return kindOf(kLevelTypes, name, kNormalLevel); }
std::string levelTypeToString(LevelType type) { return nameOf(kLevelTypes, type); }

PowerupType stringToPowerupType(const std::string& name) {
    return kindOf(kPowerups, toLowerCase(name), kNoPowerup);
}

}
