#include "game/world/winning/FluidSurvey.h"

#include "engine/core/VectorTools.h"
#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Fluvo {

namespace {

constexpr int kSplash = 8;   // rows that fluid may rise above its former height

bool isSlow(Vector2 velocity) {
    constexpr float kSlow = 12;   // units per second
    return velocity.lengthSquared() < kSlow * kSlow;
}

// Returns how high a drop's speed can take it; 0 if it falls.
float riseOf(Vector2 velocity, bool isUpsideDown) {
    constexpr float kFalls = 0.7f;
    const float up = isUpsideDown ? -velocity.y : velocity.y, speed = velocity.length();
    return up < -kFalls * speed ? 0 : FluidSimulation::riseOf(speed);
}

bool contains(const std::vector<const InteractiveObject*>& things, const InteractiveObject* thing) {
    return std::find(things.begin(), things.end(), thing) != things.end();
}

FluidType wantedBy(Character who) {
    constexpr FluidType kWanted[kCharacterCount] = {kWater, kPoison, kSteam};
    return kWanted[who];
}

}

FluidSurvey::FluidSurvey(const LevelParts& level, const LevelChallenges& challenges,
                         const LevelFingers& fingers)
    : mLevel(level), mChallenges(challenges), mFingers(fingers), mWanted(wantedBy(level.character())) {}

FluidSurvey& FluidSurvey::look() {
    mProspects.clear();
    for (const auto& object : mLevel.objects.all())
        object->addProspects(mProspects);
    return *this;
}

bool FluidSurvey::_isNear(float height, float reach) const {
    return !mView || (height > mView->lowest && std::abs(height - mView->height) < reach);
}

// Fluid that was already poured over the friend no longer counts.
int FluidSurvey::count(FluidType kind) const {
    constexpr float kDropReach = 48, kThingReach = 68;   // units
    const FluidSimulation& fluid = mLevel.ground.fluid;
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
    const auto cells = mLevel.ground.soil.cells();
    return std::find(cells.begin(), cells.end(), kCoal) != cells.end();
}

bool FluidSurvey::_isMade(FluidType kind) const {
    if (kind == kSteam && _hasCoal())
        return true;
    return std::any_of(mProspects.ways.begin(), mProspects.ways.end(),
                       [&](const Prospects::Way& way) { return way.to == kind && way.from != kind; });
}

unsigned FluidSurvey::_findUseful(FluidType wanted) const {
    const bool hasCoal = _hasCoal(), hasPoison = count(kPoison) > 0 || _isMade(kPoison);
    unsigned useful = 1u << wanted;
    for (unsigned before = 0; before != useful;) {
        before = useful;
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            if ((kFluidKinds[kind].boils && hasCoal && useful >> kSteam & 1) ||
                (kFluidKinds[kind].isDyed && hasPoison && useful >> kPoison & 1))
                useful |= 1u << kind;
        for (const Prospects::Way& way : mProspects.ways)
            if (useful >> way.to & 1)
                useful |= 1u << way.from;
    }
    return useful;
}

int FluidSurvey::countUseful(FluidType wanted) const {
    const unsigned useful = _findUseful(wanted);
    int drops = 0;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (useful >> kind & 1)
            drops += count(FluidType(kind));
    return drops;
}

bool FluidSurvey::canExplode() const {
    const auto isThere = [this](FluidType kind) { return count(kind) > 0 || _isMade(kind); };
    return isThere(kOoze) && isThere(kPoison);
}

// Dirt can still be removed when no finger may dig any more, because ooze burns it.
FluidReach::Setup FluidSurvey::_setup(Chance chance) const {
    const bool mayDig = mChallenges.allowsAnotherTouch() || mFingers.isDrawing();
    return {.diggable = (mayDig || count(kOoze) > 0 ? mLevel.ground.rules.diggable : 0) |
                        (chance == ThroughRock || (chance == Surely && canExplode()) ? kRocks : 0),
            .isUpsideDown = mLevel.rules().isUpsideDown,
            .splash = chance == Surely ? 0 : kSplash};
}

