#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/ground/FluidSimulation.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

// Bubbles that drift with water and poison and rise in them, and those that streams throw up where they
// clash. They are only seen: fluid never hears of them.
class FluidBubblePainter {
public:
    explicit FluidBubblePainter(const AABB& bounds);

    void update(const FluidSimulation& fluid, float dt);   // once a drawn frame
    void draw(Tessaro::SpriteBatch& batch) const;

private:
    struct Cell {
        Vector2 speed;   // of all its particles together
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
