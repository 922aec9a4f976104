#include "game/world/winning/FluidSurvey.h"

#include "engine/core/VectorTools.h"
#include "game/ground/FluidKind.h"
#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr int kSplash = 8;     // rows that fluid may rise above its former height
constexpr int kChannel = 7;    // rows that a finger digs
constexpr float kSag = 2.4f;   // units that fluid may rest above the edge of a pit without running over it

bool contains(const std::vector<const InteractiveObject*>& things, const InteractiveObject* thing) {
    return std::find(things.begin(), things.end(), thing) != things.end();
}

}

FluidSurvey::FluidSurvey(const LevelParts& level, const LevelChallenges& challenges,
                         const LevelFingers& fingers)
    : mLevel(level), mChallenges(challenges), mFingers(fingers) {}

FluidSurvey& FluidSurvey::look() {
    mProspects.clear();
    for (const auto& object : mLevel.objects.all())
        object->addProspects(mProspects);
    const bool hasPoison = _exists(kPoison), hasOoze = _exists(kOoze);
    mCanExplode = hasPoison && hasOoze;
    mLosesMoss = hasPoison || hasOoze;
    return *this;
}

bool FluidSurvey::_isNear(float height, float reach) const {
    return !mView || (height > mView->lowest && std::abs(height - mView->height) < reach);
}

// Fluid that was already poured over the friend no longer counts.
bool FluidSurvey::_counts(int drop) const {
    constexpr float kReach = 48;   // units
    const FluidSimulation& fluid = mLevel.ground.fluid;
    return !fluid.spent(drop) && _isNear(fluid.position(drop).y, kReach);
}

bool FluidSurvey::_counts(const Prospects::Supply& supply) const {
    constexpr float kReach = 68;   // units
    return _isNear(supply.exit.y, kReach);
}

int FluidSurvey::count(FluidType kind) const {
    int drops = 0;
    mLevel.ground.fluid.forEach(kind, [&](int drop) { drops += _counts(drop); });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (supply.kind == kind && _counts(supply))
            drops += supply.drops;
    return drops;
}

bool FluidSurvey::holds(FluidType kind) const {
    return std::any_of(mProspects.supplies.begin(), mProspects.supplies.end(),
                       [&](const Prospects::Supply& supply) { return supply.kind == kind; });
}

bool FluidSurvey::canBecome(FluidType from, FluidType to) const {
    return _search({{{}, to}}, {.getsAnywhere = true}, {}).leadsSomewhere(from);
}

// Whether there is fluid of this kind, or some that can turn into it.
bool FluidSurvey::_exists(FluidType kind) const {
    const Hope hope{.getsAnywhere = true};
    return _countOpen(_search({{{}, kind}}, hope, {}), hope) > 0;
}

// Places don't matter if fingers take fluid anywhere, or if there is no time to dig. Explosions may throw
// fluid anywhere.
bool FluidSurvey::_getsAnywhere(const Hope& hope) const {
    const FingerTool tool = mLevel.rules().tool;
    const bool digs = !isInRush() && (tool == FingerTool::None || tool == FingerTool::Tap);
    return hope.getsAnywhere || !digs || (hope.hasLuck && mCanExplode);
}

// Dirt can still be removed when no finger may dig any more, because ooze burns it.
FluidReach::Setup FluidSurvey::_setup(const Hope& hope) const {
    const bool digs =
        mChallenges.allowsAnotherTouch() || mFingers.isDrawing() || mLevel.ground.fluid.count(kOoze) > 0;
    return {.diggable =
                (digs ? mLevel.ground.rules.diggable : 0) | (hope.breaksRock || mCanExplode ? kRocks : 0),
            .isUpsideDown = mLevel.rules().isUpsideDown,
            .splash = hope.hasLuck ? kSplash : 0,
            .losesMoss = hope.losesMoss.value_or(mLosesMoss),
            .isFlat = _getsAnywhere(hope),
            .channel = hope.hasLuck ? 0 : kChannel};
}

// Finds from where fluid can get to one of these places. `usable`: things that can still be turned on.
FluidReach FluidSurvey::_search(const Aims& aims, const Hope& hope, const Things& usable,
                                const std::vector<Vector2>& obstacles) const {
    const FluidReach::Setup setup = _setup(hope);
    FluidReach reach(mLevel.ground.soil, setup);
    for (const Aim& aim : aims)
        reach.addGoal(aim.kind, aim.place);
    if (!setup.isFlat)
        _addThings(reach, usable, obstacles);
    for (Prospects::Way way : mProspects.ways) {
        if (!hope.hasLuck && !hope.passesPoison && _isDyedAtOnce(way))
            way.to = kPoison;
        reach.addWay(way);
    }
    _addPoison(reach);
    reach.search();
    return reach;
}

