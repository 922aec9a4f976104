#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelCamera;

// What lies above the ground.
class Sky {
public:
    void load();
    void draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera) const;   // where it is seen

private:
    Tessaro::SharedPtr<Tessaro::Texture> mPicture;
};

}
