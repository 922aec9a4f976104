#include "game/ground/SoilWalls.h"

#include "game/ground/FluidKind.h"
#include "game/ground/Ground.h"
#include "game/ground/Lanes.h"

namespace Fluvo {
namespace {

constexpr float kWallDistance = 0.1f;   // between fluid and walls
constexpr float kBounce = 0.2f;

bool isBehind(const Wall& wall, Vector2 point) { return wall.heightOf(point) < kWallDistance; }

}

SoilWalls::SoilWalls(Ground& ground)
    : mGround(ground), mReactions(ground), mBusy(std::size_t(ground.fluid.getCapacityOfAll()) + 4) {}

void SoilWalls::catchFast() {
    using namespace Lanes;
    constexpr float kFast = 1.6f;   // units: two cells
    FluidSimulation& fluid = mGround.fluid;
    const Vector2 *const position = &fluid.position(0), *const previous = &fluid.previous(0);
    const auto four = [](const Vector2* v) {
        return split(load<Pair>(v), load<Pair>(v + 1), load<Pair>(v + 2), load<Pair>(v + 3));
    };
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        const auto [first, last] = fluid.placesOf(FluidType(kind));
        for (int i = fluid.count(FluidType(kind)) ? first : last; i < last; i += 4) {
            const Vectors now = four(position + i), before = four(previous + i);
            const Floats x = now.x - before.x, y = now.y - before.y;
            const Ints isFast = x * x + y * y > all(kFast * kFast);
            for (int lane = 0; bitsOf(isFast) >> lane; ++lane)
                if (isFast[lane] && fluid.isAlive(i + lane))
                    _stopAtSoil(i + lane);
        }
    }
}

// Moves the particle back to the first soil on its way.
void SoilWalls::_stopAtSoil(int particle) {
    constexpr float kStride = 0.4f;   // units: half a cell
    constexpr int kFarthest = 50;     // strides within a step
    const Vector2 from = mGround.fluid.previous(particle), way = mGround.fluid.position(particle) - from;
    const int strides = int(std::min(way.length() / kStride, float(kFarthest)));
    const Vector2 stride = way.normalized() * kStride;
    Vector2 point = from + stride;
    int i = 1;
    for (; i < strides && mGround.soil.isOpen(point, kWallDistance); ++i)
        point += stride;
    if (i < strides || strides == kFarthest)
        mGround.fluid.position(particle) = point;
}

void SoilWalls::run() {
    FluidSimulation& fluid = mGround.fluid;
    const Soil& soil = mGround.soil;
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        if (!fluid.count(FluidType(kind)))
            continue;
        _findBusy(FluidType(kind));
        for (int particle : std::span(mBusy).first(std::size_t(mBusyCount))) {
            if (!fluid.isAlive(particle) || _isOutside(particle))
                continue;
            _keepInGround(particle);
            const GridCell cell = soil.grid().getCellAtPosition(fluid.position(particle));
            if (!mReactions.meet(particle, cell) && soil.contactAt(cell) != Soil::Contact::Air)
                _meetWall(particle, cell);
        }
    }
}

// Lists the particles that touch soil or have left the level. Most particles do neither, so this quick check
// handles four at a time.
void SoilWalls::_findBusy(FluidType kind) {
    using namespace Lanes;
    const Soil& soil = mGround.soil;
    const Grid& grid = soil.grid();
    const Playfield& field = mGround.field;
    const float bottom = field.upsideDown ? field.simulation.min.y : field.play.min.y;
    const float top = field.upsideDown ? field.play.max.y + field.headroom
                      : kind == kSteam ? field.simulation.max.y
                                       : field.play.max.y;
    const auto [first, last] = mGround.fluid.placesOf(kind);
    const Vector2* const position = &mGround.fluid.position(0);
    int* busy = mBusy.data();
    for (int i = first; i < last; i += 4) {
        const Vectors at = split(load<Pair>(position + i), load<Pair>(position + i + 1),
                                 load<Pair>(position + i + 2), load<Pair>(position + i + 3));
        const Ints outside =
            (at.x < field.play.min.x) | (at.x > field.play.max.x) | (at.y < bottom) | (at.y > top);
        const Floats column = (at.x - grid.origin().x) * (1 / grid.cellSize().x);
        const Floats row = (at.y - grid.origin().y) * (1 / grid.cellSize().y);
        const Ints cell =
            toInts(atMost(atLeast(column, 0), float(grid.columns() - 1))) +
            toInts(toFloats(toInts(atMost(atLeast(row, 0), float(grid.rows() - 1)))) * float(grid.columns()));
        for (int lane = 0; lane < 4; ++lane) {
            *busy = i + lane;
            busy += outside[lane] || soil.contactAt(cell[lane]) != Soil::Contact::Air;
        }
    }
    mBusyCount = int(busy - mBusy.data());
}

