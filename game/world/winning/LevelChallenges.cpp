/*
 * Keeps the score of one attempt and derives from it whether the attempt is won or lost. Events
 * from the world raise counters and can break a challenge's rule at once, while update() judges
 * what needs time: full goals, lack of fluid, the time limit, and the rules that are checked after
 * the win. setUp() has to come first, because goals and ducks that it hasn't listed don't affect
 * the result. Nothing here takes back mHasFailed once it is set.
 */
#include "game/world/winning/LevelChallenges.h"

#include "game/data/levels/ChallengeType.h"
#include "game/objects/Spout.h"
#include "game/objects/StarSeed.h"
#include "game/world/LevelObjects.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/Outlook.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Fluvo {

namespace {

constexpr int kMostDucks = 10;
constexpr float kGraceSeconds = 0.6f;
constexpr float kRushGraceSeconds = 2;
constexpr float kSecondsForDucks = 2;   // to wake up after the friend is full, if they come first
constexpr float kLastDropSeconds = 3;   // seconds to wait for the last missing drop

FluidType wantedBy(Character character) {
    constexpr FluidType kWanted[kCharacterCount] = {kWater, kPoison, kSteam};
    return kWanted[character];
}

// Steam gets everywhere, so it never counts as a wrong fluid: all goals except Ferra's ignore it.
bool refuses(Character character, FluidType kind) { return character != kFerra && kind == kSteam; }

int categoryOf(const StarSeed& duck) {
    return duck.getKind() == StarSeed::Note ? 12 : 3 * duck.getKind() + duck.getAllowedFluid();
}

bool isNamed(const std::vector<std::string>& names, const InteractiveObject& object) {
    return std::find(names.begin(), names.end(), object.getName()) != names.end();
}

}

// Start, rules and outlook are kept as references, so they must outlive this object. mMissing
// begins with the friend's own fluid, which is what a loss through wrong fluid reports.
LevelChallenges::LevelChallenges(const LevelStart& start, const LevelRules& rules, Outlook& outlook,
                                 Character character)
    : mStart(start), mRules(rules), mOutlook(outlook), mCharacter(character), mMissing(wantedBy(character)),
      mSecondsLeft(rules.secondsLeft) {}

// Call it once, since it adds to both lists. Gubbo's goals are full with 20 drops like the others,
// but have room for 30. In a melody, the order of the ducks is the order of the notes.
void LevelChallenges::setUp(const std::vector<Spout*>& goals, const LevelObjects& objects) {
    mHasBegun = true;
    for (const Spout* spout : goals)
        mGoals.push_back({.spout = spout, .capacity = mCharacter == kGubbo ? kMostForGubbo : kThirst});
    if (mStart.type == kDuckRush && !mGoals.empty())
        mGoals.back().required = 1;
    for (const auto& duck : objects.ducks())
        if (duck)
            mDucks.push_back({duck, categoryOf(*duck.get())});
    if (mStart.type == kChallengeLevel && mRules.isMelody)   // each note makes the next one available
        for (std::size_t i = 1; i < mDucks.size(); ++i)
            mDucks[i].duck->setAllowCollect(false);
}

bool LevelChallenges::isWon() const {
    // _judgeWin() makes the same comparison and checks the last rules in that update, so they have
    // been applied when a challenge first reports its win.
    return mIsWon && (mStart.type != kChallengeLevel || mSinceWon > mRules.winWait);
}

bool LevelChallenges::hasSupplied() const {
    return std::any_of(mGoals.begin(), mGoals.end(), [](const Goal& goal) { return goal.filled > 0; });
}

bool LevelChallenges::isHarmful(FluidType kind) const {
    return !refuses(mCharacter, kind) && kind != wantedBy(mCharacter);
}

int LevelChallenges::goalOverflow() const {
    int sum = 0;
    for (const Goal& goal : mGoals)
        // A level may be won before its goals are full.
        sum += int(std::max(goal.filled - goal.required, 0.0f));
    return sum;
}

