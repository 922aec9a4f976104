#pragma once

#include <string>

namespace Fluvo {

struct Stage;

// What attempts leave behind: the player's progress, the energy they cost, and what is told of them.
class AttemptRecords {
public:
    explicit AttemptRecords(Stage& stage) : mStage(stage) {}

    void attemptBegins();
    void update(float dt);   // while it is played
    void close();            // what was not finished leaves no trace, but is counted for a bonus challenge
    void saveWin();          // all of it is kept when this returns

    void giveUp();   // with the retry button
    void lose() { mTimesGivenUp = 0; }
    void retry();
    void tellDuration();   // since it was told last

private:
    void _saveLevel(const std::string& id);
    void _countBonusChallenge(int id);

    Stage& mStage;
    int mAttempts = 0;   // since the last record
    int mWins = 0;
    bool mIsPlayCharged = false;   // once while the screen stands
    float mSeconds = 0;
    int mTimesGivenUp = 0;   // since the last loss
    int mRetries = 0;        // since the last win
};

}