// Whether water that comes out here, from ice or a tap, falls onto something that turns it to poison.
bool FluidSurvey::_isAboveDye(FluidType kind, Vector2 exit) const {
    return std::ranges::any_of(mProspects.ways, [&](const Prospects::Way& way) {
        return way.from == kind && way.to == kPoison && way.entry.min.x < exit.x &&
               exit.x < way.entry.max.x && _isBelow(way.entry.centre(), exit);
    });
}

bool FluidSurvey::_isBelow(Vector2 place, Vector2 exit) const {
    constexpr float kNear = 9;   // units
    return distance(place, exit) < kNear && mLevel.rules().isUpsideDown == (place.y > exit.y);
}

// Whether water that forms here, such as at ice, falls into poison.
bool FluidSurvey::_isDyedAtOnce(const Prospects::Way& way) const {
    constexpr int kPool = 10;   // drops of poison
    if (way.from == way.to || !kFluidKinds[way.to].isDyed)
        return false;
    const FluidSimulation& fluid = mLevel.ground.fluid;
    int below = 0;
    fluid.forEach(kPoison, [&](int drop) { below += _isBelow(fluid.position(drop), way.exit); });
    return below >= kPool || _isAboveDye(way.to, way.exit);
}

void FluidSurvey::_addThings(FluidReach& reach, const Things& usable,
                             const std::vector<Vector2>& obstacles) const {
    const auto isUsable = [&](const InteractiveObject* waiting) {
        return !waiting || contains(usable, waiting);
    };
    for (const Prospects::Breach& breach : mProspects.breaches)
        if (isUsable(breach.waiting))
            reach.breakRock(breach);
    // Fluid that comes out inside something solid is pushed out of it.
    const auto hasExitIn = [&](const Polygon& outline) {
        return std::ranges::any_of(mProspects.supplies, [&](const Prospects::Supply& supply) {
            return containsPoint(outline, supply.exit);
        });
    };
    for (const Prospects::Barrier& barrier : mProspects.barriers)
        if (!isUsable(barrier.waiting) && !hasExitIn(barrier.outline))
            reach.shut(barrier.outline);
    for (const Vector2 place : obstacles)   // before the lifts, which would carry fluid past them
        reach.avoid(place);
    for (const Prospects::Lift& lift : mProspects.lifts)
        if (isUsable(lift.waiting) && (obstacles.empty() || !lift.isWeak))
            reach.addLift(lift.area);
}

void FluidSurvey::_addPoison(FluidReach& reach) const {
    for (const Prospects::Way& way : mProspects.ways)
        if (way.to == kPoison && way.from != kPoison)
            reach.addPoison(way.exit);
    const FluidSimulation& fluid = mLevel.ground.fluid;
    fluid.forEach(kPoison, [&](int drop) {
        if (_counts(drop))
            reach.addPoison(fluid.position(drop));
    });
    for (const Prospects::Supply& supply : mProspects.supplies)
        if (supply.kind == kPoison && _counts(supply))
            reach.addPoison(supply.exit, supply.rise);
}

// Returns how far above its place a drop can get by itself, in units. Fluid that rests doesn't splash. On top
// of a full pit, it rests a little above the edge, but doesn't run over it. So without luck, fluid gets only
// to places that are a little lower.
float FluidSurvey::_riseOf(int drop, const Hope& hope) const {
    constexpr float kFalls = 0.7f;   // downward part of the speed from which on a drop doesn't rise
    const FluidSimulation& fluid = mLevel.ground.fluid;
    if (!hope.hasLuck)
        return -kSag;
    if (fluid.kindOf(drop) == kSteam)
        return 0;
    const Vector2 velocity = fluid.velocity(drop);
    const float up = mLevel.rules().isUpsideDown ? -velocity.y : velocity.y, speed = velocity.length();
    return up < -kFalls * speed ? 0 : FluidSimulation::riseOf(speed);
}

// Whether a finger can dig near this place. Steam only takes ways that lead on from there, not back.
bool FluidSurvey::_isNearSoil(Vector2 place, bool isForSteam) const {
    constexpr int kNear = 3;   // cells
    const Soil& soil = mLevel.ground.soil;
    const GridCell middle = soil.grid().getCellAtPosition(place);
    const int first = std::max(middle.column - kNear, LevelFingers::kSides);
    const int last = std::min(middle.column + kNear, soil.grid().columns() - 1 - LevelFingers::kSides);
    const int back = isForSteam ? 0 : kNear;
    const bool isUpsideDown = mLevel.rules().isUpsideDown;
    const int top = std::max(middle.row - (isUpsideDown ? back : kNear), LevelFingers::kRoof);
    const int bottom = middle.row + (isUpsideDown ? kNear : back);
    for (int row = top; row <= bottom; ++row)
        for (int column = first; column <= last; ++column)
            if (const GridCell cell{column, row};
                soil.grid().contains(cell) && has(mLevel.ground.rules.diggable, soil.at(cell)))
                return true;
    return false;
}

