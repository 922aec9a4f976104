#pragma once

#include "game/data/Kinds.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Shares.h"

namespace Fluvo {

// An icicle or a glowing stone. It takes in steam, which drips down as another fluid.
class IcyHot : public InteractiveObject {
public:
    IcyHot(ObjectType type, Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void blasted(bool isHit) override;

    void addProspects(Prospects& prospects) const override;

    bool isIcicle() const { return !mIsHot && mIsIcicle; }

protected:
    void definitionLoaded() override;

private:
    void _glow(float dt);
    void _drip(float dt);

    FluidType mFluid = kWater;
    int mPending = 0;   // drops that still have to fall
    int mPerSecond = 1;
    int mSteamForADrop = 1;
    int mSteam = 0;         // particles taken in for the next drop
    float mCarry = 0;       // fraction of a drop that is left over from the last step
    bool mIsFull = false;   // no room below it for the next drop
    float mSpeed = 1;       // downwards, units a second
    float mOffsetVariation = 0;
    std::vector<Vector2> mTips;   // the points from which it drips
    Shares mTipShares;
    bool mIsHot = false;
    bool mIsIcicle = false;
    bool mGlows = true;
    float mGlowTime = 0;
    float mSinceShine = 0;
};

}
