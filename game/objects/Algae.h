#pragma once

#include "game/ground/Grid.h"
#include "game/objects/InteractiveObject.h"

#include <vector>

namespace Fluvo {

// A patch of algae that blocks the way. Poison removes its cells one by one, ooze removes all of them at
// once.
class Algae : public InteractiveObject {
public:
    Algae(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;

    bool addCell(GridCell cell);   // true: there is room for more
    bool hasRoom() const { return mCells.size() < mMost; }
    void releaseAllCells() { _release(mCells.size(), false); }

private:
    void _release(std::size_t count, bool byOoze);

    std::size_t mMost = 0;
    std::vector<GridCell> mCells;   // the last one is removed first
};

}
