#pragma once

#include "engine/actions/IAction.h"
#include "engine/scene/CameraSequence.h"

namespace Tessaro {

// Moves and zooms the camera of a sequence, and waits until the sequence has no steps left.
class Action_CameraMoveTo : public IAction {
public:
    Action_CameraMoveTo(CameraSequence& sequence, Vector2 target, float width, float duration, bool stopFirst)
        : mSequence(sequence), mStep{.position = target, .width = width, .duration = duration},
          mStopFirst(stopFirst) {}

protected:
    void start(float) override {
        if (mStopFirst)
            mSequence.stop();
        mSequence.addStep(mStep);
    }
    bool step(float) override { return !mSequence.isBusy(); }

private:
    CameraSequence& mSequence;
    CameraSequence::Step mStep;
    bool mStopFirst;
};

}