void FluidSurvey::_addThings(FluidReach& reach, const Things& usable,
                             const std::vector<Vector2>& obstacles) const {
    const auto isUsable = [&](const InteractiveObject* waiting) {
        return !waiting || contains(usable, waiting);
    };
    for (const Prospects::Breach& breach : mProspects.breaches)
        if (isUsable(breach.waiting))
            reach.breakRock(breach);
    for (const Prospects::Barrier& barrier : mProspects.barriers)
        if (!isUsable(barrier.waiting))
            reach.shut(barrier.outline);
    for (const Vector2 place : obstacles)   // before the lifts, which would carry fluid past them
        reach.avoid(place);
    for (const Prospects::Lift& lift : mProspects.lifts)
        if (isUsable(lift.waiting) && (obstacles.empty() || !lift.isFlap))
            reach.addLift(lift.area);
    for (const Prospects::Way& way : mProspects.ways)
        reach.addWay(way);
}

// Finds drops on top of a full pit that rest a little above its edge. By their height, they could run out of
// the level without any digging, but they don't, and the fluid below them couldn't.
std::vector<int> FluidSurvey::_findHeaped() const {
    constexpr int kNear = 3;   // columns
    const bool isUpsideDown = mLevel.rules().isUpsideDown;
    const Soil& soil = mLevel.ground.soil;
    FluidReach reach(soil, {.isUpsideDown = isUpsideDown, .splash = 0});
    for (const FluidType kind : {kWater, kPoison})
        reach.addGoal(kind, _findEdge(isUpsideDown));
    reach.search();
    const auto isOpenAtBottom = [&](FluidType kind, GridCell cell) {
        GridCell next = cell;
        for (; soil.grid().contains(next) && has(kOpenGround, soil.at(next));
             next.row += isUpsideDown ? -1 : 1)
            cell = next;
        return next.row == cell.row || reach.isOpen(kind, soil.grid().getCellCenter(cell));
    };
    const FluidSimulation& fluid = mLevel.ground.fluid;
    std::vector<int> heaped;
    for (const FluidType kind : {kWater, kPoison})
        fluid.forEach(kind, [&](int drop) {
            const GridCell cell = soil.grid().getCellAtPosition(fluid.position(drop));
            if (isSlow(fluid.velocity(drop)) && reach.isOpen(kind, fluid.position(drop)) &&
                !(isOpenAtBottom(kind, {cell.column - kNear, cell.row}) && isOpenAtBottom(kind, cell) &&
                  isOpenAtBottom(kind, {cell.column + kNear, cell.row})))
                heaped.push_back(drop);
        });
    return heaped;
}

// Finds fluid that rests although it has an open way to a goal. If it could get there, it wouldn't rest.
std::vector<int> FluidSurvey::_findResting() const {
    FluidReach reach(mLevel.ground.soil, {.isUpsideDown = mLevel.rules().isUpsideDown, .splash = 0});
    for (const Prospects::Barrier& barrier : mProspects.barriers)
        reach.shut(barrier.outline);
    for (const auto& [area] : mProspects.covers)   // a finger may still open a way there
        reach.shut({area.min, {area.min.x, area.max.y}, area.max, {area.max.x, area.min.y}});
    _addGoals(reach, WithLuck, {});
    reach.search();
    const FluidSimulation& fluid = mLevel.ground.fluid;
    std::vector<int> resting;
    fluid.forEach([&](int drop) {
        if (isSlow(fluid.velocity(drop)) && reach.isOpen(fluid.kindOf(drop), fluid.position(drop)))
            resting.push_back(drop);
    });
    return resting;
}

int FluidSurvey::_countOpen(const FluidReach& reach, Chance chance, const std::vector<int>& ignored) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    const bool hasLuck = chance != Surely;
    int drops = 0;
    fluid.forEach([&](int drop) {
        const FluidType kind = fluid.kindOf(drop);
        const float rise =
            hasLuck && kind != kSteam ? riseOf(fluid.velocity(drop), mLevel.rules().isUpsideDown) : 0;
        drops += !fluid.spent(drop) && reach.isOpen(kind, fluid.position(drop), rise) &&
                 std::find(ignored.begin(), ignored.end(), drop) == ignored.end();
    });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (reach.isOpen(supply.kind, supply.exit, supply.rise) ||
            (supply.canTravel && reach.leadsSomewhere(supply.kind)))
            drops += supply.drops;
    return drops;
}

// All objects that must be turned on before they do anything.
FluidSurvey::Things FluidSurvey::_findWaiting() const {
    Things waiting;
    const auto add = [&](const auto& things) {
        for (const auto& thing : things)
            if (thing.waiting && !contains(waiting, thing.waiting))
                waiting.push_back(thing.waiting);
    };
    add(mProspects.lifts);
    add(mProspects.breaches);
    add(mProspects.barriers);
    return waiting;
}

