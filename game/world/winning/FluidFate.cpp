#include "game/world/winning/FluidFate.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Whether somebody who wants one fluid can use the other. A little poison dyes all water.
bool isGood(FluidType fluid, FluidType wanted) {
    return fluid == wanted || (wanted == kPoison && fluid == kWater);
}

}

FluidFate::Kind FluidFate::ofTurning(FluidType into) {
    constexpr Kind kKinds[kFluidTypeCount] = {Boiled, Rained, Dyed, Baked, RanOut};
    return kKinds[into];
}

// Water could have become anything. If it was steam before, it could have boiled again, so what happened last
// counts.
void FluidFate::_lose(FluidType fluid, Kind kind) {
    for (int wanted = 0; wanted < kFluidTypeCount; ++wanted)
        mDrops[std::size_t(wanted)][kind] += fluid == wanted || fluid == kWater;
    if (float& rained = mDrops[kSteam][Rained]; fluid == kWater && rained > 0)
        --rained;
}

void FluidFate::add(const GroundEvent& event) {
    switch (event.type) {
    case GroundEvent::LeftSideways:
    case GroundEvent::LeftBelow:
    case GroundEvent::LeftAbove:
        ++mLeaks[event.fluid].recent;
        return left(event.fluid);
    case GroundEvent::AlgaeGrew:
        return _lose(event.fluid, Drunk);
    case GroundEvent::Annihilated:
        return _lose(event.fluid, Eaten);
    case GroundEvent::Poisoned:
        return turned(event.fluid, kPoison);
    case GroundEvent::Boiled:
        return turned(event.fluid, kSteam);
    default:
        return;
    }
}

void FluidFate::left(FluidType fluid) { _lose(fluid, fluid == kSteam ? GotAway : RanAway); }

// If a lost drop turns back into a fluid that somebody can use, it no longer counts as lost.
void FluidFate::turned(FluidType from, FluidType into) {
    for (int i = 0; i < kFluidTypeCount; ++i) {
        const auto wanted = FluidType(i);
        Drops& drops = mDrops[wanted];
        if (isGood(from, wanted) && !isGood(into, wanted))
            ++drops[ofTurning(into)];
        else if (float& lost = drops[ofTurning(from)];
                 isGood(into, wanted) && !isGood(from, wanted) && lost > 0)
            --lost;
    }
}

void FluidFate::update(float dt) {
    constexpr float kMemory = 2;   // seconds
    constexpr float kFew = 3;      // drops that don't matter
    for (Leak& leak : mLeaks) {
        leak.recent -= leak.recent * std::min(dt / kMemory, 1.0f);
        leak.duration = leak.recent > kFew ? leak.duration + dt : 0;
    }
}

void FluidFate::forget(float dt) {
    constexpr float kMemory = 4;   // seconds
    for (Drops& drops : mDrops)
        for (float& lost : drops)
            lost -= lost * std::min(dt / kMemory, 1.0f);
}

FluidFate::Kind FluidFate::findMost(FluidType wanted, int least) const {
    const Drops& drops = mDrops[wanted];
    const auto most = std::max_element(drops.begin(), drops.end());
    return *most < float(least) ? RanOut : Kind(most - drops.begin());
}

}
