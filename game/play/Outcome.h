#pragma once

#include <optional>

namespace Fluvo {

struct LevelResult;
struct Stage;

// The end of an attempt: decides whether it was won or lost, plays sounds and animations, waits for them, and
// collects the data for the results.
class Outcome {
public:
    enum class Next { Nothing, Results, AfterLoss };
    static constexpr float kDistance = 0.6f;   // of the camera from the friend; see LevelCamera::moveTo()

    explicit Outcome(Stage& stage) : mStage(stage) {}

    void reset() { mJoyDelay = -1, mIsForced = false; }   // for a new level
    void forceWin() { mIsForced = true; }                 // with all ducks; for developers
    Next update(float dt, bool isHeld);                   // `isHeld`: the results have to wait
    void hurry();   // call it after a tap; does nothing while a duck can still be filled
    LevelResult describe() const;
    void keepFeats();   // saves what counts for achievements

private:
    void _judge();
    void _celebrate();
    void _rejoice() const;
    void _mourn();
    void _playFriend(const char* group) const;
    const char* _getSorrow() const;
    bool _mustDucksSleep() const;
    int _countDucks() const;
    std::optional<bool> _isBigDuckWon() const;
    bool _isDuckDrinking(float dt);

    Stage& mStage;
    bool mIsForced = false;
    int mStrokes = 0;       // lines that the player dug before the win
    float mTimeLeft = 0;    // seconds until the results or the next try
    float mTimeShown = 0;   // seconds since the end was decided
    int mSips = 0;          // drops in ducks that aren't full yet
    float mSinceSip = 0;
    float mTimeForDucks = 0;
    float mJoyDelay = -1;   // seconds until the friend rejoices; negative: not due
};

}