template <class Match> int LevelChallenges::_countDucks(int category, Match match) const {
    const auto count = std::count_if(mDucks.begin(), mDucks.end(), [&](const Duck& duck) {
        return match(duck) && (category == -1 || category == duck.category);
    });
    return std::min(int(count), kMostDucks);
}

int LevelChallenges::countCollectedDucks(int category) const {
    return _countDucks(category, [](const Duck& duck) { return duck.isCollected; });
}
int LevelChallenges::countLostDucks(int category) const {
    return _countDucks(category, [](const Duck& duck) { return duck.isLost; });
}
int LevelChallenges::countDucks(int category) const {
    return _countDucks(category, [](const Duck&) { return true; });
}

bool LevelChallenges::lacksDucks() const {
    const auto isAsleep = [](const Duck& duck) { return !duck.isCollected; };
    // Expert levels and melodies need every duck, so a single lost one keeps this true for good.
    // For duckCounts, the largest number decides.
    return ((mStart.isExpert || mRules.isMelody) && std::any_of(mDucks.begin(), mDucks.end(), isAsleep)) ||
           std::any_of(mRules.duckCounts.begin(), mRules.duckCounts.end(),
                       [&](int count) { return mDucksCollected < count; });
}

bool LevelChallenges::lacksExplosions() const {
    return std::any_of(
        mRules.explosions.begin(), mRules.explosions.end(),
        [this](const LevelRules::Explosions& rule) { return _countExplosions(rule) < rule.count; });
}

void LevelChallenges::updateDuckKinds() {
    for (Duck& duck : mDucks)
        if (duck.duck)
            duck.category = categoryOf(*duck.duck.get());
}

// A portion is taken whole or not at all: with 19 drops in a goal that holds 20, 2 more are
// refused and nothing is counted. Wrong fluid doesn't fill the goal but marks it, and
// _countGoals() decides later whether that loses the level.
int LevelChallenges::onFluidReachedGoal(const Spout& spout, FluidType kind, int amount) {
    const auto goal =
        std::find_if(mGoals.begin(), mGoals.end(), [&](const Goal& g) { return g.spout == &spout; });
    if (goal == mGoals.end())
        return amount;
    if (refuses(mCharacter, kind)) {
        mIgnores = 1;
        return 0;
    }
    const bool isWanted = kind == wantedBy(mCharacter) && !mHasFailed;
    // Wrong fluid is measured against the need, so a full goal can't be spoiled any more, even if
    // Gubbo still has room.
    if (goal->filled + float(amount) > (isWanted ? goal->capacity : goal->required))
        return isWanted && mIsWon ? amount : 0;   // after the win, fluid still flows in, but no longer counts
    if (isWanted) {
        goal->filled += float(amount);
        mNewSips += amount;
        mSinceGoal = 0;
        return amount;
    }
    if (!goal->hasWrongFluid && !mHasFailed)
        mFailKind = int(WrongFluid) + kind;
    goal->hasWrongFluid = true;
    constexpr int kExtraDrops = 2, kExtraDropsOfWater = 5;   // so that players see what went wrong
    return amount + (kind == kWater ? kExtraDropsOfWater : kExtraDrops);
}

bool LevelChallenges::isTooEarly() const {
    constexpr float kFew = 5;   // drops that may splash there
    const auto hasDrunk = [](const Goal& goal) { return goal.filled > kFew; };
    return lacksDucks() && std::any_of(mGoals.begin(), mGoals.end(), hasDrunk);
}

bool LevelChallenges::hasNoteOutOfTurn() const {
    // Without a lost duck the index isn't used. That matters after the last note, when mNextNote
    // equals the number of ducks.
    return mRules.isMelody && countLostDucks() > 0 && !mDucks[std::size_t(mNextNote)].isLost;
}

bool LevelChallenges::_isJudging() const {
    return mHasBegun && mStart.type == kChallengeLevel && !mHasFailed;
}

