/*
 * Settles what happens between fluid particles and the soil or the edges of the field. For each
 * kind of fluid, a quick pass lists the particles that are past a limit or in a cell with contact;
 * the slower tests then run on that list alone. A listed particle may leave the field, react with
 * coal, algae or sponge rock, or be pushed back by a wall. Speed is the difference between a
 * particle's position and its previous one, so whoever moves a particle must set both.
 * Soil::refresh() has to follow, since cells may have changed.
 */
#include "game/ground/SoilContact.h"

#include "game/ground/Ground.h"
#include "game/ground/Lanes.h"

namespace Fluvo {
namespace {

constexpr float kWallDistance = 0.1f;   // fluid keeps it
// Share of the speed towards a wall that is turned back.
constexpr float kBounce = 0.2f;
constexpr int kBurning = 35;   // heat that dirt still stands

}

// The list gets its full size once, because _findBusy() writes to it without checking for its end.
SoilContact::SoilContact(Ground& ground) : mGround(ground), mBusy(FluidSimulation::kCapacity + 1) {}

void SoilContact::run() {
    FluidSimulation& fluid = mGround.fluid;
    const Soil& soil = mGround.soil;
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        if (!fluid.count(FluidType(kind)))
            continue;
        _findBusy(FluidType(kind));
        // The list was made before any of these particles was treated, so each must prove to be
        // alive still. The material is read anew for each one as well: coal that one ooze particle
        // has just dissolved no longer boils the next particle.
        for (int particle : std::span(mBusy).first(std::size_t(mBusyCount))) {
            if (!fluid.isAlive(particle) || _isOutside(particle))
                continue;
            const GridCell cell = soil.grid().getCellAtPosition(fluid.position(particle));
            const Material material = soil.at(cell);
            if (material == kCoal)
                _meetCoal(particle, cell);
            else if (material == kAlgae)
                _meetAlgae(particle, cell);
            else if (material == kRock && mGround.rules.spongeRock)
                fluid.removeParticle(particle);
            else if (soil.contactAt(cell) != Soil::Contact::Air)
                _meetWall(particle, cell);
        }
    }
}

// Four at a time, since most are in the air and only have to be found so.
void SoilContact::_findBusy(FluidType kind) {
    using namespace Lanes;
    const Soil& soil = mGround.soil;
    const Grid& grid = soil.grid();
    const Playfield& field = mGround.field;
    // These limits must match those in _isOutside(). If they were wider here, a particle that has
    // left would not get into the list, and so would never be removed.
    const float bottom = field.upsideDown ? field.simulation.min.y : field.play.min.y;
    const float top = field.upsideDown ? field.play.max.y + field.headroom : field.simulation.max.y;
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
        // Clamping gives a valid index even for a particle above or below the grid, which then
        // counts as being in the border row. The row is made whole before it is multiplied: with
        // 10 columns, row 2.5 would otherwise add 25 instead of 20 and end up five cells off.
        const Ints cell =
            toInts(atMost(atLeast(column, 0), float(grid.columns() - 1))) +
            toInts(toFloats(toInts(atMost(atLeast(row, 0), float(grid.rows() - 1)))) * float(grid.columns()));
        for (int lane = 0; lane < 4; ++lane) {
            *busy = i + lane;
            // Each index is written first and kept only if the pointer moves on; otherwise the
            // next lane overwrites it. This avoids a branch for the many particles in the air.
            busy += outside[lane] || soil.contactAt(cell[lane]) != Soil::Contact::Air;
        }
    }
    mBusyCount = int(busy - mBusy.data());
}

// A particle that may come back is left alone until then.
bool SoilContact::_isOutside(int particle) {
    const Playfield& field = mGround.field;
    const Vector2 point = mGround.fluid.position(particle);
    const bool steam = mGround.fluid.kindOf(particle) == kSteam;
    if (point.x < field.play.min.x || point.x > field.play.max.x) {
        _leave(particle, GroundEvent::LeftSideways);
        return true;
    }
    // Upside down, the fluid leaves at large y and steam at small y, so both limits change sides.
    const bool below =
        field.upsideDown ? point.y > field.play.max.y + field.headroom : point.y < field.play.min.y;
    const bool above = field.upsideDown ? point.y < field.simulation.min.y : point.y > field.simulation.max.y;
    // Steam below and other fluid above are not removed, except in a bonus level, where everything
    // that gets out counts. The result is true in either case, so that run() does not look for
    // soil out there.
    if (below && (!steam || mGround.rules.bonusLevel))
        _leave(particle, GroundEvent::LeftBelow);
    if (above && (steam || mGround.rules.bonusLevel))
        _leave(particle, GroundEvent::LeftAbove);
    return below || above;
}

