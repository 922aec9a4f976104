#include "game/world/winning/FluidFate.h"

#include <algorithm>

namespace Fluvo {

FluidFate::Kind FluidFate::ofTurning(FluidType into) {
    constexpr Kind kKinds[kFluidTypeCount] = {Boiled, Rained, Dyed, Baked, RanOut};
    return kKinds[into];
}

// If water was steam before, it could have boiled again. So what happened last counts.
void FluidFate::_lose(FluidType fluid, Kind kind) {
    ++mDrops[fluid][kind];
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

void FluidFate::turned(FluidType from, FluidType into) {
    mRain.recent += from == kSteam && into == kWater;
    ++mDrops[from][ofTurning(into)];
    if (float& lost = mDrops[into][ofTurning(from)]; lost > 0)   // it has turned back
        --lost;
}

void FluidFate::Flow::update(float dt) {
    constexpr float kMemory = 2, kMost = 5;   // seconds
    constexpr float kFew = 3;                 // drops that don't matter
    constexpr float kForgets = 0.25f;
    recent -= recent * std::min(dt / kMemory, 1.0f);
    // A slow flow comes in bursts, so it isn't over at once when there are few drops.
    duration = std::clamp(duration + (recent > kFew ? dt : -kForgets * dt), 0.0f, kMost);
}

void FluidFate::update(float dt) {
    for (Flow& leak : mLeaks)
        leak.update(dt);
    mRain.update(dt);
}

void FluidFate::forget(float dt) {
    constexpr float kMemory = 4;   // seconds
    for (Drops& drops : mDrops)
        for (float& lost : drops)
            lost -= lost * std::min(dt / kMemory, 1.0f);
}

FluidFate::Kind FluidFate::findMost(FluidType wanted, int least, bool countsWater) const {
    Drops drops = mDrops[wanted];
    for (std::size_t kind = 0; countsWater && kind < drops.size(); ++kind)
        drops[kind] += kind == ofTurning(wanted) ? 0 : mDrops[kWater][kind];
    const auto most = std::ranges::max_element(drops);
    return *most < float(least) ? RanOut : Kind(most - drops.begin());
}

}
