#pragma once

#include "engine/core/Color.h"
#include "game/ground/Outline.h"
#include "game/world/SoftLine.h"

#include <array>
#include <span>
#include <vector>

namespace Fluvo {

class Soil;

// What the player sees of the soil, as triangle strips in world units. The edges run softer than the walls
// that fluid meets.
class SoilShape {
public:
    struct Vertex {
        Vector2 position;
        Vector2 texture;
        Tessaro::Color color;
    };
    // One for each material that has a pattern of its own, from the back to the front.
    struct Layer {
        Material material;
        Tessaro::Color deepest;   // what the veil over the lowest ground leaves
        Outline outline;
        std::vector<Vertex> body;    // the texture is a sheet, as wide as `patternWidth`, that repeats
        std::vector<Vertex> lines;   // v goes across the line
        std::vector<Vertex> caps;    // of rock: what lies on it below the dirt; u goes along, v down
    };

    struct Style {
        float patternWidth;   // until it repeats, in world units
        float lineWidth;
        Tessaro::Color deepestDirt;   // what the veil over the lowest ground leaves of its colours
    };
    explicit SoilShape(const Style& style);

    void build(const Soil& soil);   // after each refresh that found changes
    std::span<const Layer> layers() const { return mLayers; }

private:
    struct Run {   // of cells, side by side, and as many rows down from `top`
        int first, last, top;
    };
    void _fillCells(const Soil& soil, Layer& layer);
    template <class F> void _fillRows(Layer& layer, const Grid& grid, int block, F&& isFilled);
    void _drawEdges(const Soil& soil, Layer& layer);
    void _closeNotches(float cell);                  // of mCorners
    void _addCaps(const Soil& soil, Layer& layer);   // on the line that was softened last
    void _add(std::vector<Vertex>& strip, std::span<const Vertex> piece);
    Vertex _vertex(const Layer& layer, Vector2 position) const;

    float mPatternScale, mLineWidth;
    Vector2 mTopLeft;
    float mHeight = 1;
    std::uint32_t mRevision = 0;
    std::array<Layer, 3> mLayers;
    // Kept for their storage.
    SoftLine mLine;
    std::vector<Vector2> mCorners;
    std::vector<Vertex> mBand, mStroke, mCap;
    std::vector<Run> mRuns, mRunsBelow;
    std::vector<char> mBlocks;
};

}
