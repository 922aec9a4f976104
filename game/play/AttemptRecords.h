#pragma once

#include <string>

namespace Fluvo {

struct Stage;

// What attempts leave behind: the player's progress, and the energy they cost.
class AttemptRecords {
public:
    explicit AttemptRecords(Stage& stage) : mStage(stage) {}

    void attemptBegins() { ++mAttempts; }
    void close();     // what was not finished leaves no trace, but is counted for a bonus challenge
    void saveWin();   // all of it is kept when this returns

    void chargePlay();   // once while the screen stands
    void chargeRetry();

private:
    void _saveLevel(const std::string& id);
    void _countBonusChallenge(int id);

    Stage& mStage;
    int mAttempts = 0;   // since the last record
    int mWins = 0;
    bool mIsPlayCharged = false;
};

}