void LevelChallenges::onDuckEvent(const StarSeed& duck, bool isCollected) {
    const auto found =
        std::find_if(mDucks.begin(), mDucks.end(), [&](const Duck& d) { return d.duck.get() == &duck; });
    if (found == mDucks.end())
        return;
    const bool hadFailed = mHasFailed;
    _judgeDuck(*found, isCollected);
    // This has to follow _judgeDuck(), because _fail() without a place clears mFatalPlace. The
    // comparison with hadFailed keeps later ducks from replacing the place of the first loss.
    if (mHasFailed && !hadFailed) {
        mFatalPlace = duck.getWorldPosition2D();
        found->duck->stay();
    }
}

void LevelChallenges::_judgeDuck(Duck& ended, bool isCollected) {
    const StarSeed& duck = *ended.duck.get();
    (isCollected ? ended.isCollected : ended.isLost) = true;
    if (!isCollected)
        mMishap = duck.getMishap();
    mOutlook.onDuckEnded(duck);
    const bool isOneOfMany = duck.getKind() == StarSeed::Baby;
    // A mystery level forgives the loss of a Baby duck; an expert level forgives none.
    if (!isCollected && (mStart.isExpert || (mStart.isMystery && !isOneOfMany)))
        mHasFailed = true;
    if (!_isJudging())
        return;
    ++(isCollected ? mDucksCollected : mDucksLost);
    // In challenges where all fluid has to leave the level, the rest of it may fill more ducks after the win.
    // These ducks can't break a rule any more.
    if (mIsJudged || (mIsWon && !mRules.fluidsToLose.empty()))
        return;
    if (mRules.isMelody) {
        if (!isCollected)
            _fail("fail_duck_requirement");
        else if (++mNextNote < int(mDucks.size()) && mDucks[std::size_t(mNextNote)].duck)
            mDucks[std::size_t(mNextNote)].duck->setAllowCollect(true);
        return;
    }
    // The numbers are exact. With 5 ducks and a count of 3, the fourth collected duck loses the
    // level, and so does the third lost one: 5 - 3 = 2 is less than 3, so only two ducks are left.
    for (const int count : mRules.duckCounts)
        if (isCollected ? mDucksCollected > count : int(mDucks.size()) - count < mDucksLost) {
            _fail(isCollected ? "success_duck_requirement" : "fail_duck_requirement");
            return;
        }
}

void LevelChallenges::onSwitchUsed(const InteractiveObject& object) {
    if (_isJudging() && isNamed(mRules.untouchedSwitches, object))
        _fail("activate_switch", object.getWorldPosition2D());
}

void LevelChallenges::onSpoutUsed(const Spout& spout) {
    if (_isJudging() && isNamed(mRules.untouchedSpouts, spout))
        _fail("", spout.getWorldPosition2D());
}

void LevelChallenges::onBalloonPopped(const InteractiveObject& balloon, bool byFinger) {
    if (!_isJudging())
        return;
    // The first list forbids popping by anything, the second only by a finger. The message tells
    // who popped the balloon, not which list it is on.
    if (isNamed(mRules.unpoppedBalloons, balloon) || (byFinger && isNamed(mRules.notPoppedByFinger, balloon)))
        _fail(byFinger ? "balloon_finger_popped" : "balloon_popped", balloon.getWorldPosition2D());
}

void LevelChallenges::onExplosion() {
    ++mExplosions;
    _checkExplosions("explosion");
}

void LevelChallenges::onMixingExplosion() {
    ++mMixingExplosions;
    _checkExplosions("mixing_explosion");
}

int LevelChallenges::_countExplosions(const LevelRules::Explosions& rule) const {
    return mExplosions + (rule.ignoresMixing ? 0 : mMixingExplosions);
}

void LevelChallenges::_checkExplosions(const char* message) {
    // Only too many explosions lose at once: with a count of 2, the third does. Too few are
    // noticed after the win. Asking _isJudging() for each rule makes the first broken one the only
    // one reported.
    for (const LevelRules::Explosions& rule : mRules.explosions)
        if (_isJudging() && rule.count < _countExplosions(rule))
            _fail(message);
}

