#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

// The upper edge of a level's ground, and the sky behind it. The lowest part of the picture repeats the sky,
// and is transparent where the ground is.
struct GroundEdge {
    // Heights of the picture's two parts, in pixels: the sky with the edge of the ground, and the sky alone.
    static constexpr float kRows = 200, kAirRows = 80;
    static constexpr float kRim = 4;   // pixels by which the soil's dark outline extends beyond the soil

    // The outline of dirt runs on this far into the edge, in world units. The sides of shafts begin there.
    static constexpr float kJoint = 1.6f;

    Tessaro::SharedPtr<Tessaro::Texture> picture;   // null: no edge is drawn
    Tessaro::AABB level;                            // the area of the soil
    float width = 0;                                // of the picture, in world units

    float pixel() const;                                  // in world units
    void drawGround(Tessaro::SpriteBatch& batch) const;   // behind the edge
    void draw(Tessaro::SpriteBatch& batch) const;
    void drawBelow(Tessaro::SpriteBatch& batch) const;   // ground and edge upside down, below the level
    // Draws only the sky, down to the ground's uneven edge.
    void drawAir(Tessaro::SpriteBatch& batch, float left, float right) const;

private:
    void _drawGround(Tessaro::SpriteBatch& batch, float end, float up) const;
    void _draw(Tessaro::SpriteBatch& batch, float end, float up) const;
};

}
