/*
 * Holds the reactions between one fluid particle and the soil, for a caller that goes through the
 * particles itself. meet() handles the material of a cell, dries() turns a dried particle into
 * soil, and heat() warms the ground until dirt burns away. Which fluids boil or pass through algae
 * is read from the table of fluid kinds. A particle may be gone after meet() or dries(), so its
 * index must not be used further without a check.
 */
#include "game/ground/SoilReactions.h"

#include "game/ground/FluidKind.h"
#include "game/ground/Ground.h"

namespace Fluvo {
namespace {

constexpr int kBurning = 35;   // dirt disappears above this heat

}

// True means that the material has settled the matter, not that the particle is gone: steam gets
// true for coal although nothing happens to it. Rock counts only under the sponge rule, and then
// swallows the particle without an event.
bool SoilReactions::meet(int particle, GridCell cell) {
    switch (mGround.soil.at(cell)) {
    case kCoal:
        _meetCoal(particle, cell);
        return true;
    case kAlgae:
        _meetMoss(particle, cell);
        return true;
    case kRock:
        if (mGround.rules.spongeRock)
            mGround.fluid.removeParticle(particle);
        return mGround.rules.spongeRock;
    default:
        return false;
    }
}

void SoilReactions::_meetCoal(int particle, GridCell cell) {
    const FluidType kind = mGround.fluid.kindOf(particle);
    if (kind == kSteam)
        return;
    const Vector2 point = mGround.fluid.position(particle);
    // A fluid that boils becomes steam and leaves the coal; one that doesn't is used up together
    // with it.
    const bool boils = kFluidKinds[kind].boils;
    if (boils) {
        mGround.fluid.convertParticle(particle, kSteam, 0.01f);
    } else {
        mGround.soil.set(cell, kEmpty);
        mGround.fluid.removeParticle(particle);
    }
    mGround.report(boils ? GroundEvent::Boiled : GroundEvent::CoalDoused, kind, point);
}

void SoilReactions::_meetMoss(int particle, GridCell cell) {
    constexpr int kSpread = 8, kPetrifiedAtOnce = 16;
    Soil& soil = mGround.soil;
    const FluidType kind = mGround.fluid.kindOf(particle);
    const Vector2 point = mGround.fluid.position(particle);
    // This must come before the removal, or fluids that pass would be lost here. Those that
    // neither pass nor have a case below vanish without an event.
    if (kFluidKinds[kind].passesMoss)
        return;
    mGround.fluid.removeParticle(particle);
    switch (kind) {
    case kWater:
        soil.set(soil.findNearest(cell, kSpread, kEmpty), kAlgae);
        mGround.report(GroundEvent::AlgaeGrew, kind, point);
        break;
    case kPoison:
        soil.set(cell, kEmpty);
        mGround.report(GroundEvent::AlgaeDied, kind, point);
        break;
    case kOoze:
        soil.set(cell, mGround.rules.petrified);
        // When no algae is left nearby, findNearest() returns `cell`, which is petrified already,
        // so the remaining rounds change nothing.
        for (int i = 0; i < kPetrifiedAtOnce; ++i)
            soil.set(soil.findNearest(cell, kSpread, kAlgae), mGround.rules.petrified);
        // Must come last, as it judges the algae by the stone that the loop above has made.
        _petrifyCrumbs(cell, kSpread);
        mGround.report(GroundEvent::AlgaePetrified, kind, point);
        break;
    default:
        break;
    }
}

// Algae enclosed by rock would look like a speck, so it becomes rock, too.
void SoilReactions::_petrifyCrumbs(GridCell centre, int reach) {
    Soil& soil = mGround.soil;
    const auto isStone = [&](int column, int row) {
        // Checks the grid first, because at() does not. Cells beyond the edge are not stone, so
        // algae in a corner of the grid has at most two such sides and stays.
        return soil.grid().contains({column, row}) && has(kRocks, soil.at({column, row}));
    };
    for (int row = centre.row - reach; row <= centre.row + reach; ++row)
        for (int column = centre.column - reach; column <= centre.column + reach; ++column) {
            const int sides = isStone(column - 1, row) + isStone(column + 1, row) + isStone(column, row - 1) +
                              isStone(column, row + 1);
            // Three sides are enough, so that pairs vanish too: of two algae cells side by side
            // within rock, the left one has three stone sides and turns first.
            if (sides >= 3 && soil.grid().contains({column, row}) && soil.at({column, row}) == kAlgae)
                soil.set({column, row}, mGround.rules.petrified);
        }
}

// The soil is added around the nearest empty cell between the particle and its previous position.
bool SoilReactions::dries(int particle) {
    // Below a dryness of 1 nothing is touched, and the caller can go on with the particle.
    FluidSimulation& fluid = mGround.fluid;
    if (fluid.dryness(particle) < 1)
        return false;
    const FluidType kind = fluid.kindOf(particle);
    const Grid& grid = mGround.soil.grid();
    // Copied now, because the event is reported after the particle has been removed.
    const Vector2 point = fluid.position(particle);
    const GridCell cell = mGround.soil.findAlongLine(
        grid.getCellAtPosition(point), grid.getCellAtPosition(fluid.previous(particle)), kEmpty);
    mGround.soil.depositAround(cell, fluid.baked(particle) ? kFluidKinds[kind].bakedDeposit
                                                           : kFluidKinds[kind].deposit);
    fluid.removeParticle(particle);
    mGround.report(GroundEvent::Dried, kind, point);
    return true;
}

void SoilReactions::heat(GridCell centre) {
    Soil& soil = mGround.soil;
    for (int dx = -1; dx <= 1; ++dx)
        for (int dy = -1; dy <= 1; ++dy) {
            const GridCell cell = {centre.column + dx, centre.row + dy};
            if (!soil.grid().contains(cell))
                continue;
            std::uint8_t& heat = soil.heatOf(cell);
            // A direct neighbour gains 2 per call, so dirt there holds at 34 after 17 calls and
            // burns at the 18th, with 36.
            heat = std::uint8_t(heat + 3 - std::abs(dx) - std::abs(dy));
            if (heat > kBurning && soil.at(cell) == kDirt) {
                soil.set(cell, kEmpty);
                mGround.report(GroundEvent::DirtBurnt, kOoze, soil.grid().getCellCenter(cell));
            }
        }
}

}