void LevelChallenges::onTouch() {
    ++mTouches;
    for (const int count : mRules.touches)
        if (_isJudging() && count < mTouches)
            _fail("touch");
}

bool LevelChallenges::allowsAnotherTouch() const {
    // With a count of 3 this is false from the third touch on, while onTouch() loses the level at
    // the fourth.
    return std::none_of(mRules.touches.begin(), mRules.touches.end(),
                        [this](int count) { return count <= mTouches; });
}

void LevelChallenges::onOozeTouchedAlgae(Tessaro::Vector2 place) {
    if (_isJudging() && mRules.keepsOozeOffAlgae)
        _fail("ooze_touch_algae", place);
}

void LevelChallenges::update(float dt) {
    if (mGrace)
        *mGrace -= dt;
    if (mGoals.empty())
        return;
    if (!mHasFailed && !mIsWon) {
        // The order matters: a last drop given here can win in the same update, and _watchSupply()
        // then doesn't look for missing fluid any more.
        _giveLastDrop(dt);
        _countGoals(dt);
        _watchSupply(dt);
        if (mSecondsLeft && *mSecondsLeft < 0) {
            mHasFailed = true;
            mLoss = {_describeMode(), "out_of_time"};
        }
    }
    if (mIsWon)
        _judgeWin(dt);
}

void LevelChallenges::_countGoals(float dt) {
    const auto isFull = [](const Goal& goal) { return goal.filled >= goal.required; };
    if (std::all_of(mGoals.begin(), mGoals.end(), isFull)) {
        // Where ducks come first, full goals don't win until the ducks are awake. Other challenges
        // are won here, and ducks that are missing count against them in _judgeWin().
        const bool ducksComeFirst = mStart.isExpert || mRules.isMelody;
        if (!ducksComeFirst || !lacksDucks())
            mIsWon = true;
        else if ((mSinceFull += dt) > kSecondsForDucks)
            mHasFailed = true;
    } else if (std::all_of(mGoals.begin(), mGoals.end(),
                           [&](const Goal& goal) { return isFull(goal) || goal.hasWrongFluid; })) {
        // No goal is still waiting, and at least one is spoiled. Subtracting WrongFluid gives back
        // the FluidType that onFluidReachedGoal() stored.
        mHasFailed = true;
        if (mFailKind >= WrongFluid)
            mFate = mOutlook.findReason(mMissing, FluidType(mFailKind - WrongFluid));
    }
}

bool LevelChallenges::_isAllLost() const {
    // An empty list gives true. _judgeWin() relies on that, but _watchSupply() has to test for it
    // first, or else a challenge without such fluids would be won at once.
    return std::none_of(mRules.fluidsToLose.begin(), mRules.fluidsToLose.end(),
                        [&](FluidType kind) { return mOutlook.hasFluid(kind); });
}

int LevelChallenges::countLacking() const {
    float lacking = 0;
    for (const Goal& goal : mGoals)
        lacking += std::max(goal.required - goal.filled, 0.0f);
    return int(std::ceil(lacking));
}

int LevelChallenges::countServed() const {
    float served = 0;
    for (const Goal& goal : mGoals)
        served += goal.filled;
    return int(served);
}

bool LevelChallenges::_needsAllDucks() const {
    // Ducks that have drunk count as left, too. With 5 ducks, one lost and a count of 4, 4 >= 4
    // holds, so none of the others may be lost.
    const auto isLeft = [](const Duck& duck) { return !duck.isLost; };
    const auto left = std::count_if(mDucks.begin(), mDucks.end(), isLeft);
    return mRules.isMelody || mStart.isExpert ||
           std::any_of(mRules.duckCounts.begin(), mRules.duckCounts.end(),
                       [&](int count) { return count >= left; });
}