bool FluidSurvey::_canTrigger(const Prospects::Trigger& trigger, Things others) const {
    std::erase_if(others, [&](const InteractiveObject* thing) { return contains(trigger.things, thing); });
    FluidReach reach(mLevel.ground.soil, _setup(WithLuck));
    _addThings(reach, others);
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (count(FluidType(kind)) > 0 || _isMade(FluidType(kind)))
            reach.addGoal(FluidType(kind), trigger.place);
    reach.search();
    return _countOpen(reach, WithLuck) > 0;
}

// Whether an explosion is near enough to set off this trigger.
bool FluidSurvey::_isBlasted(const Prospects::Trigger& trigger, const Things& usable) const {
    constexpr float kFar = 2;   // times the radius
    return std::any_of(mProspects.breaches.begin(), mProspects.breaches.end(), [&](const auto& breach) {
        float t;
        const Vector2 place = trigger.place.centre();
        const Vector2 nearest = Tessaro::VectorTools::closestPointOnSegment(breach.from, breach.to, place, t);
        return (!breach.waiting || contains(usable, breach.waiting)) &&
               distance(nearest, place) < kFar * breach.radius;
    });
}

// The waiting objects that fluid or an explosion can still turn on.
FluidSurvey::Things FluidSurvey::_findUsable(const Things& waiting) const {
    Things usable;
    std::vector<const Prospects::Trigger*> unreached;
    const auto use = [&](const Prospects::Trigger& trigger) {
        usable.insert(usable.end(), trigger.things.begin(), trigger.things.end());
    };
    for (const Prospects::Trigger& trigger : mProspects.triggers)
        if (_canTrigger(trigger, waiting))
            use(trigger);
        else
            unreached.push_back(&trigger);
    for (std::size_t before = 0; before != unreached.size();) {
        before = unreached.size();
        std::erase_if(unreached, [&](const Prospects::Trigger* trigger) {
            const bool isBlasted = _isBlasted(*trigger, usable);
            if (isBlasted)
                use(*trigger);
            return isBlasted;
        });
    }
    return usable;
}

void FluidSurvey::_addGoals(FluidReach& reach, Chance chance, const std::vector<int>& ignored) const {
    constexpr int kEnoughToDye = 10;   // fewer drops of poison may not be enough to dye water
    for (const Prospects::Inlet& inlet : mProspects.inlets) {
        AABB place = inlet.place;
        // Fluid runs along the floor of a tunnel, which is lower than the finger that digs it. Steam rises to
        // the ceiling.
        if (chance == Surely && (mWanted == kSteam) == mLevel.rules().isUpsideDown)
            place.min.y += LevelFingers::kFinger;
        else if (chance == Surely)
            place.max.y -= LevelFingers::kFinger;
        for (const LevelChallenges::Goal& goal : mChallenges.getGoals())
            if (goal.spout == inlet.goal && goal.filled < goal.required)
                reach.addGoal(mWanted, place);
    }
    for (const Prospects::Way& way : mProspects.ways)
        if (way.to == kPoison && way.from != kPoison)
            reach.addPoison(way.exit);
    if (chance == Surely && count(kPoison) < kEnoughToDye)
        return;
    const FluidSimulation& fluid = mLevel.ground.fluid;
    fluid.forEach(kPoison, [&](int drop) {
        if (std::find(ignored.begin(), ignored.end(), drop) == ignored.end())
            reach.addPoison(fluid.position(drop));
    });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (supply.kind == kPoison)
            reach.addPoison(supply.exit, supply.rise);
}

// Finds ooze in pits of rock, which no finger can lead away.
std::vector<Vector2> FluidSurvey::_findTrappedOoze(const Things& usable) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    std::vector<Vector2> trapped;
    FluidReach::Setup setup = _setup(WithLuck);
    setup.splash = 0;   // ooze doesn't splash
    FluidReach reach(mLevel.ground.soil, setup);
    _addThings(reach, usable);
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
    const Grid& grid = mLevel.ground.soil.grid();
    const int row = isTop ? 0 : grid.rows() - 1;
    return {grid.getCellCenter({0, row}), grid.getCellCenter({grid.columns() - 1, row})};
}

