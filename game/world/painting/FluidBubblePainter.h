#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/ground/FluidSimulation.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

// Draws the bubbles in water and poison. Some drift with the fluid and rise, others appear where streams
// collide. Bubbles have no effect on the fluids.
class FluidBubblePainter {
public:
    explicit FluidBubblePainter(const AABB& bounds);

    void update(const FluidSimulation& fluid, float dt);   // call it once per drawn frame
    void draw(Tessaro::SpriteBatch& batch) const;

private:
    struct Cell {
        Vector2 speed;   // sum of the speeds of its particles
        int count[kFluidTypeCount];
    };

    void _survey(const FluidSimulation& fluid);
    void _drift(const FluidSimulation& fluid);
    void _rise();
    void _splash(const FluidSimulation& fluid, float dt);
    Cell& _cellAt(Vector2 position) {
        return mCells[std::size_t(mGrid.indexOf(mGrid.getCellAtPosition(position)))];
    }

    Grid mGrid;
    std::vector<Cell> mCells;
    Tessaro::ParticleSystem mBubbles;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mTextures;
    std::vector<int> mClashing;
    std::vector<int> mNear;
    float mSecondsToRise = 0;
};

}
