/*
 * Keeps the cells of a patch in a list with a limit, and gives them up from its end when poison or
 * ooze arrives, reporting each one to the level.
 */
#include "game/objects/Algae.h"

#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"

#include <algorithm>

namespace Fluvo {

Algae::Algae(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Algae, position, scale, angle) {
    mIsOn = false;
}

void Algae::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    // A negative count would become huge as std::size_t.
    mMost = std::size_t(std::max(p.getInt("AlgaeCount", int(mMost)), 0));
}

bool Algae::addCell(GridCell cell) {
    if (mCells.size() >= mMost)
        return false;
    mCells.push_back(cell);
    // False doesn't mean that the cell was refused: with a limit of 3, the third call stores its
    // cell and returns false.
    return mCells.size() < mMost;
}

bool Algae::handleParticle(FluidSimulation& fluid, int particle, int) {
    const FluidType kind = fluid.kindOf(particle);
    if (kind != kPoison && kind != kOoze)
        return false;
    _release(kind == kOoze ? mCells.size() : 1, kind == kOoze);
    return true;
}

void Algae::_release(std::size_t count, bool byOoze) {
    for (count = std::min(count, mCells.size()); count > 0; --count) {
        const GridCell cell = mCells.back();
        mCells.pop_back();
        if (mLevel)
            mLevel->algaeEaten(*this, cell, byOoze);
    }
}

}
