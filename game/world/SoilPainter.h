#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"
#include "game/world/SoilShape.h"

#include <functional>
#include <span>

namespace Tessaro {
class Texture;
}

namespace Fluvo {

using Tessaro::SharedPtr;

class Soil;

// Draws the ground of a level. It needs the depth test: whatever stands behind the ground is drawn after it
// and costs nothing where it is hidden.
class SoilPainter {
public:
    // How far a pattern reaches before it repeats, in world units.
    explicit SoilPainter(float patternWidth);
    ~SoilPainter();
    SoilPainter(const SoilPainter&) = delete;
    SoilPainter& operator=(const SoilPainter&) = delete;

    // Of dirt, rock and driller rock, in this order.
    void setPattern(Material material, const SharedPtr<Tessaro::Texture>& pattern);
    void setCap(const SharedPtr<Tessaro::Texture>& cap) { mCap = cap; }   // that lies on rocks; none: nothing
    void update(const Soil& soil);   // once a frame, after the soil's refresh

    // The bodies first of all, their dark lines when the fluid is there: both with the same matrix.
    void
    drawBodies(const std::function<void()>& drawOnDirt) const;   // what lies in it, and shows nowhere else
    void drawLines() const;

    // What the dark below leaves of a colour, from 0 at the top to 1.
    static Tessaro::Color shadeOfDirt(float depth);

private:
    // So many vertices that lie in one place.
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
    std::vector<Look> mLooks;   // by layer of the shape
};

}