int FluidSurvey::_countOpen(const FluidReach& reach, const Hope& hope) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    const auto isUseful = [&](FluidType kind) { return !hope.only || kind == *hope.only; };
    const auto canLeave = [&](FluidType kind, Vector2 place) {
        return !hope.needsDigging || _getsAnywhere(hope) || mCanExplode || _isNearSoil(place, kind == kSteam);
    };
    int drops = 0;
    fluid.forEach([&](int drop) {
        const Vector2 place = fluid.position(drop);
        drops += _counts(drop) && isUseful(fluid.kindOf(drop)) &&
                 reach.isOpen(fluid.kindOf(drop), place, _riseOf(drop, hope)) &&
                 canLeave(fluid.kindOf(drop), place);
    });
    for (const Prospects::Supply& supply : mProspects.supplies) {
        const bool isDyed = !hope.hasLuck && !hope.passesPoison && _isAboveDye(supply.kind, supply.exit);
        const FluidType kind = isDyed ? kPoison : supply.kind;
        if (_counts(supply) && isUseful(kind) && canLeave(supply.kind, supply.exit) &&
            (hope.hasLuck || !supply.isHeldBack) &&
            (reach.isOpen(kind, supply.exit, hope.fillsPits ? supply.rise : 0) ||
             (supply.canTravel && reach.leadsSomewhere(kind))))
            drops += supply.drops;
    }
    return drops;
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

// Finds the things that fluid or an explosion can still turn on. Each of them may open the way to others.
FluidSurvey::Things FluidSurvey::_findUsable(bool hasLuck) const {
    const Hope hope{.hasLuck = hasLuck};
    Things usable;
    Aims aims;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (_exists(FluidType(kind)))
            aims.push_back({{}, FluidType(kind)});
    std::vector<const Prospects::Trigger*> left;
    for (const Prospects::Trigger& trigger : mProspects.triggers)
        left.push_back(&trigger);
    const auto use = [&](const Prospects::Trigger* trigger) {
        for (Aim& aim : aims)
            aim.place = trigger->place;
        const bool isReached =
            _isBlasted(*trigger, usable) || _countOpen(_search(aims, hope, usable), hope) > 0;
        if (isReached)
            usable.insert(usable.end(), trigger->things.begin(), trigger->things.end());
        return isReached;
    };
    while (std::erase_if(left, use) > 0) {
    }
    return usable;
}

