/*
 * Estimates how many drops can still get to an unfilled goal, and whether the wanted fluid is
 * stuck or steam is escaping. The constructor asks the objects once for their prospects, so a
 * survey doesn't notice objects that change later, while fluid and soil are read anew by each
 * question. A search sets up a FluidReach, adds things and goals, runs it and counts the drops
 * that it finds open. countReaching() decides how many such searches are needed.
 */
#include "game/world/FluidSurvey.h"

#include "game/world/World.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Fluvo {

namespace {

constexpr int kSplash = 8;   // rows that fluid may get higher than it stood

// A drop's speed takes it higher, unless it falls.
float riseOf(Vector2 velocity, bool isUpsideDown) {
    constexpr float kFalls = 0.7f;
    const float up = isUpsideDown ? -velocity.y : velocity.y, speed = velocity.length();
    // The direction only matters for a drop that falls within about 45 degrees of straight down.
    // At speed 10, one that sinks at 8 gets no rise, and one that sinks at 6 gets that of the
    // whole speed.
    return up < -kFalls * speed ? 0 : FluidSimulation::riseOf(speed);
}

FluidType wantedBy(Character who) {
    // In the order of Character, which is the index.
    constexpr FluidType kWanted[kCharacterCount] = {kWater, kPoison, kSteam};
    return kWanted[who];
}

}

FluidSurvey::FluidSurvey(World& world, const std::optional<RushView>& view)
    : mWorld(world), mWanted(wantedBy(world.character())), mView(view) {
    for (const auto& object : mWorld.objects().all())
        object->addProspects(mProspects);
}

bool FluidSurvey::_isNear(float height, float reach) const {
    return !mView || (height > mView->lowest && std::abs(height - mView->height) < reach);
}

// What the friend has had is used up.
int FluidSurvey::count(FluidType kind) const {
    // With the view at height 100, a drop at 150 is too far away, but a supply at 160 still
    // counts.
    constexpr float kDropReach = 48, kThingReach = 68;   // units
    const FluidSimulation& fluid = mWorld.fluid();
    int drops = 0;
    fluid.forEach(
        kind, [&](int drop) { drops += !fluid.spent(drop) && _isNear(fluid.position(drop).y, kDropReach); });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (supply.kind == kind && _isNear(supply.exit.y, kThingReach))
            drops += supply.drops;
    return drops;
}

bool FluidSurvey::holds(FluidType kind) const {
    return std::any_of(mProspects.supplies.begin(), mProspects.supplies.end(),
                       [&](const Prospects::Supply& supply) { return supply.kind == kind; });
}

bool FluidSurvey::_hasCoal() const {
    const auto cells = mWorld.ground().soil.cells();
    return std::find(cells.begin(), cells.end(), kCoal) != cells.end();
}

bool FluidSurvey::_isMade(FluidType kind) const {
    if (kind == kSteam && _hasCoal())
        return true;
    // A way that only moves a kind from place to place makes none of it. Whether the fluid that it
    // takes is there isn't asked.
    return std::any_of(mProspects.ways.begin(), mProspects.ways.end(),
                       [&](const Prospects::Way& way) { return way.to == kind && way.from != kind; });
}

unsigned FluidSurvey::_findUseful() const {
    const bool hasCoal = _hasCoal(), hasPoison = count(kPoison) > 0 || _isMade(kPoison);
    unsigned useful = 1u << mWanted;
    // One bit per kind, followed backwards from the wanted one until a round adds none. If steam
    // is wanted and there is coal, water, poison and mud join, and then whatever a way turns into
    // one of these.
    for (unsigned before = 0; before != useful;) {
        before = useful;
        if (hasCoal && useful >> kSteam & 1)
            useful |= 1u << kWater | 1u << kPoison | 1u << kMud;
        if (hasPoison && useful >> kPoison & 1)
            useful |= 1u << kWater | 1u << kMud;
        for (const Prospects::Way& way : mProspects.ways)
            if (useful >> way.to & 1)
                useful |= 1u << way.from;
    }
    return useful;
}

int FluidSurvey::countUseful() const {
    const unsigned useful = _findUseful();
    int drops = 0;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (useful >> kind & 1)
            drops += count(FluidType(kind));
    return drops;
}

bool FluidSurvey::canBlast() const {
    const auto isThere = [this](FluidType kind) { return count(kind) > 0 || _isMade(kind); };
    return isThere(kOoze) && isThere(kPoison);
}

// Ooze burns its way through soil after the last line, too.
FluidReach::Setup FluidSurvey::_setup(Chance chance) const {
    // A line that is still being drawn may dig even when no new touch is allowed.
    const bool mayDig = mWorld.challenges().allowsTouch() || mWorld.fingers().isDrawing();
    return {.diggable = (mayDig || count(kOoze) > 0 ? mWorld.ground().rules.diggable : 0) |
                        (chance == ThroughRock ? kRocks : 0),
            .isUpsideDown = mWorld.getRules().isUpsideDown,
            .splash = chance == Surely ? 0 : kSplash};
}

