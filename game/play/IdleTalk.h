#pragma once

namespace Fluvo {

struct Stage;

// A friend who is left waiting has something to say.
class IdleTalk {
public:
    explicit IdleTalk(Stage& stage) : mStage(stage) {}

    void update(float dt);
    void somebodyActs() { mSilence = 0; }
    void playCharacterLine(bool force) const;   // of the one who lives here

private:
    Stage& mStage;
    float mSilence = 0;   // seconds
};

}
