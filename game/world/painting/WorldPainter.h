#pragma once

#include "game/world/painting/FluidBubblePainter.h"
#include "game/world/painting/FluidPainter.h"
#include "game/world/painting/ShowerPainter.h"
#include "game/world/painting/SoilPainter.h"
#include "game/world/painting/SteamPuffPainter.h"
#include "game/world/painting/Trinkets.h"
#include "game/world/painting/WaterTemperaturePainter.h"

namespace Fluvo {

class SoilGrowthPainter;
struct LevelParts;

// Draws a level. The soil is drawn first and fills the depth buffer, so it hides what is drawn later but lies
// behind it. What is drawn after the soil's outlines is in front of the soil, except balloons.
class WorldPainter {
public:
    enum Layers { kSoil = 1, kFluids = 2, kObjects = 4, kBackground = 8, kFriendsRoom = 16, kAllLayers = 31 };

    WorldPainter(const LevelParts& level, const SoilGrowthPainter& growth);

    void update(float dt);   // call it once per frame, after Soil::refresh()
    void draw(Tessaro::SpriteBatch& batch, int layers);

private:
    void _drawAll(Tessaro::SpriteBatch& batch, int layers);
    void _drawBehind(Tessaro::SpriteBatch& batch, int layers);
    void _drawGates(Tessaro::SpriteBatch& batch);
    void _drawFluids(Tessaro::SpriteBatch& batch);
    void _keepRoomClear(Tessaro::SpriteBatch& batch);
    void _keepSkyClear(Tessaro::SpriteBatch& batch);
    void _drawBalloons(Tessaro::SpriteBatch& batch);
    void _drawPipesBelowRoom(Tessaro::SpriteBatch& batch);
    void _drawInFront(Tessaro::SpriteBatch& batch, int layers);

    const LevelParts& mLevel;
    const SoilGrowthPainter& mGrowth;
    SoilPainter mSoil;
    Trinkets mTrinkets;
    FluidPainter mFluids;
    FluidBubblePainter mBubbles;
    SteamPuffPainter mPuffs;
    WaterTemperaturePainter mTemperature;
    ShowerPainter mShower;
};

}