// Reports first, because kind and position can't be read from a particle that has been removed.
void SoilContact::_leave(int particle, GroundEvent::Type type) {
    mGround.report(type, mGround.fluid.kindOf(particle), mGround.fluid.position(particle));
    mGround.fluid.removeParticle(particle);
}

// Ooze and coal destroy each other. Any other fluid turns to steam and leaves the coal as it is,
// while steam passes. Kind and position are copied beforehand, so the event names the fluid that
// arrived, not the steam it became.
void SoilContact::_meetCoal(int particle, GridCell cell) {
    const FluidType kind = mGround.fluid.kindOf(particle);
    if (kind == kSteam)
        return;
    const Vector2 point = mGround.fluid.position(particle);
    if (kind == kOoze) {
        mGround.soil.set(cell, kEmpty);
        mGround.fluid.removeParticle(particle);
    } else {
        mGround.fluid.convertParticle(particle, kSteam, 0.01f);
    }
    mGround.report(kind == kOoze ? GroundEvent::CoalDoused : GroundEvent::Boiled, kind, point);
}

void SoilContact::_meetAlgae(int particle, GridCell cell) {
    constexpr int kSpread = 8, kPetrifiedAtOnce = 16;
    Soil& soil = mGround.soil;
    const FluidType kind = mGround.fluid.kindOf(particle);
    const Vector2 point = mGround.fluid.position(particle);
    if (kind == kSteam)
        return;
    mGround.fluid.removeParticle(particle);
    switch (kind) {
    case kWater:
        // If no empty cell is near, findNearest() returns the cell itself, which is algae already,
        // so nothing changes. The event is reported all the same.
        soil.set(soil.findNearest(cell, kSpread, kEmpty), kAlgae);
        mGround.report(GroundEvent::AlgaeGrew, kind, point);
        break;
    case kPoison:
        soil.set(cell, kEmpty);
        mGround.report(GroundEvent::AlgaeDied, kind, point);
        break;
    case kOoze:
        soil.set(cell, mGround.rules.petrified);
        // Up to 17 cells turn per particle: this one and the 16 nearest. It has to be set before
        // the search: once no algae is left nearby, findNearest() returns it, and setting it again
        // does no harm.
        for (int i = 0; i < kPetrifiedAtOnce; ++i)
            soil.set(soil.findNearest(cell, kSpread, kAlgae), mGround.rules.petrified);
        mGround.report(GroundEvent::AlgaePetrified, kind, point);
        break;
    default:
        break;
    }
}

void SoilContact::_meetWall(int particle, GridCell cell) {
    FluidSimulation& fluid = mGround.fluid;
    const Soil& soil = mGround.soil;
    const Wall* wall = _wallFor(particle, cell);
    Vector2& position = fluid.position(particle);
    // _wallFor() may have moved the particle, so the contact is looked up at its present position
    // and not taken from `cell`.
    const Soil::Contact contact = soil.contactAt(soil.grid().getCellAtPosition(position));
    // Not where it was put back into the open: soil would hang in the air.
    if (fluid.dryness(particle) >= 1 &&
        (contact == Soil::Contact::Wall || contact == Soil::Contact::Inside)) {
        _deposit(particle);
        return;
    }
    if (const Vector2 normal = wall ? wall->normal() : Vector2();
        wall && dot(normal, position - wall->start) < kWallDistance) {
        // A particle beyond an end of the wall is put next to that end, not on the extended line.
        const float along = std::clamp(dot(wall->direction, position - wall->start), 0.0f, wall->length);
        const Vector2 speed = position - fluid.previous(particle);
        // Above 0 the particle is already moving away from the wall and keeps its speed. Otherwise
        // only the part along the wall stays whole: with the wall along (1, 0), a speed of (0.3,
        // -0.5) becomes (0.3, 0.1).
        const float into = dot(normal, speed);
        position = wall->start + wall->direction * along + normal * kWallDistance;
        // It slides on, and hardly comes back from the wall.
        const Vector2 kept =
            into > 0 ? speed : wall->direction * dot(wall->direction, speed) - normal * (into * kBounce);
        fluid.previous(particle) = position - kept;
    }
    if (fluid.kindOf(particle) == kOoze)
        _heat(cell);
}

