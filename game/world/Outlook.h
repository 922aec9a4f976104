#pragma once

#include "game/world/FluidFate.h"
#include "game/world/FluidSurvey.h"
#include "game/world/Standstill.h"

namespace Fluvo {

class FriendMood;
class StarSeed;

// Can this level still be won? The referee, the friend's mood, the restart button and the messages all ask
// this class. Its answer is "lost" only if nothing that the player may do can help any more.
class Outlook {
public:
    enum Answer {
        CanBeWon,
        Unknown,   // it takes luck, or something that the game can't foresee
        Lost
    };

    Outlook(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
            const FriendMood& friendMood);

    void update(float dt);   // a fixed step, while neither won nor lost
    bool isLost() const { return mIsLost; }
    Answer findAnswer();

    FluidFate::Kind findReason();   // why it is lost
    // Why the friend got the wrong fluid: RanOut unless all of the right one turned into that.
    FluidFate::Kind findReason(FluidType wrong);

    bool hasFluid(FluidType kind);   // a drop is left, or waits in a thing
    FluidFate& fates() { return mFates; }
    void onDuckEnded(const StarSeed& duck);
    void setRushView(const FluidSurvey::RushView& view) { mSurvey.setRushView(view); }

private:
    bool _hasHeights() const;
    void _lookForWays();
    bool _isOver(float dt);
    FluidFate::Kind _findReasonInRush() const;

    const LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    const FriendMood& mFriendMood;
    FluidFate mFates;
    FluidSurvey mSurvey;
    Standstill mStandstill;
    bool mHadOoze = false;
    bool mLacksDriller = false;   // a duck was done before she had dug her way

    bool mIsLost = false;
    bool mIsOut = false;    // too little is left, wherever it is
    bool mIsOver = false;   // nothing happens any more
    float mToCount = 0;     // seconds until these two are checked again
    float mToLook = 0;      // the same for where fluid can get
    int mCutOffLooks = 0;   // one after another that found too little
    float mSinceAnswer = 1000;
    Answer mAnswer = CanBeWon;
};

}
