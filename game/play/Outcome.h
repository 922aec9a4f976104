#pragma once

#include "engine/core/PropertyList.h"

namespace Fluvo {

class AttemptRecords;
struct Stage;

// How an attempt ends: what is heard and seen when the level is won or lost, how long that takes, and what
// the results say.
class Outcome {
public:
    enum class Next { Nothing, Results, AfterLoss };
    static constexpr float kDistance = 0.6f;   // from which the friend is seen then

    explicit Outcome(Stage& stage) : mStage(stage) {}

    void reset();                         // a level was set up
    Next update(float dt, bool isHeld);   // the results wait while something holds them

    bool isDecided() const { return mVerdict != Verdict::None; }
    bool isWon() const { return mVerdict == Verdict::Won; }

    // Keeps what was reached, and answers with what the results screen shows of it.
    Tessaro::PropertyList closeWon(AttemptRecords& records);

private:
    enum class Verdict { None, Won, Lost };

    Verdict _judge() const;
    void _celebrate();
    void _rejoice() const;
    void _mourn();
    void _playFriend(const char* group) const;
    const char* _getSorrow() const;
    void _adjustDucks() const;

    Stage& mStage;
    Verdict mVerdict = Verdict::None;
    float mTimeLeft = 0;    // until it goes on
    float mJoyDelay = -1;   // of a friend who takes his time; below 0: no joy to come
};

}