// The wall of its cell. A particle deep in the soil goes back the way it came: to the wall that it passed, or
// to where it was in the open; then there is no wall left to meet.
const Wall* SoilContact::_wallFor(int particle, GridCell cell) {
    constexpr int kMemory = 4;
    const Soil& soil = mGround.soil;
    FluidSimulation& fluid = mGround.fluid;
    if (soil.contactAt(cell) == Soil::Contact::Wall)
        return &soil.wallAt(cell);
    Vector2 before;
    // Goes back frame by frame until a cell is not inside the soil. In a cell without a wall, the
    // particle is put down at rest, as both positions become the same.
    for (int frames = 0; frames < kMemory; ++frames) {
        before = fluid.trail(particle, frames);
        cell = soil.grid().getCellAtPosition(before);
        if (soil.contactAt(cell) == Soil::Contact::Wall)
            return &soil.wallAt(cell);
        if (soil.contactAt(cell) != Soil::Contact::Inside) {
            fluid.position(particle) = fluid.previous(particle) = before;
            return nullptr;
        }
    }
    const int near = soil.wallCellNear(cell);
    // A particle that is about to dry is not led to a neighbouring wall but stays in the soil,
    // where _meetWall() can deposit it. With a drying rate of 0.6, this starts at a dryness of
    // 0.99.
    const bool nearlyDry = fluid.dryness(particle) >= 1 - kFluidKinds[fluid.kindOf(particle)].dryingRate / 60;
    if (near >= 0 && !nearlyDry)
        return &soil.wallAt(soil.grid().cellOf(near));
    // Puts the particle at its oldest known place with the whole way since then as its speed. From
    // 1 to 3, for example, previous becomes -1 and position 1, which is a speed of 2. The order
    // matters, since the first line still needs the old position.
    fluid.previous(particle) = before * 2 - fluid.position(particle);
    fluid.position(particle) = before;
    return nullptr;
}

// Dried mud fills the open cell that it came from.
void SoilContact::_deposit(int particle) {
    FluidSimulation& fluid = mGround.fluid;
    const FluidType kind = fluid.kindOf(particle);
    const Grid& grid = mGround.soil.grid();
    const Vector2 point = fluid.position(particle);
    // The search starts in the particle's cell and runs towards its previous one, so the mud lands
    // on the side it came from.
    const GridCell cell = mGround.soil.findAlongLine(
        grid.getCellAtPosition(point), grid.getCellAtPosition(fluid.previous(particle)), kEmpty);
    mGround.soil.depositAround(cell, fluid.baked(particle) ? kFluidKinds[kind].bakedDeposit
                                                           : kFluidKinds[kind].deposit);
    fluid.removeParticle(particle);
    mGround.report(GroundEvent::Dried, kind, point);
}

void SoilContact::_heat(GridCell centre) {
    Soil& soil = mGround.soil;
    for (int dx = -1; dx <= 1; ++dx)
        for (int dy = -1; dy <= 1; ++dy) {
            const GridCell cell = {centre.column + dx, centre.row + dy};
            if (!soil.grid().contains(cell))
                continue;
            std::uint8_t& heat = soil.heatOf(cell);
            // Adds 3 in the centre, 2 beside it and 1 at the corners. Dirt in the centre thus
            // burns at the 12th contact, when its heat reaches 36.
            heat = std::uint8_t(heat + 3 - std::abs(dx) - std::abs(dy));
            if (heat > kBurning && soil.at(cell) == kDirt) {
                soil.set(cell, kEmpty);
                mGround.report(GroundEvent::DirtBurnt, kOoze, soil.grid().getCellCenter(cell));
            }
        }
}

}