void FluidSurvey::_addThings(FluidReach& reach, const Usable* usable) const {
    // Without a list all things count as usable, with an empty one only those that wait for
    // nothing. Barriers work the other way round from breaches and lifts: they are added while
    // they can't be used.
    const auto isUsable = [&](const InteractiveObject* waiting) {
        return !waiting || !usable || std::find(usable->begin(), usable->end(), waiting) != usable->end();
    };
    for (const Prospects::Breach& breach : mProspects.breaches)
        if (isUsable(breach.waiting))
            reach.breakRock(breach);
    for (const Prospects::Barrier& barrier : mProspects.barriers)
        if (!isUsable(barrier.waiting))
            reach.shut(barrier.outline);
    for (const Prospects::Lift& lift : mProspects.lifts)
        if (isUsable(lift.waiting))
            reach.addLift(lift.area);
    for (const Prospects::Way& way : mProspects.ways)
        reach.addWay(way);
}

int FluidSurvey::_countOpen(const FluidReach& reach, Chance chance) const {
    const FluidSimulation& fluid = mWorld.fluid();
    const bool hasLuck = chance != Surely;
    int drops = 0;
    fluid.forEach([&](int drop) {
        const FluidType kind = fluid.kindOf(drop);
        // Only luck lets a drop use its speed, and steam gets no rise from it.
        const float rise =
            hasLuck && kind != kSteam ? riseOf(fluid.velocity(drop), mWorld.getRules().isUpsideDown) : 0;
        drops += !fluid.spent(drop) && reach.isOpen(kind, fluid.position(drop), rise);
    });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (reach.isOpen(supply.kind, supply.exit, supply.rise) ||
            (supply.canTravel && hasLuck && reach.leadsSomewhere(supply.kind)))
            drops += supply.drops;
    return drops;
}

bool FluidSurvey::_hasWaitingThings() const {
    const auto isWaiting = [](const auto& thing) { return thing.waiting != nullptr; };
    // If this is false, _addThings() does the same for each list, and one call of _countReaching()
    // is enough.
    return std::any_of(mProspects.lifts.begin(), mProspects.lifts.end(), isWaiting) ||
           std::any_of(mProspects.breaches.begin(), mProspects.breaches.end(), isWaiting) ||
           !mProspects.barriers.empty();
}

// The things that fluid can still turn on.
FluidSurvey::Usable FluidSurvey::_findUsable() const {
    Usable usable;
    for (const Prospects::Trigger& trigger : mProspects.triggers) {
        // Each trigger gets a search of its own, since a common one couldn't tell which of them
        // was reached. All other things are taken as usable, so this is a hopeful guess.
        FluidReach reach(mWorld.ground().soil, _setup(WithLuck));
        _addThings(reach, nullptr);
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            if (count(FluidType(kind)) > 0 || _isMade(FluidType(kind)))
                reach.addGoal(FluidType(kind), trigger.place);
        reach.search();
        if (_countOpen(reach, WithLuck) > 0)
            usable.insert(usable.end(), trigger.things.begin(), trigger.things.end());
    }
    return usable;
}

void FluidSurvey::_addGoals(FluidReach& reach, Chance chance) const {
    constexpr int kPinch = 10;   // drops that surely dye a lake
    // A goal that is full draws nothing, so its inlet isn't added.
    for (const Prospects::Inlet& inlet : mProspects.inlets)
        for (const LevelChallenges::Goal& goal : mWorld.challenges().getGoals())
            if (goal.spout == inlet.goal && goal.filled < goal.required)
                reach.addGoal(mWanted, inlet.place);
    // With Surely, 9 drops of poison dye nothing and 10 do. A way that makes poison out of another
    // kind counts even then, one that only moves poison doesn't.
    const bool canDye = chance != Surely || count(kPoison) >= kPinch;
    for (const Prospects::Way& way : mProspects.ways)
        if (way.to == kPoison && (canDye || way.from != kPoison))
            reach.addPoison(way.exit);
    if (!canDye)
        return;
    const FluidSimulation& fluid = mWorld.fluid();
    fluid.forEach(kPoison, [&](int drop) { reach.addPoison(fluid.position(drop)); });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (supply.kind == kPoison)
            reach.addPoison(supply.exit);
}

// It rests in pits of rock, so that no finger can lead it away.
std::vector<Vector2> FluidSurvey::_findTrappedOoze(const Usable* usable) const {
    const FluidSimulation& fluid = mWorld.fluid();
    std::vector<Vector2> trapped;
    FluidReach::Setup setup = _setup(WithLuck);
    setup.splash = 0;   // it is thick
    FluidReach reach(mWorld.ground().soil, setup);
    _addThings(reach, usable);
    // Any way out will do for ooze, so inlets of full goals count too, and so does the edge that
    // it runs to.
    for (const Prospects::Inlet& inlet : mProspects.inlets)
        reach.addGoal(kOoze, inlet.place);
    reach.addGoal(kOoze, _findEdge(setup.isUpsideDown));
    reach.search();
    fluid.forEach(kOoze, [&](int drop) {
        if (!reach.isAboveEdge(kOoze, fluid.position(drop)))
            trapped.push_back(fluid.position(drop));
    });
    return trapped;
}

