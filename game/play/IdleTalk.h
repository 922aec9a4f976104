#pragma once

#include "engine/core/Vector2.h"

#include <optional>

namespace Fluvo {

struct Stage;

// Lets the friend talk when nothing happens for a while. The level's property "CallAt" can be a place that
// fluid reaches only if it flows the wrong way. The friend then talks as soon as fluid is there.
class IdleTalk {
public:
    explicit IdleTalk(Stage& stage) : mStage(stage) {}

    void levelStarted() { mSilence = 0, mHasCalled = false; }
    void update(float dt);
    void somebodyActs() { mSilence = 0; }
    void stop();   // also hides what the friend is saying
    void playCharacterLine(bool force) const;

private:
    bool _seesStray() const;
    std::optional<Tessaro::Vector2> _findPlace() const;

    Stage& mStage;
    float mSilence = 0;   // seconds
    bool mHasCalled = false;
};

}