std::vector<Thirst> LevelChallenges::findThirsts() const {
    std::vector<Thirst> thirsts;
    if (!mRules.fluidsToLose.empty())
        return thirsts;
    for (const Goal& goal : mGoals)
        if (goal.filled < goal.required)
            thirsts.push_back(
                {goal.spout, wantedBy(mCharacter), int(std::ceil(goal.required - goal.filled))});
    // Ducks are listed only when losing one more would lose the level. Those that accept any fluid
    // are left out, as a Thirst names a single kind.
    if (_needsAllDucks())
        for (const Duck& duck : mDucks)
            if (duck.duck && duck.duck->getState() == StarSeed::Collecting && !duck.duck->acceptsAnyFluid())
                thirsts.push_back({duck.duck.get(), duck.duck->getAllowedFluid(), duck.duck->getThirst()});
    return thirsts;
}

void LevelChallenges::_watchSupply(float dt) {
    if (mStart.type == kChallengeLevel && !mRules.fluidsToLose.empty())
        mIsWon = mIsWon || _isAllLost();
    if (mHasFailed || mIsWon)
        return;
    mOutlook.update(dt);
    const bool isOut = mOutlook.isLost();
    // In a rush this clock starts again when there is enough fluid. The first loss takes about 2.6
    // seconds there: 2 on this clock, then 0.6 of grace.
    mRushOutTime = isOut ? mRushOutTime + dt : 0;
    if (!isOut || (mStart.type == kDuckRush && mRushOutTime < kRushGraceSeconds))
        return;
    // Grace is set once and runs on in update(), even if the outlook gets better. A later shortage
    // isn't granted a second one.
    if (!mGrace)
        mGrace = kGraceSeconds;
    if (*mGrace > 0)
        return;
    mHasFailed = true;
    mFailKind = OutOfFluid;
    const Outlook::Reason reason = mOutlook.findReason();
    mFate = reason.fate;
    mMissing = reason.wanted;
    mLoss = {_describeMode(), "out_of_fluid"};
}

// If only one drop is missing for some seconds, it is stuck in the pipe: don't make the player wait for it.
void LevelChallenges::_giveLastDrop(float dt) {
    mSinceGoal += dt;
    mIgnores -= dt;
    // The timers must run before this return, since isIgnoring() depends on mIgnores in all
    // levels. Asking for a normal level also keeps a duck rush with a single goal from being won
    // by waiting: it needs 1 drop, so countLacking() is 1 from the start.
    if (mStart.type != kNormalLevel || mStart.isExpert || mStart.isMystery || countLacking() != 1 ||
        mSinceGoal < kLastDropSeconds)
        return;
    for (Goal& goal : mGoals)
        if (!goal.hasWrongFluid)
            goal.filled = std::max(goal.filled, goal.required);
}

void LevelChallenges::_judgeWin(float dt) {
    if (!_isJudging() || mIsJudged)
        return;
    mSinceWon += dt;
    if (mSinceWon <= mRules.winWait)
        return;
    mIsJudged = true;
    // These rules are judged only once. No message is set, so the reason in mLoss stays null and
    // this loss isn't reported.
    mHasFailed = lacksDucks() || lacksExplosions() || !_isAllLost();
}

ChallengeType LevelChallenges::_challenge() const { return mRules.challenge.value_or(mStart.challenge); }

// Callers ask _isJudging() first, so an earlier reason isn't overwritten. Only the pointer to the
// message is kept, so pass string literals.
void LevelChallenges::_fail(const char* message, std::optional<Tessaro::Vector2> place) {
    mHasFailed = true;
    mFatalPlace = place;
    mLoss = {challengeTypeToAnalyticsName(_challenge()), message};
}

std::string LevelChallenges::_describeMode() const {
    return mStart.type == kDuckRush         ? "duckrush"
           : mStart.type == kChallengeLevel ? challengeTypeToNameKey(_challenge())
                                            : characterToString(mStart.character);
}

}