// The first or last row of the ground.
AABB FluidSurvey::_findEdge(bool isTop) const {
    const Grid& grid = mWorld.ground().soil.grid();
    const int row = isTop ? 0 : grid.rows() - 1;
    return {grid.getCellCenter({0, row}), grid.getCellCenter({grid.columns() - 1, row})};
}

int FluidSurvey::_countReaching(Chance chance, int enough, const Usable* usable) const {
    const auto count = [&](const std::vector<Vector2>& obstacles) {
        FluidReach reach(mWorld.ground().soil, _setup(chance));
        _addThings(reach, usable);
        for (const Vector2 place : obstacles)
            reach.avoid(place);
        _addGoals(reach, chance);
        reach.search();
        return _countOpen(reach, chance);
    };
    // Where the only way leads through ooze, the two use each other up.
    const int all = count({}), ooze = mWorld.fluid().count(kOoze);
    // Ooze can use up no more drops than it has. If that can't move the result across `enough`,
    // the other searches are spared, and the number returned may be too high.
    if (all < enough || all - ooze >= enough)
        return all;
    const std::vector<Vector2> trapped = _findTrappedOoze(usable);
    const int free = trapped.empty() ? all : count(trapped);
    // Drops that get through only by way of ooze pay one for each trapped drop. With all = 50,
    // free = 10 and 20 trapped, 40 need that way, 20 of them are left, and the result is 30.
    return free + std::max(all - free - int(trapped.size()), 0);
}

// Each search takes time. The exact one is only needed if it matters which things can still be turned on.
int FluidSurvey::countReaching(Chance chance, int enough) const {
    // The result is meant for comparing with `enough` and may not be exact. With enough = 30, a
    // least of 35 settles it at once. With a least of 12 and a most of 45 the triggers have to be
    // searched.
    const Usable none;
    const int least = _countReaching(chance, enough, &none);
    if (least >= enough || !_hasWaitingThings())
        return least;
    const int most = _countReaching(chance, enough, nullptr);
    if (most < enough)
        return most;
    const Usable usable = _findUsable();
    return _countReaching(chance, enough, &usable);
}

bool FluidSurvey::mayMove() const {
    const auto isActive = [](const auto& thing) { return !thing.waiting; };
    return std::any_of(mProspects.lifts.begin(), mProspects.lifts.end(), isActive) ||
           std::any_of(mProspects.breaches.begin(), mProspects.breaches.end(), isActive);
}

// At its front it rests, and what is ahead no finger can dig.
bool FluidSurvey::isStuck() const {
    constexpr float kSlow = 12, kFront = 3;   // units a second, units
    constexpr int kAhead = 3;                 // cells
    const FluidSimulation& fluid = mWorld.fluid();
    const float way = mWanted == kSteam ? 1.0f : -1.0f;
    float foremost = std::numeric_limits<float>::lowest();
    // The front has to be known before the drops in it can be judged, hence two passes. Without
    // drops both do nothing and the answer is false.
    fluid.forEach(mWanted, [&](int drop) { foremost = std::max(foremost, way * fluid.position(drop).y); });
    const float cell = mWorld.ground().soil.grid().absoluteCellSize().y;
    int stuck = 0, all = 0;
    fluid.forEach(mWanted, [&](int drop) {
        const Vector2 place = fluid.position(drop);
        if (way * place.y < foremost - kFront)
            return;
        Material ahead = kEmpty;
        for (int i = 1; i <= kAhead && ahead == kEmpty; ++i)
            ahead = mWorld.ground().soil.materialAt(place + Vector2(0, way * cell * float(i)));
        ++all;
        stuck += fluid.velocity(drop).lengthSquared() < kSlow * kSlow && ahead != kDirt;
    });
    // More than half of the front: 6 of 10 drops are enough, 5 aren't.
    return 2 * stuck > all;
}

bool FluidSurvey::isEscaping() const {
    const bool isUpsideDown = mWorld.getRules().isUpsideDown;
    FluidReach reach(mWorld.ground().soil, {.isUpsideDown = isUpsideDown});
    // Steam runs against the other fluids, so its edge is the opposite of the one in
    // _findTrappedOoze().
    reach.addGoal(kSteam, _findEdge(!isUpsideDown));
    reach.search();
    int escaping = 0, all = 0;
    mWorld.fluid().forEach(kSteam, [&](int drop) {
        ++all;
        escaping += reach.isOpen(kSteam, mWorld.fluid().position(drop));
    });
    // False without steam, as 0 > 0 fails, and also if just half of it can get out.
    return 2 * escaping > all;
}

}
