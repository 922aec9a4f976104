#pragma once

namespace Fluvo {

struct LevelResult;
struct Stage;

// How an attempt ends: the referee's verdict, what is heard and seen then, how long that takes, and what the
// results say.
class Outcome {
public:
    enum class Next { Nothing, Results, AfterLoss };
    static constexpr float kDistance = 0.6f;   // from which the friend is seen then

    explicit Outcome(Stage& stage) : mStage(stage) {}

    void reset() { mJoyDelay = -1, mIsForced = false; }   // a level was set up
    void forceWin() { mIsForced = true; }                 // with all its ducks, for developers
    Next update(float dt, bool isHeld);                   // the results wait while something holds them
    void hurry();   // whoever taps has seen enough, unless a duck may still drink
    LevelResult describe() const;
    void keepFeats();   // what was special about it

private:
    void _judge();
    void _celebrate();
    void _rejoice() const;
    void _mourn();
    void _playFriend(const char* group) const;
    const char* _getSorrow() const;
    int _countDucks() const;
    bool _isDuckDrinking(float dt);

    Stage& mStage;
    bool mIsForced = false;
    int mStrokes = 0;       // until it was won
    float mTimeLeft = 0;    // until it goes on
    float mTimeShown = 0;   // since it was decided
    int mSips = 0;          // of ducks that aren't full yet
    float mSinceSip = 0;
    float mTimeForDucks = 0;
    float mJoyDelay = -1;   // of a friend who takes his time; below 0: no joy to come
};

}
