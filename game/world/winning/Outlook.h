#pragma once

#include "game/world/winning/FluidFate.h"
#include "game/world/winning/FluidSurvey.h"
#include "game/world/winning/Standstill.h"

#include <optional>

namespace Fluvo {

class FriendMood;
class StarSeed;

// Decides whether a level can still be won, and why not. LevelChallenges, the friend's mood, the retry button
// and the messages use it.
//
// It asks a single question: can enough fluid still get to everybody who must drink? LevelChallenges lists
// them, and FluidSurvey answers, depending on what it may take for granted. If too little gets there even
// with luck, the level is lost. If enough does without luck, the level can be won. The reason for a loss, or
// for a friend's worry, is what happened to most of the fluid. If most of it is left, the reason is what
// keeps it from getting there.
class Outlook {
public:
    enum Answer {
        CanBeWon,
        Unknown,   // it depends on luck, or on something that can't be foreseen
        Lost
    };

    Outlook(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
            const FriendMood& friendMood);

    void update(float dt);   // call it in each fixed step until the level is won or lost
    bool isLost() const { return mIsLost; }
    Answer findAnswer();

    // Why somebody can't get enough to drink, and which fluid they want.
    struct Reason {
        FluidFate::Kind fate = FluidFate::RanOut;
        FluidType wanted = kWater;
    };
    Reason findReason();
    // Returns how the wanted fluid turned into the wrong one. RanOut: it didn't, or enough of it is left.
    FluidFate::Kind findReason(FluidType wanted, FluidType wrong);

    // The reason when findAnswer() last wasn't sure that the level can be won.
    const Reason& getTrouble() const { return mTrouble; }
    // A fluid that runs out of the ground, though somebody wants it and hasn't got any for some time.
    std::optional<FluidType> getLeak() const { return mLeak; }
    // True if there is a leak, and the edge of the ground has been dug open. It can't be closed again.
    bool isLeakDug() const { return mIsLeakDug; }
    // True if a source gives the fluid that leaks for ever, or another one that can turn into it.
    bool isLeakEndless() const { return mIsLeakEndless; }
    // What took most of a fluid that somebody wants, though other fluid can still turn into it. RanOut:
    // nothing.
    FluidFate::Kind getSetback() const { return mSetback; }
    bool hasFluid(FluidType kind);   // a drop is left, in the open or in an object
    FluidFate& fates() { return mFates; }
    void onDuckEnded(const StarSeed& duck);
    void setRushView(const FluidSurvey::RushView& view) { mSurvey.setRushView(view); }

private:
    void _lookForWays();
    bool _isOver(float dt);
    std::optional<FluidType> _findLeak() const;
    FluidFate::Kind _findSetback() const;
    bool _hasPool(FluidType kind, int drops) const;
    bool _isEndless(FluidType kind) const;   // a source gives it for ever
    bool _runsPast(const std::vector<Thirst>& thirsts, FluidSurvey::Hope hope) const;
    bool _isEnough(const std::vector<Thirst>& thirsts, const FluidSurvey::Hope& hope) const;
    std::vector<Thirst> _findUnquenchable() const;
    FluidFate::Kind _findLoss(const Thirst& thirst) const;
    FluidFate::Kind _findFate(const std::vector<Thirst>& thirsts) const;
    FluidFate::Kind _findFateInRush(FluidType wanted) const;

    const LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    const FriendMood& mFriendMood;
    FluidFate mFates;
    FluidSurvey mSurvey;
    Standstill mStandstill;
    std::optional<FluidType> mLeak;
    const int mHolesAtStart;   // open cells at the edge of the ground
    bool mIsLeakDug = false, mIsLeakEndless = false;
    FluidFate::Kind mSetback = FluidFate::RanOut;
    bool mRainsByItself = false;   // steam turned to water before the player did anything
    bool mHadOoze = false;
    bool mLacksDriller = false;   // a drilling duck was full before it had dug its way

    bool mIsLost = false;
    bool mLacksFluid = false;   // too little fluid is left in the whole level
    bool mIsOver = false;       // no finger may dig any more, and nothing moves
    float mToCount = 0;         // seconds until mLacksFluid and mIsOver are checked
    float mToLook = 0;          // seconds until the next search for ways
    int mFailedSearches = 0;    // in a row
    float mSinceAnswer = 1000;
    bool mSeemsEnough = true;   // at the last look
    Reason mTrouble;
};

}