// Returns true for particles outside the level. It removes them, unless gravity may bring them back.
bool SoilWalls::_isOutside(int particle) {
    const Playfield& field = mGround.field;
    const Vector2 point = mGround.fluid.position(particle);
    const bool steam = mGround.fluid.kindOf(particle) == kSteam;
    if (point.x < field.play.min.x || point.x > field.play.max.x) {
        _leave(particle, GroundEvent::LeftSideways);
        return true;
    }
    const bool below =
        field.upsideDown ? point.y > field.play.max.y + field.headroom : point.y < field.play.min.y;
    const bool above = field.upsideDown ? point.y < field.simulation.min.y : point.y > field.simulation.max.y;
    if (below && (!steam || mGround.rules.bonusLevel))
        _leave(particle, GroundEvent::LeftBelow);
    if (above && (steam || mGround.rules.bonusLevel))
        _leave(particle, GroundEvent::LeftAbove);
    return below || above;
}

// Otherwise a tap would press water out of a shaft that is open to the sky, and it would stand there as a
// column.
void SoilWalls::_keepInGround(int particle) {
    const Playfield& field = mGround.field;
    FluidSimulation& fluid = mGround.fluid;
    if (field.upsideDown || mGround.rules.bonusLevel || fluid.kindOf(particle) == kSteam)
        return;
    const float surface = field.play.max.y;
    Vector2 &now = fluid.position(particle), &before = fluid.previous(particle);
    if (before.y <= surface && now.y > surface)
        now.y = before.y = surface;
}

void SoilWalls::_leave(int particle, GroundEvent::Type type) {
    mGround.report(type, mGround.fluid.kindOf(particle), mGround.fluid.position(particle));
    mGround.fluid.removeParticle(particle);
}

void SoilWalls::_meetWall(int particle, GridCell cell) {
    FluidSimulation& fluid = mGround.fluid;
    const Soil& soil = mGround.soil;
    const Wall* wall = _wallFor(particle, cell);
    Vector2& position = fluid.position(particle);
    const Soil::Contact contact = soil.contactAt(soil.grid().getCellAtPosition(position));
    // A particle that was put back into open air doesn't become soil, because the soil would hang in the air.
    if ((contact == Soil::Contact::Wall || contact == Soil::Contact::Inside) && mReactions.dries(particle))
        return;
    if (const Vector2 normal = wall ? wall->normal() : Vector2(); wall && isBehind(*wall, position)) {
        const float along = std::clamp(dot(wall->direction, position - wall->start), 0.0f, wall->length);
        const Vector2 speed = position - fluid.previous(particle);
        const float into = dot(normal, speed);
        position = wall->start + wall->direction * along + normal * kWallDistance;
        // The particle slides along the wall, and hardly bounces.
        const Vector2 kept =
            into > 0 ? speed : wall->direction * dot(wall->direction, speed) - normal * (into * kBounce);
        fluid.previous(particle) = position - kept;
    }
    if (fluid.kindOf(particle) == kOoze)
        mReactions.heat(cell);
}

// Returns the wall that the particle collides with: the one in its cell or, if it is deep in the soil, the
// last one that it passed. Returns null if it moved the particle back to a former position instead: that wall
// can't push it out if the particle is in front of it, as happens at corners.
const Wall* SoilWalls::_wallFor(int particle, GridCell cell) {
    constexpr int kMemory = 4;
    const Soil& soil = mGround.soil;
    FluidSimulation& fluid = mGround.fluid;
    if (soil.contactAt(cell) == Soil::Contact::Wall)
        return &soil.wallAt(cell);
    Vector2 before;
    for (int frames = 0; frames < kMemory; ++frames) {
        before = fluid.trail(particle, frames);
        cell = soil.grid().getCellAtPosition(before);
        if (soil.contactAt(cell) == Soil::Contact::Wall &&
            isBehind(soil.wallAt(cell), fluid.position(particle)))
            return &soil.wallAt(cell);
        if (soil.contactAt(cell) != Soil::Contact::Inside) {
            fluid.position(particle) = fluid.previous(particle) = before;
            return nullptr;
        }
    }
    const int near = soil.wallCellNear(cell);
    const bool nearlyDry = fluid.dryness(particle) >= 1 - kFluidKinds[fluid.kindOf(particle)].dryingRate / 60;
    if (near >= 0 && !nearlyDry)
        return &soil.wallAt(soil.grid().cellOf(near));
    fluid.previous(particle) = before * 2 - fluid.position(particle);
    fluid.position(particle) = before;
    return nullptr;
}

}