// Finds ooze in pits of rock, which no finger can lead away.
std::vector<Vector2> FluidSurvey::_findTrappedOoze(const Things& usable) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    Aims aims{{_findEdge(mLevel.rules().isUpsideDown), kOoze}};
    for (const Prospects::Inlet& inlet : mProspects.inlets)
        aims.push_back({inlet.place, kOoze});
    const FluidReach reach = _search(aims, {.hasLuck = false}, usable);
    std::vector<Vector2> trapped;
    fluid.forEach(kOoze, [&](int drop) {
        if (!reach.isOpen(kOoze, fluid.position(drop), -kSag))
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

// Finds out which poison runs into a drain by itself.
FluidReach FluidSurvey::_searchDrains() const {
    FluidReach reach(mLevel.ground.soil, {.isUpsideDown = mLevel.rules().isUpsideDown, .splash = 0});
    const Vector2 margin = mLevel.ground.soil.grid().absoluteCellSize();
    for (const auto& object : mLevel.objects.all())
        if (object->isGate()) {   // drops don't fit through narrow gaps beside it
            const Vector2 a = object->shapes().bounds().min - margin;
            const Vector2 b = object->shapes().bounds().max + margin;
            reach.shut({a, {a.x, b.y}, b, {b.x, a.y}});
        }
    for (const Vector2 drain : mProspects.drains)
        reach.addGoal(kPoison, {drain - margin, drain + margin});
    reach.search();
    return reach;
}

// Finds poison that would spoil water on its way. With luck, the player leads it away first.
std::vector<Vector2> FluidSurvey::_findHarmful(const Aims& aims, const Hope& hope) const {
    std::vector<Vector2> harmful;
    if (hope.hasLuck || hope.passesPoison ||
        _search(aims, {.getsAnywhere = true}, {}).leadsSomewhere(kPoison))
        return harmful;
    const FluidSimulation& fluid = mLevel.ground.fluid;
    fluid.forEach(kPoison, [&](int drop) { harmful.push_back(fluid.position(drop)); });
    for (const Prospects::Cover& cover : mProspects.covers)
        std::erase_if(harmful, [&](Vector2 place) { return cover.area.contains(place); });
    if (!harmful.empty() && !mProspects.drains.empty()) {
        const FluidReach leaving = _searchDrains();
        std::erase_if(harmful, [&](Vector2 place) { return leaving.isOpen(kPoison, place); });
    }
    return harmful;
}

// Each drop of ooze and each cell of moss on the way takes one drop. So if only few drops are to spare, this
// searches again without the ways through the ooze or moss, and takes off its drops from the rest.
int FluidSurvey::_count(const Aims& aims, Hope hope, int enough, const Things& usable) const {
    std::vector<Vector2> obstacles = _findHarmful(aims, hope);
    const auto count = [&] {
        // With a channel that leads up to the sky, a tap could fill the level and get over each obstacle. Few
        // players think of it.
        hope.fillsPits = hope.hasLuck || obstacles.empty();
        return _countOpen(_search(aims, hope, usable, obstacles), hope);
    };
    int drops = count();
    const auto countWithout = [&](int inTheWay) {
        const int free = count();
        drops = free + std::max(drops - free - inTheWay, 0);
    };
    const auto isTight = [&](int inTheWay) { return drops >= enough && drops - inTheWay < enough; };
    if (_getsAnywhere(hope))
        return drops;
    if (isTight(mLevel.ground.fluid.count(kOoze)))
        if (const std::vector<Vector2> trapped = _findTrappedOoze(usable); !trapped.empty()) {
            obstacles.insert(obstacles.end(), trapped.begin(), trapped.end());
            countWithout(int(trapped.size()));
        }
    const auto cells = mLevel.ground.soil.cells();
    // A channel through the moss will do. With luck, the moss isn't in the way.
    const auto moss = int(std::count(cells.begin(), cells.end(), kAlgae) / 2);
    if (!hope.hasLuck && isTight(moss)) {
        hope.losesMoss = false;
        countWithout(moss);
    }
    return drops;
}

// Searches are slow. So the second one, which includes things that can still be turned on, only runs if too
// little fluid gets there without them.
int FluidSurvey::_findSpare(const std::vector<Thirst>& thirsts, const Hope& hope) const {
    int needed = 0;
    Aims aims;
    for (const Thirst& thirst : thirsts) {
        needed += thirst.drops;
        for (const Prospects::Inlet& inlet : mProspects.inlets)
            if (inlet.drinker == thirst.drinker)
                aims.push_back({inlet.place, thirst.kind});
    }
    int drops = _count(aims, hope, needed, {});
    if (drops < needed && hope.turnsThingsOn && !mProspects.triggers.empty() && !_getsAnywhere(hope))
        drops = _count(aims, hope, needed, _findUsable(hope.hasLuck));
    return drops - needed;
}

int FluidSurvey::findSpare(const std::vector<Thirst>& thirsts, const Hope& hope) const {
    int spare = _findSpare(thirsts, hope);   // for all of them together
    if (thirsts.size() > 1)
        for (const Thirst& thirst : thirsts)
            if (spare >= 0)
                spare = std::min(spare, _findSpare({thirst}, hope));
    return spare;
}

bool FluidSurvey::hasActiveObjects() const {
    const auto isActive = [](const auto& thing) { return !thing.waiting; };
    return mProspects.movesByItself ||
           std::any_of(mProspects.lifts.begin(), mProspects.lifts.end(), isActive) ||
           std::any_of(mProspects.breaches.begin(), mProspects.breaches.end(), isActive);
}

bool FluidSurvey::isBuried(const Thirst& thirst) const {
    return std::ranges::any_of(mProspects.inlets, [&](const Prospects::Inlet& inlet) {
        return inlet.drinker == thirst.drinker &&
               (_isNearSoil(inlet.place.min, false) || _isNearSoil(inlet.place.max, false));
    });
}

bool FluidSurvey::isPast(const Thirst& thirst) const {
    const FluidSimulation& fluid = mLevel.ground.fluid;
    const bool rises = (thirst.kind == kSteam) != mLevel.rules().isUpsideDown;
    int past = 0, all = 0;
    fluid.forEach(thirst.kind, [&](int drop) {
        if (!_counts(drop))
            return;
        const float height = fluid.position(drop).y;
        ++all;
        past += std::ranges::all_of(mProspects.inlets, [&](const Prospects::Inlet& inlet) {
            return inlet.drinker != thirst.drinker || rises == (height > inlet.place.centre().y);
        });
    });
    constexpr int kFew = 10;   // drops that players hardly notice
    return past > std::max(all / 2, kFew);
}

}