// Finds drops that would spoil the wanted fluid on its way. WithLuck assumes that the player leads them away
// first.
std::vector<Vector2> FluidSurvey::_findHarmful(Chance chance) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    std::vector<Vector2> harmful;
    if (chance == Surely && mWanted == kWater && !(_findUseful(mWanted) >> kPoison & 1))
        fluid.forEach(kPoison, [&](int drop) { harmful.push_back(fluid.position(drop)); });
    for (const Prospects::Cover& cover : mProspects.covers)
        std::erase_if(harmful, [&](Vector2 place) { return cover.area.contains(place); });
    return harmful;
}

int FluidSurvey::_countReaching(Chance chance, int enough, const Things& usable) const {
    std::vector<Vector2> obstacles = _findHarmful(chance);
    std::vector<int> ignored;
    if (chance == Surely) {
        ignored = _findHeaped();
        const std::vector<int> resting = _findResting();
        ignored.insert(ignored.end(), resting.begin(), resting.end());
    }
    const auto count = [&] {
        FluidReach reach(mLevel.ground.soil, _setup(chance));
        _addThings(reach, usable, obstacles);
        _addGoals(reach, chance, ignored);
        reach.search();
        return _countOpen(reach, chance, ignored);
    };
    // Fluid that must pass trapped ooze loses one drop to each drop of ooze. So if only few drops are to
    // spare, search again without the ways through the ooze, and take off its drops from the rest.
    const int all = count(), ooze = mLevel.ground.fluid.count(kOoze);
    if (all < enough || all - ooze >= enough)
        return all;
    const std::vector<Vector2> trapped = _findTrappedOoze(usable);
    if (trapped.empty())
        return all;
    obstacles.insert(obstacles.end(), trapped.begin(), trapped.end());
    const int free = count();
    return free + std::max(all - free - int(trapped.size()), 0);
}

// Searches are slow. So the second search, which includes objects that can still be turned on, only runs if
// too little fluid gets to the goals without them.
int FluidSurvey::countReaching(Chance chance, int enough) const {
    const int least = _countReaching(chance, enough, {});
    const Things waiting = _findWaiting();
    return least >= enough || waiting.empty() ? least : _countReaching(chance, enough, _findUsable(waiting));
}

bool FluidSurvey::hasActiveObjects() const {
    const auto isActive = [](const auto& thing) { return !thing.waiting; };
    return mProspects.movesByItself ||
           std::any_of(mProspects.lifts.begin(), mProspects.lifts.end(), isActive) ||
           std::any_of(mProspects.breaches.begin(), mProspects.breaches.end(), isActive);
}

// Returns true if f(drop, the first material ahead of it) is true for most of the foremost drops.
template <class F> bool FluidSurvey::_isFront(F&& f) const {
    constexpr float kFront = 3;   // units
    constexpr int kAhead = 3;     // cells
    const FluidSimulation& fluid = mLevel.ground.fluid;
    const float way = mWanted == kSteam ? 1.0f : -1.0f;
    float foremost = std::numeric_limits<float>::lowest();
    fluid.forEach(mWanted, [&](int drop) { foremost = std::max(foremost, way * fluid.position(drop).y); });
    const float cell = mLevel.ground.soil.grid().absoluteCellSize().y;
    int yes = 0, all = 0;
    fluid.forEach(mWanted, [&](int drop) {
        const Vector2 place = fluid.position(drop);
        if (way * place.y < foremost - kFront)
            return;
        Material ahead = kEmpty;
        for (int i = 1; i <= kAhead && ahead == kEmpty; ++i)
            ahead = mLevel.ground.soil.materialAt(place + Vector2(0, way * cell * float(i)));
        ++all;
        yes += f(drop, ahead);
    });
    return 2 * yes > all;
}

bool FluidSurvey::isStuck() const {
    return _isFront([&](int drop, Material ahead) {
        return isSlow(mLevel.ground.fluid.velocity(drop)) && ahead != kDirt;
    });
}

bool FluidSurvey::awaitsDigging() const {
    return _isFront([](int, Material ahead) { return ahead == kDirt; });
}

bool FluidSurvey::isEscaping() const {
    const bool isUpsideDown = mLevel.rules().isUpsideDown;
    FluidReach reach(mLevel.ground.soil, {.isUpsideDown = isUpsideDown});
    reach.addGoal(kSteam, _findEdge(!isUpsideDown));
    reach.search();
    int escaping = 0, all = 0;
    mLevel.ground.fluid.forEach(kSteam, [&](int drop) {
        ++all;
        escaping += reach.isOpen(kSteam, mLevel.ground.fluid.position(drop));
    });
    return 2 * escaping > all;
}

}
