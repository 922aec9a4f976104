#pragma once

#include "engine/render/SpriteBatch.h"

namespace Fluvo {

// A wheel that turns in the upper right corner while the player waits for something from outside.
class BusySign {
public:
    void start();   // or go on: who needs it says so again and again
    void stop() { mIsBusy = false; }
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch);
    bool isSeen() const { return mShare > 0; }

private:
    Tessaro::SharedPtr<Tessaro::Texture> mWheel;
    bool mIsBusy = false;
    float mSeconds = 0;   // since it was last started
    float mShare = 0;     // of the way in
    float mAngle = 0;
};

}
