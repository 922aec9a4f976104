/*
 * Judges from the particles in the ground and the objects of the level whether enough fluid is
 * left for a goal. isOut() compares amounts and follows possible conversions without asking for a
 * path, while isCutOff() fills an OldReach with goals, ways and poison, searches it and counts the
 * drops that can still arrive. In both, a single holder can stand for any number of drops. Results
 * aren't kept between calls; the only state besides the two references is the rush height with its
 * lower limit, which _isNear() applies to flowing and held fluid.
 */
#include "bench/world/OldSupply.h"

#include "bench/world/OldReach.h"
#include "game/ground/Ground.h"
#include "game/world/LevelObjects.h"

#include <algorithm>
#include <limits>

namespace Fluvo::Bench {

namespace {

// These, and all that they lead to.
template <class Leads> std::set<FluidType> spread(std::set<FluidType> kinds, Leads leads) {
    // Repeats until a pass adds nothing, so chains are followed to their end. Each pass runs over
    // a copy, because `kinds` grows meanwhile. An empty set comes back at once.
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

// Without a rush height everything is near. With height 100, lowest 60 and reach 48, what lies
// above 60 and below 148 counts; both limits are excluded.
bool OldSupply::_isNear(float height, float reach) const {
    return !mRushHeight || (height > mRushLowest && std::abs(height - *mRushHeight) < reach);
}

// What the friend has had is used up.
int OldSupply::_countFlowing(const std::set<FluidType>& kinds) const {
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

// Holders count at less than 68 units from the rush height, particles at less than 48: at a
// distance of 50 a holder still counts, a particle doesn't.
bool OldSupply::_isHeld(FluidType kind) const {
    constexpr float kReach = 68;
    const auto& objects = mObjects.all();
    return std::any_of(objects.begin(), objects.end(), [&](const auto& object) {
        return object->holdsFluid(kind) && _isNear(object->getWorldPosition2D().y, kReach);
    });
}

// One cell of coal anywhere is enough for steam from each kind but ooze. Neither coal nor objects
// are checked against the rush height, nor whether the fluid can get to them.
bool OldSupply::_turnsInto(FluidType from, FluidType to) const {
    const auto cells = mGround.soil.cells();
    if (to == kSteam && from != kOoze && std::find(cells.begin(), cells.end(), kCoal) != cells.end())
        return true;
    const auto& objects = mObjects.all();
    return std::any_of(objects.begin(), objects.end(),
                       [&](const auto& object) { return object->convertsFluid(from, to); });
}

// What is there, and what it can become.
std::set<FluidType> OldSupply::_findAll() const {
    std::set<FluidType> there;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (_countFlowing({FluidType(kind)}) > 0 || _isHeld(FluidType(kind)))
            there.insert(FluidType(kind));
    return spread(there, [this](FluidType from, FluidType to) { return _turnsInto(from, to); });
}

// First asks for the wanted kinds alone, then for all that can become one of them. With `drops` at
// 0 there is always enough.
bool OldSupply::isOut(const std::set<FluidType>& wanted, int drops) const {
    const auto isHeld = [this](FluidType kind) { return _isHeld(kind); };
    const auto isEnough = [&](const std::set<FluidType>& kinds) {
        return _countFlowing(kinds) >= drops || std::any_of(kinds.begin(), kinds.end(), isHeld);
    };
    if (isEnough(wanted))
        return false;
    const bool hasPoison = _findAll().count(kPoison) > 0;
    // Here spread() runs backwards: it passes a kind already in the set first, which is the
    // product, and a candidate second, which is its source. If steam is wanted and there is coal,
    // water joins the set, and its drops count together with those of steam.
    return !isEnough(spread(wanted, [&](FluidType to, FluidType from) {
        // Dyeing isn't a conversion that _turnsInto() knows. It needs some poison that is there or
        // can be made, and then water and mud count as poison to come.
        const bool isDyed = hasPoison && to == kPoison && (from == kWater || from == kMud);
        return isDyed || _turnsInto(from, to);
    }));
}

// Looks at this very kind in the whole level: neither the rush height nor conversions from other
// kinds play a part.
bool OldSupply::isGone(FluidType kind) const {
    const auto& objects = mObjects.all();
    return mGround.fluid.count(kind) == 0 &&
           std::none_of(objects.begin(), objects.end(),
                        [&](const auto& object) { return object->holdsFluid(kind); });
}

// The copy refers to the same ground and objects, so dropping its rush height leaves this one as
// it is. The answer is also true while enough is near, so it tells something only after isOut()
// has been true.
bool OldSupply::isLeftBehind(const std::set<FluidType>& wanted, int drops) const {
    OldSupply everywhere = *this;
    everywhere.mRushHeight.reset();
    return mRushHeight && !everywhere.isOut(wanted, drops);
}

// At its front it rests, and what is ahead no finger can dig.
bool OldSupply::isStuck(FluidType kind) const {
    constexpr float kSlow = 12, kFront = 3;   // units a second, units
    constexpr int kAhead = 3;                 // cells
    const FluidSimulation& fluid = mGround.fluid;
    // Multiplied by `way`, heights grow in the direction of flow, so the largest value is the
    // front for rising steam and for falling fluid alike.
    const float way = kind == kSteam ? 1.0f : -1.0f;
    float foremost = std::numeric_limits<float>::lowest();
    fluid.forEach(kind, [&](int drop) { foremost = std::max(foremost, way * fluid.position(drop).y); });
    const float cell = mGround.soil.grid().absoluteCellSize().y;
    int stuck = 0, all = 0;
    fluid.forEach(kind, [&](int drop) {
        const Vector2 place = fluid.position(drop);
        if (way * place.y < foremost - kFront)
            return;
        // Looks past empty cells to the first material within three cells, because a drop may rest
        // a little way off the obstacle.
        Material ahead = kEmpty;
        for (int i = 1; i <= kAhead && ahead == kEmpty; ++i)
            ahead = mGround.soil.materialAt(place + Vector2(0, way * cell * float(i)));
        ++all;
        stuck += fluid.velocity(drop).lengthSquared() < kSlow * kSlow && ahead != kDirt;
    });
    // More than half of the front must be stuck: 3 of 5 will do, 2 of 4 won't. Without any drops
    // this is 0 > 0, so false.
    return 2 * stuck > all;
}

// Blasts break rock, and some things carry fluid where it wouldn't run by itself.
bool OldSupply::_mayOpenWays() const {
    const std::set<FluidType> there = _findAll();
    const auto& objects = mObjects.all();
    return (there.count(kOoze) && there.count(kPoison)) ||
           std::any_of(objects.begin(), objects.end(),
                       [](const auto& object) { return object->opensWays(); });
}

// Goals get into the search only through here, as the bounds of drains that lead to them. It must
// run before search().
void OldSupply::_addWays(OldReach& reach, const std::vector<const Spout*>& goals,
                         const std::set<FluidType>& wanted) const {
    const auto isGoal = [&](const Spout* spout) {
        return std::find(goals.begin(), goals.end(), spout) != goals.end();
    };
    for (const auto& object : mObjects.all()) {
        const AABB& place = object->shapes().bounds();
        for (int from = 0; from < kFluidTypeCount; ++from)
            for (int to = 0; to < kFluidTypeCount; ++to)
                if (object->convertsFluid(FluidType(from), FluidType(to)))
                    reach.addWay({FluidType(from), place, FluidType(to), object->getWorldPosition2D()});
        const auto* drain = dynamic_cast<const Spout*>(object.get());
        if (!drain)
            continue;
        // What enters a drain comes out at the mouth of its target, unless that is a goal. Then
        // the drain itself is the place to get to, and just for the wanted kinds.
        for (const Spout* target : drain->getSplitTargets())
            for (int kind = 0; kind < kFluidTypeCount; ++kind)
                if (!isGoal(target))
                    reach.addWay({FluidType(kind), place, FluidType(kind), target->getMouthPosition()});
                else if (wanted.count(FluidType(kind)))
                    reach.addGoal(FluidType(kind), place);
    }
}

bool OldSupply::isCutOff(const std::vector<const Spout*>& goals, const std::set<FluidType>& wanted, int drops,
                         bool isUpsideDown) const {
    // OldReach knows digging by fingers and the ways added to it, so where rock may break or fluid
    // may be carried, its "closed" would prove nothing.
    if (_mayOpenWays())
        return false;
    OldReach reach(mGround.soil, mGround.rules.diggable, isUpsideDown);
    _addWays(reach, goals, wanted);
    // Poison can start from drops, from holders and from objects that make it of water or steam.
    // All of it must be known before search().
    mGround.fluid.forEach(kPoison, [&](int drop) { reach.addPoison(mGround.fluid.position(drop)); });
    for (const auto& object : mObjects.all())
        if (object->holdsFluid(kPoison) || object->convertsFluid(kWater, kPoison) ||
            object->convertsFluid(kSteam, kPoison))
            reach.addPoison(object->getWorldPosition2D());
    reach.search();
    int near = 0;
    mGround.fluid.forEach([&](int drop) {
        near += !mGround.fluid.spent(drop) &&
                reach.isOpen(mGround.fluid.kindOf(drop), mGround.fluid.position(drop));
    });
    const auto& objects = mObjects.all();
    // Fluid that is still held starts at the mouth of a spout, or else at the object's own
    // position. One holder with an open way is enough, however few drops are near.
    return near < drops && std::none_of(objects.begin(), objects.end(), [&](const auto& object) {
               const auto* tap = dynamic_cast<const Spout*>(object.get());
               const Vector2 mouth = tap ? tap->getMouthPosition() : object->getWorldPosition2D();
               for (int kind = 0; kind < kFluidTypeCount; ++kind)
                   if (object->holdsFluid(FluidType(kind)) && reach.isOpen(FluidType(kind), mouth))
                       return true;
               return false;
           });
}

}
