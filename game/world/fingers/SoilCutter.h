#pragma once

#include "game/ground/Soil.h"

namespace Fluvo {

class LevelEffects;
class LevelSounds;

// Digs in the soil, with sounds and crumbs.
class SoilCutter {
public:
    SoilCutter(Soil& soil, LevelEffects& effects, LevelSounds& sounds)
        : mSoil(soil), mEffects(effects), mSounds(sounds) {}

    // Digs within `radius` of the stroke. Returns the materials that were cut.
    MaterialSet dig(Vector2 from, Vector2 to, MaterialSet allowed, float radius, Soil::Kept kept = {});
    float getSurface() const { return mSoil.grid().origin().y; }   // height of the soil's upper edge

private:
    Soil& mSoil;
    LevelEffects& mEffects;
    LevelSounds& mSounds;
};

}
