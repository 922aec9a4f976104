#pragma once

#include "engine/core/Lifetime.h"
#include "game/world/FluidFate.h"
#include "game/world/LevelRules.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Fluvo {

enum ChallengeType : int;
class InteractiveObject;
class LevelObjects;
class Outlook;
class Spout;
class StarSeed;
struct LevelStart;

// The referee of one attempt. The world tells it what happens; it tells whether the level is won or lost.
class LevelChallenges {
public:
    enum FailKind { NotFailed = 0, OutOfFluid = 1, WrongFluid = 2 };   // 2 and more: plus the FluidType
    static constexpr float kThirst = 20;                               // drops that a friend needs
    static constexpr float kMostForGubbo = 30;   // he drinks on; the others have enough then
    struct Goal {
        const Spout* spout;
        float filled = 0;
        float required = kThirst;
        float capacity = kThirst;
        bool hasWrongFluid = false;
    };

    LevelChallenges(const LevelStart& start, const LevelRules& rules, Outlook& outlook, Character character);

    // A level without goals has no referee: it is never won nor lost.
    void setUp(const std::vector<Spout*>& goals, const LevelObjects& objects);
    void update(float dt);

    bool isWon() const;
    bool hasFailed() const { return mHasFailed; }   // counts more than won
    int getFailKind() const { return mFailKind; }
    // What has become of the fluid that the friend wanted.
    FluidFate::Kind getFate() const { return mFate; }
    struct Loss {   // for the statistics
        std::string type;
        const char* why = nullptr;   // null: they hear nothing of it
    };
    const Loss& getLoss() const { return mLoss; }
    const std::vector<Goal>& getGoals() const { return mGoals; }
    int countLacking() const;                                  // drops, of all goals
    bool isHarmful(FluidType kind) const;                      // to the friend
    int goalOverflow() const;                                  // what the goals took beyond their need
    int takeNewSips() { return std::exchange(mNewSips, 0); }   // of the friend, since the last question

    // By the rows of icons: 0 to 2 for steam, water and poison, each kind of special duck three more, notes
    // 12. -1: all. No more than 10.
    int countCollectedDucks(int category = -1) const;
    int countLostDucks(int category = -1) const;
    bool hasLostItsTune() const;   // a note was filled before its turn
    int countDucks(int category = -1) const;
    bool lacksDucks() const;        // that it takes to win
    bool lacksExplosions() const;   // the same
    void updateDuckKinds();         // after ducks have changed

    std::optional<float> getSecondsLeft() const {
        return mSecondsLeft;
    }   // none: it takes as long as it takes
    void passTime(float dt) {
        if (mSecondsLeft)
            *mSecondsLeft -= dt;
    }

    // What happens. The goal lets in as much as is answered.
    int onFluidReachedGoal(const Spout& goal, FluidType kind, int amount);
    void onDuckEvent(const StarSeed& duck, bool isCollected);   // or else lost
    void onSwitchUsed(const InteractiveObject& object);
    void onSpoutUsed(const Spout& spout);
    void onBalloonPopped(const InteractiveObject& balloon, bool byFinger);
    void onExplosion();
    void onMixingExplosion();
    void onTouch();             // that digs
    bool allowsTouch() const;   // one more
    void onOozeTouchedAlgae();

private:
    struct Duck {
        Tessaro::LivePtr<StarSeed> duck;
        int category;
        bool isCollected = false;
        bool isLost = false;
    };
    template <class Match> int _countDucks(int category, Match match) const;
    bool _isJudging() const;   // a challenge that has begun and is not lost yet
    int _countExplosions(const LevelRules::Explosions& rule) const;
    bool _isAllLost() const;   // of the fluids that are to be lost
    ChallengeType _challenge() const;
    void _fail(const char* message);
    void _checkExplosions(const char* message);
    void _countGoals(float dt);
    int _countSips() const;
    void _watchSupply(float dt);
    void _giveLastDrop(float dt);
    void _judgeWin(float dt);
    std::string _describeMode() const;

    const LevelStart& mStart;
    const LevelRules& mRules;
    Outlook& mOutlook;
    const Character mCharacter;
    std::vector<Goal> mGoals;
    std::vector<Duck> mDucks;

    bool mHasBegun = false;   // what happens while a level is built breaks no rule
    bool mIsWon = false;
    bool mHasFailed = false;
    int mFailKind = NotFailed;
    FluidFate::Kind mFate = FluidFate::RanOut;
    Loss mLoss;
    std::optional<float> mSecondsLeft;
    float mSinceWon = 0;
    bool mIsJudged = false;   // what a challenge asks for at its end

    std::optional<float> mGrace;   // seconds, from the first time that no fluid seems to be left
    int mSips = 0;                 // while the friend is full, at night
    float mLastSipTime = 0;
    float mSinceGoal = 0;     // the last drop that a goal took
    float mRushOutTime = 0;   // a duck rush scrolls, and finds more

    int mDucksCollected = 0, mDucksLost = 0, mExplosions = 0, mMixingExplosions = 0, mTouches = 0;
    int mNextNote = 0;

    int mNewSips = 0;
};

}
