#pragma once

#include "engine/core/Color.h"
#include "game/data/Kinds.h"
#include "game/ground/Grid.h"

#include <vector>

namespace Fluvo {

class FluidSimulation;

// The visible shape of a fluid, as triangle strips in world units: a soft comet for each particle, stretched
// along its way. The comets are drawn over each other into a separate texture, where they merge into one
// body.
class FluidShape {
public:
    struct Vertex {
        Vector2 position;
        Vector2 texture;   // position in the picture of a round blob
    };
    // How much a comet adds to each channel of the field.
    struct Strength {
        Tessaro::Color cold, normal, hot;
    };

    // Leaves out particles outside the view and those of a shower. A comet reaches back to where its particle
    // was `trail` frames ago.
    void build(const FluidSimulation& fluid, FluidType kind, const AABB& view, int trail,
               const Strength& strength);

    const std::vector<Vertex>& comets() const { return mComets; }
    // For each vertex of the comets; empty if all have the normal strength.
    const std::vector<Tessaro::Color>& strengths() const { return mStrengths; }
    // Returns a triangle strip of rectangles that cover all comets without overlap. `share`: the part of each
    // comet's radius that has to be covered.
    const std::vector<Vector2>& cover(float share);
    bool empty() const { return mComets.empty(); }

private:
    void _addComet(Vector2 head, Vector2 middle, Vector2 tail, float radius);

    struct Spine {
        AABB box;
        float radius;
    };

    std::vector<Vertex> mComets;
    std::vector<Tessaro::Color> mStrengths;
    std::vector<Spine> mSpines;   // of the comets
    std::vector<int> mColdOnes;   // particles; their comets come last, so that warmer ones don't hide them
    std::vector<Vector2> mCover;
    Grid mTiles;                          // they divide the view
    std::vector<std::uint8_t> mTouched;   // by tile
};

}
