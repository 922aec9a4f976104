#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class PropertyList;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelCamera;

// What lies above the ground, and the edge below a level whose end is seen. Levels say which of them they
// have.
class Sky {
public:
    void load();
    void levelBuilt(const Tessaro::PropertyList& level);   // "ShowTopEdge", "ShowBottomEdge"
    void draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera) const;   // where it is seen

private:
    Tessaro::SharedPtr<Tessaro::Texture> mPicture;
    bool mHasTop = false;
    bool mHasBottom = true;
};

}
