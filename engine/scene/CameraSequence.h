#pragma once

#include "engine/core/Vector2.h"

#include <deque>

namespace Tessaro {

class Camera;

// Moves a camera from place to place, to show a level before it is played. Each step waits for its delay,
// moves and zooms the camera, and then holds it there for `hold` seconds.
class CameraSequence {
public:
    struct Step {
        Vector2 position;
        float width = 1;   // of the visible part of the world
        float duration = 0;
        float delay = 0;
        float hold = 0;
        bool linear = false;
    };

    // The camera must outlive the sequence. reset() restores the position and size that the camera has now.
    void setCamera(Camera* camera);
    void addStep(const Step& step) { mSteps.push_back(step); }

    void update(float dt);
    void jumpTo(Vector2 position, Vector2 size);
    void reset();
    void stop();
    void finish(bool atOnce);   // finishes the current step, see Camera::finishCommands
    bool isBusy() const;

private:
    Camera* mCamera = nullptr;
    Vector2 mFirstPosition;
    Vector2 mFirstSize = {1, 1};
    std::deque<Step> mSteps;
    bool mStarted = false;   // whether the first step has started
    float mElapsed = 0;
};

}
