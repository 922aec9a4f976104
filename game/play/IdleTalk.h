#pragma once

namespace Fluvo {

struct Stage;

// Lets the friend talk when nothing happens for a while. A level may name a place where fluid goes the wrong
// way, "CallAt"; then the friend calls as soon as fluid gets there.
class IdleTalk {
public:
    explicit IdleTalk(Stage& stage) : mStage(stage) {}

    void levelStarted() { mSilence = 0, mHasCalled = false; }
    void update(float dt);
    void somebodyActs() { mSilence = 0; }
    void playCharacterLine(bool force) const;   // a line of this level's friend

private:
    bool _seesStray() const;

    Stage& mStage;
    float mSilence = 0;   // seconds
    bool mHasCalled = false;
};

}
