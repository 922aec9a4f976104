#pragma once

#include "game/data/levels/LevelDescription.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/objects/StarSeed.h"
#include "game/world/winning/LevelChallenges.h"

#include <string>

namespace Fluvo {

// The player's current attempt at a level. The same object is used for each new try, from the player's
// arrival to the results, because what is paid and logged also depends on the earlier tries. The screen
// reports what happens. The attempt decides what is saved, paid and logged, and does each of these only once,
// no matter how often the level is covered or when it is left.
class Attempt {
public:
    enum class Phase {
        Arriving,   // the level is being presented
        Playing,
        Won,    // the win is saved, and its animation plays
        Lost,   // the animation of the loss plays
        Told    // the end was logged; the results or another try follow
    };

    Attempt() = default;
    explicit Attempt(const LevelDescription& level) : mLevel(level) {}

    void arrive();
    void again();      // starts another try, and pays for it
    void turnBack();   // the player leaves before playing, which costs as much as playing

    void play() { mPhase = mPhase == Phase::Arriving ? Phase::Playing : mPhase; }
    void update(float dt, bool hasDug);
    void pick(int collectible);
    void win(int ducks);   // call it again if more ducks are won before the results
    void lose(const LevelChallenges::Loss& loss);
    void giveUp();                 // call it when the player presses the retry button
    void tell();                   // ends an attempt that is won or lost; logs a win
    void acceptBonusChallenge();   // the one in the LevelChoice, if it has one

    const LevelDescription& level() const { return mLevel; }
    Phase phase() const { return mPhase; }
    bool isDecided() const { return mIsWon || mIsLost; }
    bool isWon() const { return mIsWon; }
    float getSeconds() const { return mSeconds; }   // of this try, without pauses; stops when it is won
    bool canPayForRetry() const;
    bool isPaid() const { return mIsPlayCharged; }     // further tries have another price
    bool isFirstWin() const { return mIsFirstWin; }    // no ducks were won in this level before
    int getRetries() const { return mRetriesOfWin; }   // tries before the win
    int getDucks() const { return mDucks; }
    bool isForBonusChallenge() const { return mIsBonusAccepted; }
    int getCollectible() const { return mCollectible; }   // ID; -1: none was picked up

    StarSeed::Kind guest = StarSeed::Normal;   // the special duck of a mystery level

private:
    void _begin();
    void _saveWin(bool isNew) const;
    void _pay(GameSettings::Try which) const;
    void _countBonusChallenge(bool isWon) const;

    LevelDescription mLevel;
    Phase mPhase = Phase::Told;

    // These belong to one try.
    bool mIsWon = false, mIsLost = false, mIsFirstWin = false;
    float mSeconds = 0;
    int mDucks = 0;
    int mCollectible = -1;

    // These are kept between tries.
    bool mIsPlayCharged = false;
    bool mIsBonusAccepted = false;
    float mUnloggedSeconds = 0;
    int mTimesGivenUp = 0;   // since the last loss
    int mRetries = 0;        // since the last win
    int mRetriesOfWin = 0;
};

}
