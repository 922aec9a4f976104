#pragma once

#include "engine/core/Vector2.h"

#include <deque>

namespace Tessaro {

class Camera;

// Shows a level before it is played: a list of places for one camera. Each step waits its delay, moves and
// zooms there, and when the camera has arrived it stays for `hold` seconds.
class CameraSequence {
public:
    struct Step {
        Vector2 position;
        float width = 1;   // of what is seen
        float duration = 0;
        float delay = 0;
        float hold = 0;
        bool linear = false;
    };

    // It must outlive the sequence. Its view now is the one that reset() restores.
    void setCamera(Camera* camera);
    void addStep(const Step& step) { mSteps.push_back(step); }

    void update(float dt);
    void jumpTo(Vector2 position, Vector2 size);
    void reset();
    void stop();
    void finish(bool atOnce);   // the step that runs, see Camera::finishCommands
    bool isBusy() const;

private:
    Camera* mCamera = nullptr;
    Vector2 mFirstPosition;
    Vector2 mFirstSize = {1, 1};
    std::deque<Step> mSteps;
    bool mStarted = false;   // the front step
    float mElapsed = 0;
};

}
