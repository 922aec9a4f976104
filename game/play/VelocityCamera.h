#pragma once

#include "engine/core/Message.h"

namespace Tessaro {
class Camera;
}

namespace Fluvo {

// Scrolls a camera up or down, faster and faster up to a limit. Messages start, stop and change it.
class VelocityCamera : private Tessaro::MessageReceiver {
public:
    enum Messages { kStart = 1128, kStop = 1129, kReset = 1130, kSetSpeed = 1131, kSetAcceleration = 1132 };

    explicit VelocityCamera(Tessaro::Camera& camera)
        : MessageReceiver(Tessaro::kGameMessages), mCamera(camera) {}

    void update(float dt);
    bool isActive() const { return mIsActive; }
    bool hasStarted() const { return mHasStarted; }

    // World units and seconds; up is positive, also for the limit.
    float speed = 0;
    float acceleration = 0;
    float limit = 0;

private:
    bool messageRx(Tessaro::Message& message) override;

    Tessaro::Camera& mCamera;
    float mGained = 0;   // speed gained by acceleration
    bool mIsActive = false;
    bool mHasStarted = false;
};

}
