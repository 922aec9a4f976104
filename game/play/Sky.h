#pragma once

#include "engine/core/SharedPtr.h"
#include "game/world/GroundEdge.h"

namespace Tessaro {
class PropertyList;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelCamera;
class Soil;

// The sky above the ground, and the edge below it. Each level says which of them it has.
class Sky {
public:
    void load(bool isNight);
    void levelBuilt(const Tessaro::PropertyList& level);   // "ShowTopEdge", "ShowBottomEdge", "EdgeTexture"
    void update(float dt) { mTime += dt; }
    GroundEdge getEdge(const LevelCamera& camera) const;
    void draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const;
    // At night, over the soil. A lamp is gone when a shaft opens where it hung.
    void drawLamps(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const;

private:
    Tessaro::SharedPtr<Tessaro::Texture> mPicture;
    Tessaro::SharedPtr<Tessaro::Texture> mHole;
    Tessaro::SharedPtr<Tessaro::Texture> mRock;
    Tessaro::SharedPtr<Tessaro::Texture> mLamp;   // none by day
    float mTime = 0;
    float mHook = 0;
    bool mHasTop = false;
    bool mHasBottom = true;
};

}
