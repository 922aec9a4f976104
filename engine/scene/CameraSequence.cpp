/*
 * Works through a list of steps, each of which waits, moves the camera and holds it; mElapsed only
 * counts while the camera isn't moving. update() gives the camera its commands but doesn't run
 * them, so Camera::update() must be called as well, or isMoving() stays true and the sequence gets
 * no further.
 */
#include "engine/scene/CameraSequence.h"

#include "engine/core/Assert.h"
#include "engine/scene/Camera.h"

namespace Tessaro {

void CameraSequence::setCamera(Camera* camera) {
    TESSARO_ASSERT(camera);
    mCamera = camera;
    mFirstPosition = camera->getPosition();
    mFirstSize = camera->getSize();
}

void CameraSequence::update(float dt) {
    if (mSteps.empty() || mCamera->isMoving())
        return;
    const Step& step = mSteps.front();
    if (!mStarted && mElapsed >= step.delay) {
        if (step.linear)
            mCamera->moveToLinear(step.position, step.duration);
        else
            mCamera->moveTo(step.position, step.duration);
        mCamera->zoomToWidth(step.width, step.duration);
        mStarted = true;
        mElapsed = 0;
    } else if (mStarted && mElapsed >= step.hold) {
        // This destroys the element that `step` refers to, so it must not be used from here on.
        mSteps.pop_front();
        mStarted = false;
        mElapsed = 0;
    } else {
        mElapsed += dt;
    }
}

void CameraSequence::jumpTo(Vector2 position, Vector2 size) {
    mCamera->setPosition(position);
    mCamera->setSize(size);
}

void CameraSequence::reset() {
    // Must come first, because the camera refuses a new position or size while it has commands.
    stop();
    jumpTo(mFirstPosition, mFirstSize);
}

void CameraSequence::stop() {
    mSteps.clear();
    mStarted = false;
    mElapsed = 0;
    if (mCamera)
        mCamera->clearCommands();
}

void CameraSequence::finish(bool atOnce) { mCamera->finishCommands(atOnce); }

bool CameraSequence::isBusy() const { return !mSteps.empty() || (mCamera && mCamera->isMoving()); }

}
