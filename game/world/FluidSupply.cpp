/*
 * Tells whether a level still has enough fluid of the wanted kinds. isOut() counts these kinds
 * first, and only if they are too few does it add all that could be turned into them. What an
 * object holds counts as enough, however little. In a duck rush, drops and holding objects far
 * from the rush height don't count there.
 */
#include "game/world/FluidSupply.h"

#include "game/ground/Ground.h"
#include "game/world/LevelObjects.h"

#include <algorithm>

namespace Fluvo {

namespace {

// These, and all that they lead to.
template <class Leads> std::set<FluidType> spread(std::set<FluidType> kinds, Leads leads) {
    // Ends when a round adds nothing. The copy of the set keeps the kinds of this round apart from
    // those it finds.
    for (std::size_t before = 0; before != kinds.size();) {
        before = kinds.size();
        for (const FluidType from : std::set(kinds))
            for (int to = 0; to < kFluidTypeCount; ++to)
                if (!kinds.count(FluidType(to)) && leads(from, FluidType(to)))
                    kinds.insert(FluidType(to));
    }
    return kinds;
}

}

bool FluidSupply::_isNear(float height, float reach) const {
    return !mRushHeight || std::abs(height - *mRushHeight) < reach;
}

// What the friend has had is used up.
int FluidSupply::_countFlowing(const std::set<FluidType>& kinds) const {
    constexpr float kReach = 48;
    FluidSimulation& fluid = mGround.fluid;
    int flowing = 0;
    for (const FluidType kind : kinds)
        if (fluid.count(kind) > 0)
            fluid.forEach(kind, [&](int particle) {
                flowing += !fluid.spent(particle) && _isNear(fluid.position(particle).y, kReach);
            });
    return flowing;
}

bool FluidSupply::_isHeld(FluidType kind) const {
    constexpr float kReach = 68;
    const auto& objects = mObjects.all();
    return std::any_of(objects.begin(), objects.end(), [&](const auto& object) {
        return object->holdsFluid(kind) && _isNear(object->getWorldPosition2D().y, kReach);
    });
}

bool FluidSupply::_turnsInto(FluidType from, FluidType to) const {
    const auto cells = mGround.soil.cells();
    // One cell of coal anywhere will do. Whether fluid can get to it isn't asked here.
    if (to == kSteam && from != kOoze && std::find(cells.begin(), cells.end(), kCoal) != cells.end())
        return true;
    const auto& objects = mObjects.all();
    return std::any_of(objects.begin(), objects.end(),
                       [&](const auto& object) { return object->convertsFluid(from, to); });
}

bool FluidSupply::isOut(const std::set<FluidType>& wanted, int drops) const {
    const auto isHeld = [this](FluidType kind) { return _isHeld(kind); };
    const auto isEnough = [&](const std::set<FluidType>& kinds) {
        return _countFlowing(kinds) >= drops || std::any_of(kinds.begin(), kinds.end(), isHeld);
    };
    if (isEnough(wanted))
        return false;
    std::set<FluidType> there;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (_countFlowing({FluidType(kind)}) > 0 || _isHeld(FluidType(kind)))
            there.insert(FluidType(kind));
    const auto turns = [this](FluidType from, FluidType to) { return _turnsInto(from, to); };
    const bool hasPoison = spread(there, turns).count(kPoison) > 0;
    // Here the roles are swapped: spread() hands over a kind it has as `to` and asks which `from`
    // leads there. With 4 drops of poison, 7 of water and 10 needed, water joins the poison that
    // dyes it, and 4 + 7 is enough.
    return !isEnough(spread(wanted, [&](FluidType to, FluidType from) {
        const bool isDyed = hasPoison && to == kPoison && (from == kWater || from == kMud);
        return isDyed || _turnsInto(from, to);
    }));
}

bool FluidSupply::isGone(FluidType kind) const {
    const auto& objects = mObjects.all();
    // Asks about the whole level, whatever the rush height, and doesn't pass over spent particles.
    return mGround.fluid.count(kind) == 0 &&
           std::none_of(objects.begin(), objects.end(),
                        [&](const auto& object) { return object->holdsFluid(kind); });
}

}
