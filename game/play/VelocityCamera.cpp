/*
 * Moves the camera by its speed plus what acceleration has added, while messages switch it on and
 * off. Stopping keeps the gained speed for the next start, and only a reset clears it.
 */
#include "game/play/VelocityCamera.h"

#include "engine/scene/Camera.h"

#include <cmath>

namespace Fluvo {

void VelocityCamera::update(float dt) {
    if (!mIsActive)
        return;
    mGained += acceleration * dt;
    const float wanted = speed + mGained;
    // The limit brings its own sign, so it must point the same way as the speed.
    mCamera.moveBy({0, (std::abs(wanted) > std::abs(limit) ? limit : wanted) * dt});
}

bool VelocityCamera::messageRx(Tessaro::Message& message) {
    const auto read = [&](const char* key, float& value) {
        value = message.properties.getFloat(key, value);
        return message.properties.keyExists(key);
    };
    switch (message.id) {
    case kStart:
        mIsActive = mHasStarted = true;
        return true;
    case kStop:
        mIsActive = false;
        return true;
    case kReset:
        mGained = 0;
        mIsActive = mHasStarted = false;
        return true;
    case kSetSpeed:
        return read("VelCameraVelocity", speed);
    case kSetAcceleration:
        return read("VelCameraAccel", acceleration);
    }
    return false;
}

}
