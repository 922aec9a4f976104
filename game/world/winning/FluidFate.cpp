#include "game/world/winning/FluidFate.h"

#include <algorithm>

namespace Fluvo {

FluidFate::Kind FluidFate::ofTurning(FluidType into) {
    constexpr Kind kKinds[kFluidTypeCount] = {Boiled, Rained, Dyed, Baked, RanOut};
    return kKinds[into];
}

// Whether the friend can use this fluid. Grumbo can also use water, since a little poison dyes it.
bool FluidFate::_isGood(FluidType fluid) const {
    constexpr FluidType kWanted[kCharacterCount] = {kWater, kPoison, kSteam};
    return fluid == kWanted[mWho] || (mWho == kGrumbo && fluid == kWater);
}

void FluidFate::add(const GroundEvent& event) {
    switch (event.type) {
    case GroundEvent::LeftSideways:
    case GroundEvent::LeftBelow:
    case GroundEvent::LeftAbove:
        mDrops[event.fluid == kSteam ? GotAway : RanOut] += _isGood(event.fluid);
        return;
    case GroundEvent::AlgaeGrew:
        ++mDrops[Drunk];
        return;
    case GroundEvent::AlgaeDied:
        mDrops[Drunk] += _isGood(event.fluid);
        return;
    case GroundEvent::Annihilated:
        mDrops[Eaten] += event.fluid == kWater;
        return;
    case GroundEvent::Poisoned:
        return turned(event.fluid, kPoison);
    case GroundEvent::Boiled:
        return turned(event.fluid, kSteam);
    default:
        return;
    }
}

// If a lost drop turns back into a fluid that the friend can use, it no longer counts as lost.
void FluidFate::turned(FluidType from, FluidType into) {
    if (_isGood(from) && !_isGood(into))
        ++mDrops[ofTurning(into)];
    else if (float& drops = mDrops[ofTurning(from)]; _isGood(into) && !_isGood(from) && drops > 0)
        --drops;
}

void FluidFate::forget(float dt) {
    constexpr float kMemory = 4;   // seconds
    for (float& drops : mDrops)
        drops -= drops * std::min(dt / kMemory, 1.0f);
}

FluidFate::Kind FluidFate::findMost(int least) const {
    const auto most = std::max_element(mDrops.begin(), mDrops.end());
    return *most < float(least) ? RanOut : Kind(most - mDrops.begin());
}

}
