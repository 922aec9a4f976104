#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"
#include "game/world/painting/SoilShape.h"

#include <functional>
#include <span>

namespace Tessaro {
class Texture;
}

namespace Fluvo {

using Tessaro::SharedPtr;

class Soil;

// Draws the ground of a level. It needs the depth test: things behind the ground are drawn later, and cost
// nothing where they are hidden.
class SoilPainter {
public:
    // `patternWidth`: the width after which a pattern repeats, in world units.
    explicit SoilPainter(float patternWidth);
    ~SoilPainter();
    SoilPainter(const SoilPainter&) = delete;
    SoilPainter& operator=(const SoilPainter&) = delete;

    // Sets the pattern of dirt, rock or driller rock.
    void setPattern(Material material, const SharedPtr<Tessaro::Texture>& pattern);
    // The picture on top of rocks; null: none.
    void setCap(const SharedPtr<Tessaro::Texture>& cap) { mCap = cap; }
    void update(const Soil& soil);   // call it once per frame, after Soil::refresh()

    // Draw the bodies first, and their dark lines after the fluids, both with the same matrix.
    // `drawOnDirt` draws things that are only visible on dirt.
    void drawBodies(const std::function<void()>& drawOnDirt) const;
    void drawLines() const;

    // Factor for the colours of dirt at this depth: 0 is the top, 1 the bottom.
    static Tessaro::Color shadeOfDirt(float depth);

private:
    // A part of a strip, whose vertices are near each other.
    struct Piece {
        int first;
        int count;
        Tessaro::AABB box;
    };
    struct Strip {
        unsigned buffer = 0;
        std::span<const SoilShape::Vertex> vertices;
        std::vector<Piece> pieces;
    };
    struct Look {
        SharedPtr<Tessaro::Texture> pattern;
        SharedPtr<Tessaro::Texture> outline;
        Strip body;
        Strip lines;
        Strip caps;
    };
    static void _upload(Strip& strip, const std::vector<SoilShape::Vertex>& vertices);
    static void _drawShadow(const Strip& body);
    static void _drawSeen(const Strip& strip, Tessaro::Vector2 offset);
    static void _draw(const Strip& strip, const SharedPtr<Tessaro::Texture>& texture, float depth);

    SoilShape mShape;
    std::uint32_t mRevision = 0;
    SharedPtr<Tessaro::Texture> mCap;
    std::vector<Look> mLooks;   // one for each layer of the shape
};

}
