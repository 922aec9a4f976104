#pragma once

#include "engine/core/SharedPtr.h"
#include "game/ground/Material.h"

namespace Tessaro {
class PropertyList;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelCamera;
class Soil;

// What lies above the ground, and the edge below a level whose end is seen. Levels say which of them they
// have.
class Sky {
public:
    void load(bool isNight);
    void levelBuilt(const Tessaro::PropertyList& level);   // "ShowTopEdge", "ShowBottomEdge", "EdgeTexture"
    void update(float dt) { mTime += dt; }
    void draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const;
    void drawLamps(Tessaro::SpriteBatch& batch, const LevelCamera& camera) const;   // by night, over the soil

private:
    void _drawEnds(Tessaro::SpriteBatch& batch, const Soil& soil, MaterialSet what,
                   const Tessaro::SharedPtr<Tessaro::Texture>& picture, float pixel) const;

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
