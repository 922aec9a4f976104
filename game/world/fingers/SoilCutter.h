#pragma once

#include "game/ground/Material.h"

#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

class LevelEffects;
class LevelSounds;
class Soil;

// Digs in the soil, with sounds and crumbs.
class SoilCutter {
public:
    SoilCutter(Soil& soil, LevelEffects& effects, LevelSounds& sounds)
        : mSoil(soil), mEffects(effects), mSounds(sounds) {}

    // Digs within `radius` of the stroke, except in the outermost `kept` columns of cells on each side.
    // Returns the materials that were cut.
    MaterialSet dig(Vector2 from, Vector2 to, MaterialSet allowed, float radius, int kept = 0);

private:
    Soil& mSoil;
    LevelEffects& mEffects;
    LevelSounds& mSounds;
};

}
