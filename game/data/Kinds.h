#pragma once

#include <string>

namespace Fluvo {

// Level files, tables and saved rows contain the names of these values; messages, array indices and some
// other files use the numbers. The comments show names, and in brackets the value for an unknown name.

enum FluidType : int { kSteam, kWater, kPoison, kOoze, kMud, kFluidTypeCount };
FluidType stringToFluidType(const std::string& name);   // "Water", "lava", "WetMud" (kWater)

enum Character : int { kGubbo, kGrumbo, kFerra, kCharacterCount };
Character stringToCharacter(const std::string& name);   // (kGubbo)
std::string characterToString(Character character);     // "gubbo"

enum LevelType : int { kNormalLevel, kChallengeLevel, kDuckRush };
LevelType stringToLevelType(const std::string& name);   // "normal", "challenge", "duckrush" (kNormalLevel)
std::string levelTypeToString(LevelType type);

enum PowerupType : int { kNoPowerup = -1, kMagnet, kDrop, kAdapter, kPowerupTypeCount };
PowerupType stringToPowerupType(const std::string& name);   // "magnetic", "drop", "adapter" (kNoPowerup)

}
