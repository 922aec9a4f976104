#pragma once

#include "engine/render/SpriteBatch.h"

namespace Fluvo {

// A turning wheel in the upper right corner, while the player has to wait.
class BusySign {
public:
    void start();   // the sign disappears 2 seconds after the last call
    void stop() { mIsBusy = false; }
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch);
    bool isSeen() const { return mShare > 0; }

private:
    Tessaro::SharedPtr<Tessaro::Texture> mWheel;
    bool mIsBusy = false;
    float mSeconds = 0;   // since the last start()
    float mShare = 0;     // how far it has slid in, 0 to 1
    float mAngle = 0;
};

}
