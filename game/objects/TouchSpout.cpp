/*
 * Opens a spout while a finger is down and closes it when the finger lifts, with a sound each
 * time.
 */
#include "game/objects/TouchSpout.h"

namespace Fluvo {

namespace {

constexpr int kSoundOpen = 90;
constexpr int kSoundClose = 91;

}

TouchSpout::TouchSpout(Vector2 position, Vector2 scale, float angle) : PouringSpout(position, scale, angle) {
    mIsInteractive = true;
    mIsOn = false;
}

void TouchSpout::touchDown(Vector2) {
    playSound(kSoundOpen);
    mIsOn = true;
}

void TouchSpout::touchUp(Vector2) {
    playSound(kSoundClose);
    mIsOn = false;
}

// Measured from the nearest edge of the shapes: 4.7 still holds the finger, 4.8 doesn't.
bool TouchSpout::keepsFinger(Vector2 position) const {
    constexpr float kHandWidth = 4.8f;   // further away, the finger digs
    return mShapes.nearestEdge(position).distance < kHandWidth;
}

}
