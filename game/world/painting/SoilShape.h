#pragma once

#include "engine/core/Color.h"
#include "game/ground/Outline.h"
#include "game/world/painting/SoftLine.h"

#include <array>
#include <span>
#include <vector>

namespace Fluvo {

class Soil;

// The visible shape of the soil, as triangle strips in world units. Its edges are smoother than the walls
// that fluid touches.
class SoilShape {
public:
    struct Vertex {
        Vector2 position;
        Vector2 texture;
        Tessaro::Color color;
    };
    // One layer for each material that has its own pattern, from back to front.
    struct Layer {
        Material material;
        Tessaro::Color deepest;   // factor of the colours at the bottom
        Outline outline;
        std::vector<Vertex> body;    // the texture repeats after `patternWidth`
        std::vector<Vertex> lines;   // v goes across the line
        std::vector<Vertex> caps;    // pictures on top of rock, below the dirt; u goes along the line, v down
    };

    struct Style {
        float patternWidth;   // width after which a pattern repeats, in world units
        float lineWidth;
        Tessaro::Color deepestDirt;   // factor of the colours of dirt at the bottom
    };
    explicit SoilShape(const Style& style);

    void build(const Soil& soil);   // call it whenever Soil::refresh() has returned true
    std::span<const Layer> layers() const { return mLayers; }

    // Returns the factor of the colours at a depth from 0, the top, to 1, where it is `deepest`.
    static Tessaro::Color shadeAt(float depth, Tessaro::Color deepest);

private:
    struct Run {   // cells `first` to `last` of several rows, which begin at row `top`
        int first, last, top;
    };
    void _fillCells(const Soil& soil, Layer& layer);
    template <class F> void _fillRows(Layer& layer, const Grid& grid, int block, F&& isFilled);
    void _drawEdges(const Soil& soil, Layer& layer);
    void _closeNotches(float cell);                  // in mCorners
    void _addCaps(const Soil& soil, Layer& layer);   // along the line that was softened last
    void _add(std::vector<Vertex>& strip, std::span<const Vertex> piece);
    Vertex _vertex(const Layer& layer, Vector2 position) const;

    float mPatternScale, mLineWidth;
    Vector2 mTopLeft;
    float mHeight = 1;
    std::uint32_t mRevision = 0;
    std::array<Layer, 3> mLayers;
    // Members only to keep their storage.
    SoftLine mLine;
    std::vector<Vector2> mCorners;
    std::vector<Vertex> mBand, mStroke, mCap;
    std::vector<Run> mRuns, mRunsBelow;
    std::vector<char> mBlocks;
};

}
