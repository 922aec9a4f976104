#pragma once

#include "engine/core/SharedPtr.h"
#include "game/world/painting/GroundEdge.h"

namespace Tessaro {
class PropertyList;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelCamera;
class Soil;

// Draws the sky and the edge of the ground above a level, and the lower edge of the ground if the level's
// bottom is in view. Each level sets which edges it has.
class Sky {
public:
    void load(bool isNight);
    void levelBuilt(const Tessaro::PropertyList& level);   // "ShowTopEdge", "ShowBottomEdge", "EdgeTexture"
    void update(float dt) { mTime += dt; }
    GroundEdge getEdge(const LevelCamera& camera) const;
    void draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const;
    // Draws lamps above the soil at night. A lamp disappears when the soil below its hook is dug away.
    void drawLamps(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const;

private:
    Tessaro::SharedPtr<Tessaro::Texture> mPicture;
    Tessaro::SharedPtr<Tessaro::Texture> mHole;
    Tessaro::SharedPtr<Tessaro::Texture> mRock;
    Tessaro::SharedPtr<Tessaro::Texture> mLamp;   // null by day
    float mTime = 0;
    float mHook = 0;
    bool mHasTop = false;
    bool mHasBottom = true;
};

}
