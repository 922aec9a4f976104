#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class Curve;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelEffects;
class Soil;

// Draws moss and coal. They have no outline; each of their cells has its own tuft or lump.
class SoilGrowthPainter {
public:
    SoilGrowthPainter(const Soil& soil, LevelEffects& effects);

    void followSoil();   // call it whenever Soil::refresh() returns true
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;
    bool hasCoalsIn(const Tessaro::AABB& view) const;

private:
    struct Tuft {
        int cell;
        Tessaro::Vector2 position;
        int picture;
        float size;
        float angle;
        float rate;    // speed at which it sways
        float phase;   // moss grows up to 0.5, then it sways; coal is hottest at 0
        bool cools = false;
    };
    void _add(int cell);
    void _remove(int cell);
    void _glow(Tuft& coal, float dt);
    void _drawMoss(Tessaro::SpriteBatch& batch) const;
    void _drawCoalBeds(Tessaro::SpriteBatch& batch) const;
    void _drawCoals(Tessaro::SpriteBatch& batch) const;
    void _drawGlow(Tessaro::SpriteBatch& batch) const;

    const Soil& mSoil;
    LevelEffects& mEffects;
    std::vector<Tuft> mMoss;
    std::vector<Tuft> mCoals;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mMossPictures;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mCoalPictures;
    Tessaro::SharedPtr<Tessaro::Curve> mGrowing;
};

}
