#pragma once

#include "game/data/EnergySystem.h"
#include "game/data/LevelDescription.h"
#include "game/objects/StarSeed.h"
#include "game/world/LevelChallenges.h"

#include <string>

namespace Fluvo {

// A player at a level, from their arrival to the results, with every new try on the way. The screen tells
// what happens; the attempt alone decides what is saved, charged and reported, and does each of that once,
// however often it is covered, and whenever it is left.
class Attempt {
public:
    enum class Phase {
        Arriving,   // the level shows itself
        Playing,
        Won,    // saved already; the friend rejoices
        Lost,   // he is sad
        Told    // the results or another try were asked for
    };

    Attempt() = default;
    explicit Attempt(const LevelDescription& level) : mLevel(level) {}

    void arrive();
    void again();      // another try, with what that costs
    void turnBack();   // before play: the level was begun, and costs what it costs

    void play() { mPhase = mPhase == Phase::Arriving ? Phase::Playing : mPhase; }
    void update(float dt, bool hasDug);
    void pick(int collectible);
    void win(int ducks);   // again when more of them come while he rejoices
    void lose(const LevelChallenges::Loss& loss);
    void giveUp();   // with the retry button
    void tell();
    void acceptBonusChallenge();   // of LevelChoice, if it has one

    const LevelDescription& level() const { return mLevel; }
    Phase phase() const { return mPhase; }
    bool isDecided() const { return mIsWon || mIsLost; }
    bool isWon() const { return mIsWon; }
    float getSeconds() const { return mSeconds; }      // until it was won
    bool isFree() const;                               // of energy
    bool isFirstWin() const { return mIsFirstWin; }    // with ducks
    int getRetries() const { return mRetriesOfWin; }   // that the win took
    int getDucks() const { return mDucks; }            // that count
    bool isForBonusChallenge() const { return mIsBonusAccepted; }
    int getCollectible() const { return mCollectible; }   // that was picked up; -1: none

    StarSeed::Kind guest = StarSeed::Normal;   // the special duck that a mystery level is about

private:
    void _begin();
    void _saveWin();
    void _saveDucks(int ducks);
    void _pay(GameSettings::Try which) const;
    void _countBonusChallenge(bool isWon) const;

    LevelDescription mLevel;
    Phase mPhase = Phase::Told;

    // Of this try.
    bool mIsWon = false, mIsLost = false, mIsFirstWin = false;
    float mSeconds = 0;
    int mDucks = 0;
    int mCollectible = -1;

    // Since the arrival.
    bool mIsPlayCharged = false;
    bool mIsBonusAccepted = false;
    float mSecondsToTell = 0;
    int mTimesGivenUp = 0;   // since the last loss
    int mRetries = 0;        // since the last win
    int mRetriesOfWin = 0;
};

}
