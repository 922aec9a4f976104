#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

// Where a level's ground ends above, and the sky there. The lowest part of the picture has the same sky once
// more, without any ground in front of it.
struct GroundEdge {
    // Rows of the picture: the sky with the edge of the ground, and how many of them the lowest part repeats.
    static constexpr float kRows = 200, kAirRows = 80;
    static constexpr float kRim = 4;   // pixels that the line beside a shaft or rock reaches out

    Tessaro::SharedPtr<Tessaro::Texture> picture;   // null: nothing is seen there
    Tessaro::AABB level;                            // its soil
    float width = 0;                                // of the picture, in world units

    float pixel() const;                                  // in world units
    void drawGround(Tessaro::SpriteBatch& batch) const;   // behind the edge
    void draw(Tessaro::SpriteBatch& batch) const;
    void drawBelow(Tessaro::SpriteBatch& batch) const;   // ground and edge upside down, below the level
    // The sky above the ground, clear where the ground is.
    void drawAir(Tessaro::SpriteBatch& batch, float left, float right) const;

private:
    void _drawGround(Tessaro::SpriteBatch& batch, float end, float up) const;
    void _draw(Tessaro::SpriteBatch& batch, float end, float up) const;
};

}
