#pragma once

namespace Fluvo {

struct Stage;

// A friend who is left waiting has something to say. Where a level names a place at which fluid goes astray,
// `CallAt`, he calls as soon as some gets there.
class IdleTalk {
public:
    explicit IdleTalk(Stage& stage) : mStage(stage) {}

    void levelStarted() { mSilence = 0, mHasCalled = false; }
    void update(float dt);
    void somebodyActs() { mSilence = 0; }
    void playCharacterLine(bool force) const;   // of the one who lives here

private:
    bool _seesStray() const;

    Stage& mStage;
    float mSilence = 0;   // seconds
    bool mHasCalled = false;
};

}
