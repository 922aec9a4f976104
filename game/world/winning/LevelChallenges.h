#pragma once

#include "engine/core/Lifetime.h"
#include "game/objects/Mishap.h"
#include "game/world/winning/FluidFate.h"
#include "game/world/winning/LevelRules.h"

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
struct Thirst;

// Decides whether an attempt is won or lost. The world reports what happens in the level.
class LevelChallenges {
public:
    // If the friend got a wrong fluid, the value is WrongFluid plus the FluidType.
    enum FailKind { NotFailed = 0, OutOfFluid = 1, WrongFluid = 2 };
    static constexpr float kThirst = 20;   // drops that a friend needs
    // Gubbo goes on drinking up to this number; the others stop at kThirst.
    static constexpr float kMostForGubbo = 30;
    struct Goal {
        const Spout* spout;
        float filled = 0;
        float required = kThirst;
        float capacity = kThirst;
        bool hasWrongFluid = false;
    };

    LevelChallenges(const LevelStart& start, const LevelRules& rules, Outlook& outlook, Character character);

    // A level without goals can't be won.
    void setUp(const std::vector<Spout*>& goals, const LevelObjects& objects);
    void update(float dt);

    bool isWon() const;
    bool hasFailed() const { return mHasFailed; }   // then the level is lost, even if isWon() is true
    int getFailKind() const { return mFailKind; }
    // Which fluid the friend or a duck wanted but can't get, and what happened to it.
    FluidType getMissingFluid() const { return mMissing; }
    FluidFate::Kind getFate() const { return mFate; }
    struct Loss {   // for the statistics
        std::string type;
        const char* why = nullptr;   // null: it isn't reported
    };
    const Loss& getLoss() const { return mLoss; }
    // Where the duck or the forbidden thing is that lost the level. None: it was lost for another reason.
    const std::optional<Tessaro::Vector2>& getFatalPlace() const { return mFatalPlace; }
    const std::vector<Goal>& getGoals() const { return mGoals; }
    bool hasSupplied() const;                          // some fluid has got to a goal
    std::vector<Thirst> findThirsts() const;           // who must still drink to win
    int countServed() const;                           // drops that the friend has got
    int countLacking() const;                          // drops that all goals still need
    bool isIgnoring() const { return mIgnores > 0; }   // steam is at a goal that doesn't take any
    bool isTooEarly() const;                           // the friend has drunk, but ducks have to do so first
    bool isHarmful(FluidType kind) const;              // to the friend
    int goalOverflow() const;                          // drops that the goals took beyond their need
    int takeNewSips() { return std::exchange(mNewSips, 0); }   // drops for the friend since the last call

    // `category` is 3 * StarSeed::Kind + FluidType, or 12 for notes. -1: all ducks. The result is 10 at most.
    int countCollectedDucks(int category = -1) const;
    int countLostDucks(int category = -1) const;
    Mishap getMishap() const { return mMishap; }   // of the last lost duck
    bool hasNoteOutOfTurn() const;
    int countDucks(int category = -1) const;
    bool lacksDucks() const;        // ducks are missing that are needed to win
    bool lacksExplosions() const;   // explosions are missing that are needed to win
    void updateDuckKinds();         // call it after ducks have changed

    std::optional<float> getSecondsLeft() const { return mSecondsLeft; }   // none: there is no time limit
    void passTime(float dt) {
        if (mSecondsLeft)
            *mSecondsLeft -= dt;
    }

    // Call these when something happens. onFluidReachedGoal() returns how many drops then pour over the
    // friend. 0: the goal refuses the fluid.
    int onFluidReachedGoal(const Spout& goal, FluidType kind, int amount);
    void onDuckEvent(const StarSeed& duck, bool isCollected);   // false: it was lost
    void onSwitchUsed(const InteractiveObject& object);
    void onSpoutUsed(const Spout& spout);
    void onBalloonPopped(const InteractiveObject& balloon, bool byFinger);
    void onExplosion();
    void onMixingExplosion();
    void onTouch();   // a finger has begun to dig or to use a tool
    bool allowsAnotherTouch() const;
    void onOozeTouchedAlgae(Tessaro::Vector2 place);

private:
    struct Duck {
        Tessaro::LivePtr<StarSeed> duck;
        int category;
        bool isCollected = false;
        bool isLost = false;
    };
    template <class Match> int _countDucks(int category, Match match) const;
    bool _isJudging() const;   // a challenge has begun, and isn't lost yet
    int _countExplosions(const LevelRules::Explosions& rule) const;
    bool _isAllLost() const;   // nothing is left of the fluids in LevelRules::fluidsToLose
    ChallengeType _challenge() const;
    void _judgeDuck(Duck& duck, bool isCollected);
    void _fail(const char* message, std::optional<Tessaro::Vector2> place = {});
    void _checkExplosions(const char* message);
    void _countGoals(float dt);
    void _watchSupply(float dt);
    bool _needsAllDucks() const;   // every duck that isn't lost
    void _giveLastDrop(float dt);
    void _judgeWin(float dt);
    std::string _describeMode() const;

    const LevelStart& mStart;
    const LevelRules& mRules;
    Outlook& mOutlook;
    const Character mCharacter;
    std::vector<Goal> mGoals;
    std::vector<Duck> mDucks;

    bool mHasBegun = false;   // false while the level is built, when events can't break rules
    bool mIsWon = false;
    bool mHasFailed = false;
    int mFailKind = NotFailed;
    FluidType mMissing;
    FluidFate::Kind mFate = FluidFate::RanOut;
    Loss mLoss;
    std::optional<Tessaro::Vector2> mFatalPlace;
    std::optional<float> mSecondsLeft;
    float mSinceWon = 0;
    bool mIsJudged = false;   // whether the rules that are checked after the win were checked

    std::optional<float> mGrace;   // seconds until the level is lost; set when it seems lost
    float mSinceFull = 0;          // seconds since all goals are full, but not all ducks
    float mSinceGoal = 0;          // seconds since a goal took a drop
    float mIgnores = 0;            // seconds until isIgnoring() is false, unless more fluid comes
    float mRushOutTime = 0;        // seconds without enough fluid; a duck rush isn't lost at once

    int mDucksCollected = 0, mDucksLost = 0, mExplosions = 0, mMixingExplosions = 0, mTouches = 0;
    int mNextNote = 0;
    Mishap mMishap = Mishap::WrongFluid;

    int mNewSips = 0;
};

}
