#include "game/world/FluidSupply.h"

#include "game/ground/Ground.h"
#include "game/world/LevelObjects.h"

#include <algorithm>

namespace Fluvo {

bool FluidSupply::_isNear(float height, float reach) const {
    return !mRushHeight || std::abs(height - *mRushHeight) < reach;
}

// What the friend has had is used up.
bool FluidSupply::_flows(FluidType kind) const {
    constexpr float kReach = 48;
    FluidSimulation& fluid = mGround.fluid;
    bool flows = false;
    if (fluid.count(kind) > 0)
        fluid.forEach(kind, [&](int particle) {
            flows = flows || (!fluid.fromCharacter(particle) && _isNear(fluid.position(particle).y, kReach));
        });
    return flows;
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
    if (to == kSteam && from != kOoze && std::find(cells.begin(), cells.end(), kCoal) != cells.end())
        return true;
    const auto& objects = mObjects.all();
    return std::any_of(objects.begin(), objects.end(),
                       [&](const auto& object) { return object->convertsFluid(from, to); });
}

bool FluidSupply::isOut(const std::set<FluidType>& wanted) const {
    const auto isThere = [this](FluidType kind) { return _flows(kind) || _isHeld(kind); };
    if (std::any_of(wanted.begin(), wanted.end(), isThere))
        return false;
    std::set<FluidType> found;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (isThere(FluidType(kind)))
            found.insert(FluidType(kind));
    for (std::size_t before = 0; before != found.size();) {
        before = found.size();
        for (const FluidType from : std::set(found))
            for (int to = 0; to < kFluidTypeCount; ++to)
                if (!found.count(FluidType(to)) && _turnsInto(from, FluidType(to)))
                    found.insert(FluidType(to));
    }
    return std::none_of(wanted.begin(), wanted.end(), [&](FluidType kind) { return found.count(kind) > 0; });
}

bool FluidSupply::isGone(FluidType kind) const {
    const auto& objects = mObjects.all();
    return mGround.fluid.count(kind) == 0 &&
           std::none_of(objects.begin(), objects.end(), [&](const auto& object) {
               return object->getType() == ObjectType::Balloon && object->holdsFluid(kind);
           });
}

}
