/*
 * Turns steam that touches the object into drops of mFluid that fall from its tips. handleParticle
 * counts steam into mPending, and update, through _drip, pays the drops out at mPerSecond into the
 * level's fluid. A drop that finds no room sets mIsFull, and once enough drops wait, steam bounces
 * off as other fluids do. The properties must be loaded first, since they set the kind, the rates
 * and the tips.
 */
#include "game/objects/IcyHot.h"

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/PropertyReading.h"
#include "game/objects/Prospects.h"
#include "game/objects/Temperature.h"

#include <cmath>

namespace Fluvo {

namespace {

constexpr float kSecondsBetweenShines = 10;
constexpr float kGlowPeriod = 10;
constexpr int kSoundCracks = 184;
constexpr int kMostWaiting = 20;   // drops that wait for room below it, before it takes no more steam

}

IcyHot::IcyHot(ObjectType type, Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(type, position, scale, angle),
      mGlowTime(Tessaro::Chance::show().between(0, kGlowPeriod)) {
    mIsOn = false;
    mLetsWindThrough = true;
}

void IcyHot::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    if (p.keyExists("TemperatureType"))
        mIsHot = Tessaro::StringHelper::toLowerCase(p.getString("TemperatureType")) == "hot";
    if (p.keyExists("ObjectType"))
        mIsIcicle = Tessaro::StringHelper::toLowerCase(p.getString("ObjectType")) == "icicle";
    mSpeed = p.getFloat("ParticleSpeed", mSpeed);
    mPerSecond = p.getInt("ParticlesPerSecond", mPerSecond);
    mSteamForADrop = p.getInt("SteamForADrop", mSteamForADrop);
    mOffsetVariation = p.getFloat("OffsetVariation", mOffsetVariation);
    if (p.keyExists("FluidType"))
        mFluid = stringToFluidType(p.getString("FluidType"));
    // A gap in the numbers ends the list. Both containers must grow together, because _drip looks
    // up mTips with the index picked from mTipShares.
    for (int i = 0; p.keyExists(numbered("SpawnOffset", i)); ++i) {
        mTips.push_back(p.getVector2(numbered("SpawnOffset", i)));
        mTipShares.add(p.getFloat(numbered("SpawnOffsetProbability", i), 1));
    }
    mGlows = p.getInt("ShowGlow", mGlows);
}

void IcyHot::definitionLoaded() {
    if (isIcicle())
        mSprites.play(1, "ICICLE_IDLE");
}

// Returns true for steam it takes in, false for a particle that bounces off. With mSteamForADrop
// at 3, two particles raise mSteam to 2, and the third resets it and adds a pending drop.
bool IcyHot::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (fluid.kindOf(particle) != kSteam || (mIsFull && mPending >= kMostWaiting)) {
        applyContact(fluid, particle, shape);
        return false;
    }
    if (++mSteam >= mSteamForADrop) {
        mSteam = 0;
        ++mPending;
    }
    if (mLevel)
        mLevel->fluidTurned(kSteam, mFluid, fluid.position(particle));
    return true;
}

void IcyHot::addProspects(Prospects& prospects) const {
    addConversion(prospects, kSteam, mFluid);
    if (mPending > 0)
        prospects.supplies.push_back({.kind = mFluid, .drops = mPending, .exit = getWorldPosition2D()});
}

void IcyHot::blasted(bool isHit) {
    if (!isHit)
        return;
    if (isIcicle())
        playSound(kSoundCracks);
    requestRemoval();
}

void IcyHot::update(float dt) {
    InteractiveObject::update(dt);
    mSinceShine += dt;
    if (mSinceShine >= kSecondsBetweenShines) {
        mSinceShine = 0;
        if (isIcicle())
            mSprites.play(1, "ICICLE_SHINE");
    }
    if (mGlows)
        _glow(dt);
    _drip(dt);
}

void IcyHot::_glow(float dt) {
    // The wave starts at -1, so level goes from 128 at time 0 to 192 after 5 seconds and back.
    mGlowTime = std::fmod(mGlowTime + dt, kGlowPeriod);
    const float wave = -Tessaro::cosine(mGlowTime / kGlowPeriod * 2 * Tessaro::kPi);
    const auto level = std::uint8_t(160 + 32 * wave);
    if (Sprite* glow = mSprites[0])
        glow->setColor({level, level, level, level});
}

void IcyHot::_drip(float dt) {
    const float due = float(mPerSecond) * dt + mCarry;
    // At 30 drops a second and a dt of 1/60, due is 0.5 and is carried; the next step makes it 1,
    // which is one drop. Whole drops that fall due while none is pending lapse, so no burst
    // follows a dry spell.
    mCarry = due - std::floor(due);
    Vector2 tip;
    for (int drops = int(due); drops > 0 && mPending > 0 && mLevel; --drops) {
        if (const int chosen = mTipShares.pick(); chosen >= 0)
            tip = mTips[std::size_t(chosen)];
        // The spread is added in world space, so it stays horizontal however the object is turned.
        const float aside =
            mOffsetVariation == 0 ? 0 : Tessaro::Chance::level().between(-mOffsetVariation, mOffsetVariation);
        const Vector2 from = localToWorld(tip) + Vector2(aside, 0);
        const float temperature = degreesOf(mIsHot ? Temperature::Hot : Temperature::Cold);
        FluidSimulation& fluid = mLevel->fluid();
        // If either test fails, mPending keeps the drop for a later try.
        mIsFull =
            fluid.isCrowded(mFluid, from) ||
            fluid.addConverted(mFluid, from, from + Vector2(0, mSpeed * dt), temperature) == kNoParticle;
        if (mIsFull)
            return;
        --mPending;
        if (isIcicle())
            mLevel->icicleDripped();
    }
}

}
