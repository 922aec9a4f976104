#include "game/world/winning/Outlook.h"

#include "game/objects/Spout.h"
#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <numeric>

namespace Fluvo {

namespace {

constexpr float kBetweenCounts = 0.2f, kBetweenLooks = 0.7f;   // seconds
constexpr int kEnoughSearches = 3;   // in a row; a single search may fail while fluid splashes

}

Outlook::Outlook(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
                 const FriendMood& friendMood)
    : mLevel(level), mChallenges(challenges), mFingers(fingers), mFriendMood(friendMood),
      mSurvey(level, challenges, fingers) {}

// Checks whether enough fluid can still reach everybody. There may be plenty, but in places that it can't
// leave.
void Outlook::_lookForWays() {
    constexpr float kFastest = 40, kLongest = 4;   // drops per second, seconds
    const int spare = mSurvey.look().findSpare(mChallenges.findThirsts(), {});
    mFailedSearches = spare < 0 ? mFailedSearches + 1 : 0;
    // The more fluid there is, the later the next search can be.
    mToLook = std::clamp(float(spare) / kFastest, kBetweenLooks, kLongest);
}

// Whether the last line is drawn, nothing flows any more, and there is nothing else that a finger could use.
bool Outlook::_isOver(float dt) {
    constexpr float kPatience = 6;   // seconds
    if (mChallenges.allowsAnotherTouch() || mFingers.isDrawing())
        return false;
    const float quiet = std::min(mStandstill.measure(mLevel.ground, dt), mFriendMood.getStillSeconds());
    if (quiet < kPatience || mLevel.ground.fluid.count(kMud) > 0)   // mud dries, and its soil may fall
        return false;
    const FluidSurvey& survey = mSurvey.look();
    return !survey.prospects().hasToolForFingers && !survey.hasActiveObjects();
}

void Outlook::update(float dt) {
    if (mLevel.rules().tool == FingerTool::Pour)   // fingers can always pour more fluid
        return;
    if (mSurvey.isInRush())
        mFates.forget(dt);
    mHadOoze = mHadOoze || mLevel.ground.fluid.count(kOoze) > 0;
    mToCount -= dt;
    if (mToCount <= 0 || mLacksFluid) {
        mLacksFluid = mSurvey.look().findSpare(mChallenges.findThirsts(), {.getsAnywhere = true}) < 0;
        mIsOver = _isOver(kBetweenCounts - mToCount);
        mToCount = kBetweenCounts;
    }
    mToLook -= dt;
    if (mToLook <= 0)
        _lookForWays();
    mIsLost = mLacksFluid || mIsOver || mFailedSearches >= kEnoughSearches;
    mSinceAnswer += dt;
    mFates.update(dt);
    mLeak = _findLeak();
}

bool Outlook::_hasEndlessSteam() const {
    return std::ranges::any_of(mSurvey.prospects().supplies, [](const Prospects::Supply& supply) {
        return supply.kind == kSteam && supply.drops == Prospects::kEndless;
    });
}

// If fluid has run past everybody for some time, it goes on doing so unless something leads it elsewhere. But
// if some steam has got to the friend before and more comes, some of it will get there, too.
bool Outlook::_runsPast(FluidSurvey::Hope hope) const {
    constexpr int kFew = 5;   // drops that may splash against soil
    const Prospects& prospects = mSurvey.prospects();
    if ((!mFriendMood.isWaiting() && !mFriendMood.isWorried()) || prospects.hasToolForFingers ||
        prospects.movesByItself || (mChallenges.hasSupplied() && _hasEndlessSteam()))
        return false;
    std::vector<Thirst> thirsts = mChallenges.findThirsts();
    for (Thirst& thirst : thirsts)
        thirst.drops = kFew;
    hope.needsDigging = true;
    if (!thirsts.empty() && thirsts.front().kind == kSteam && mSurvey.isPast(thirsts.front()))
        hope.only = kSteam;   // water that boils would go the same way
    return mSurvey.findSpare(thirsts, hope) < 0;
}

bool Outlook::_isEnough(const FluidSurvey::Hope& hope) const {
    constexpr int kToRelieve = 5;   // drops to spare until a worried friend has hope again
    return !_runsPast(hope) &&
           mSurvey.findSpare(mChallenges.findThirsts(), hope) >= (mFriendMood.isWorried() ? kToRelieve : 0);
}

Outlook::Answer Outlook::findAnswer() {
    if (mIsLost)
        return Lost;
    if (mSinceAnswer < kBetweenLooks)
        return mAnswer;
    mSinceAnswer = 0;
    if (mLevel.rules().tool == FingerTool::Pour)
        return mAnswer = CanBeWon;
    mSurvey.look();
    const bool isEnough = _isEnough({.hasLuck = false});
    if (!isEnough)
        mIsThreatened = _isEnough({.hasLuck = false, .passesPoison = true});
    return mAnswer = isEnough ? CanBeWon : Unknown;
}

FluidFate::Kind Outlook::findTrouble() const {
    const FluidFate::Kind trouble = _findTrouble();
    const bool hasPassed = trouble == FluidFate::GotAway || trouble == FluidFate::Missed;
    return hasPassed && _hasEndlessSteam() ? FluidFate::Astray : trouble;
}

FluidFate::Kind Outlook::_findTrouble() const {
    const std::vector<Thirst> thirsts = mChallenges.findThirsts();
    for (const Thirst& thirst : thirsts) {
        // Without luck, a few drops of poison can't dye water. So they are all that is left of it.
        const int spare =
            mSurvey.findSpare({thirst}, {.hasLuck = false, .passesPoison = true, .getsAnywhere = true});
        const int least = spare < 0 ? std::min(mSurvey.count(thirst.kind) + 1, thirst.drops) : thirst.drops;
        const FluidFate::Kind most = mFates.findMost(thirst.kind, least);
        if (mIsThreatened && most != FluidFate::Dyed)
            return FluidFate::Threatened;
        if (most == FluidFate::GotAway && mChallenges.isTooEarly())
            return FluidFate::PastDucks;
        // While there is enough steam, nobody misses water that could have made more.
        const bool isLeft = thirst.kind == kSteam ? spare >= 0 : !mFates.has(thirst.kind, most, spare);
        if (most != FluidFate::RanOut)
            return most == FluidFate::RanAway && isLeft && (thirst.kind == kSteam || mSurvey.isPast(thirst))
                       ? _describeRest(thirst)
                       : most;
    }
    const auto isOfDuck = [this](const Thirst& thirst) { return !_isOfFriend(thirst); };
    return thirsts.empty()                          ? FluidFate::RanOut
           : std::ranges::any_of(thirsts, isOfDuck) ? FluidFate::PastDucks
                                                    : _describeRest(thirsts.front());
}

// Returns what happened to fluid that is still in the level. A stroke may yet free it, so this doesn't say
// that it can't get there.
FluidFate::Kind Outlook::_describeRest(const Thirst& thirst) const {
    return mSurvey.isPast(thirst) ? FluidFate::Missed : FluidFate::Stuck;
}

bool Outlook::hasRained() const {
    const int left = mSurvey.count(kSteam);
    return mFriendMood.isWaiting() &&
           std::ranges::any_of(mChallenges.findThirsts(), [&](const Thirst& thirst) {
               return thirst.kind == kSteam && left < thirst.drops &&
                      mFates.has(kSteam, FluidFate::Rained, thirst.drops);
           });
}

// Whether enough lies in pools, so that nobody misses what runs away.
bool Outlook::_hasPool(const Thirst& thirst) const {
    constexpr float kStill = 3;   // units per second
    const FluidSimulation& fluid = mLevel.ground.fluid;
    int resting = 0;
    fluid.forEach(thirst.kind,
                  [&](int drop) { resting += !fluid.spent(drop) && fluid.velocity(drop).length() < kStill; });
    return resting >= 2 * thirst.drops;   // much of it can stick on the way
}

std::optional<FluidType> Outlook::_findLeak() const {
    constexpr float kLeaks = 3, kThirsty = 8;   // seconds
    constexpr float kLongestWay = 6;            // seconds until fluid arrives after a good stroke
    if (mSurvey.isInRush() || !mLevel.rules().fluidsToLose.empty())
        return {};
    if (!mLeak && mFriendMood.getStillSeconds() < kLongestWay)
        return {};
    for (const Thirst& thirst : mChallenges.findThirsts())
        if (mFates.getLeakSeconds(thirst.kind) > kLeaks && mFriendMood.getThirstySeconds() > kThirsty &&
            (thirst.kind == kSteam || mLeak || (mFriendMood.isWaiting() && !_hasPool(thirst))))
            return thirst.kind;
    return {};
}

bool Outlook::hasFluid(FluidType kind) {
    return mLevel.ground.fluid.count(kind) > 0 || mSurvey.look().holds(kind);
}

void Outlook::onDuckEnded(const StarSeed& duck) {
    mLacksDriller = mLacksDriller || duck.travel().hasRockAhead();
}

// Returns somebody who can't get enough, ducks first, because they have to drink first. If there is enough
// for each alone, but not for all, returns all.
std::vector<Thirst> Outlook::_findUnquenchable() const {
    std::vector<Thirst> thirsts = mChallenges.findThirsts();
    std::ranges::reverse(thirsts);
    for (const Thirst& thirst : thirsts)
        if (mSurvey.findSpare({thirst}, {.getsAnywhere = mLacksFluid}) < 0)
            return {thirst};
    return thirsts;
}

Outlook::Reason Outlook::findReason() {
    mSurvey.look();
    const std::vector<Thirst> thirsts = _findUnquenchable();
    if (thirsts.empty())
        return {};
    return {_findFate(thirsts), _findMissing(thirsts.front().kind)};
}

// If steam is missing because water ran away that could have boiled, returns water.
FluidType Outlook::_findMissing(FluidType wanted) const {
    return wanted == kSteam && mFates.findMost(kSteam, 1) == FluidFate::RanAway ? kWater : wanted;
}

bool Outlook::_isOfFriend(const Thirst& thirst) const {
    return std::ranges::any_of(mChallenges.getGoals(),
                               [&](const auto& goal) { return goal.spout == thirst.drinker; });
}

bool Outlook::_canServeFriend() const {
    std::vector<Thirst> thirsts = mChallenges.findThirsts();
    std::erase_if(thirsts, [this](const Thirst& thirst) { return !_isOfFriend(thirst); });
    return mChallenges.hasSupplied() || mSurvey.findSpare(thirsts, {}) >= 0;
}

// Whether fluid left the level, but only after some of it had got to somebody.
bool Outlook::_wasUsed(FluidFate::Kind fate) const {
    return (fate == FluidFate::RanAway || fate == FluidFate::GotAway) &&
           (mChallenges.hasSupplied() || mChallenges.countCollectedDucks() > 0);
}

// Returns how to say that too little is left, if no single mishap took that much.
FluidFate::Kind Outlook::_describeLack(FluidType wanted, int needed) const {
    constexpr int kFew = 5;   // drops; players don't notice so few
    const int left = mSurvey.count(wanted);
    if (left < needed && mFates.has(wanted, FluidFate::RanAway, needed - left))
        return FluidFate::RanAway;
    return left > kFew ? FluidFate::TooLittle : FluidFate::RanOut;
}

// The reason is the first change that would have saved the level.
FluidFate::Kind Outlook::_findFate(const std::vector<Thirst>& thirsts) const {
    const auto wouldHelp = [&](const FluidSurvey::Hope& hope) {
        return mSurvey.findSpare(thirsts, hope) >= 0;
    };
    const FluidType wanted = thirsts.front().kind;
    if (!mLacksFluid && !mChallenges.allowsAnotherTouch())
        return mChallenges.hasSupplied() || mFingers.isDrawing() ? FluidFate::CutOff : FluidFate::Lifted;
    if (mSurvey.isInRush())
        return _findFateInRush(wanted);
    const int left = mSurvey.count(wanted);
    const int needed = std::accumulate(thirsts.begin(), thirsts.end(), 0,
                                       [](int sum, const Thirst& thirst) { return sum + thirst.drops; });
    const FluidFate::Kind most = mFates.findMost(wanted, needed);
    const bool isForDuck = !_isOfFriend(thirsts.front());
    if (isForDuck && mChallenges.countLacking() == 0)
        return FluidFate::PastDucks;
    if ((left < needed || thirsts.size() > 1) && most != FluidFate::RanOut)
        return most;
    if (mLacksFluid || (thirsts.size() > 1 && left < needed))
        return _describeLack(wanted, needed);
    const bool wasTaken = most != FluidFate::RanOut && !_wasUsed(most);
    if (!wasTaken && isForDuck && _canServeFriend())
        return FluidFate::PastDucks;
    if (wanted == kSteam && mSurvey.isEscaping())
        return FluidFate::GotAway;
    if (wouldHelp({.losesMoss = true}))
        return mFates.has(wanted, FluidFate::Drunk) ? FluidFate::Drunk
               : mFates.has(kSteam, FluidFate::GotAway)
                   ? FluidFate::GotAway   // it could have removed the moss
                   : FluidFate::Stuck;
    const bool isBehindRock = wouldHelp({.breaksRock = true});
    if (isBehindRock && mLacksDriller)
        return FluidFate::NoDriller;
    return isBehindRock && mHadOoze && mSurvey.count(kPoison) > 0 ? FluidFate::NoOoze
           : wasTaken                                             ? most
           : mFates.has(wanted, FluidFate::Dyed, needed)          ? FluidFate::Dyed
           : isForDuck                                            ? FluidFate::PastDucks
                                                                  : FluidFate::CutOff;
}

// In a rush, only the player holds up fluid that could still get to the end, even if some was lost on the
// way. A gate that waits for a button is in the way.
FluidFate::Kind Outlook::_findFateInRush(FluidType wanted) const {
    constexpr int kPlenty = int(LevelChallenges::kThirst);
    FluidSurvey everywhere(mLevel, mChallenges, mFingers);
    everywhere.look();
    std::vector<Thirst> thirsts = mChallenges.findThirsts();
    thirsts.front().drops = kPlenty;
    if (everywhere.findSpare(thirsts, {.turnsThingsOn = false}) >= 0)
        return FluidFate::LeftBehind;
    if (const auto most = mFates.findMost(wanted, kPlenty); most != FluidFate::RanOut)
        return most;
    return everywhere.findSpare(thirsts, {.getsAnywhere = true}) < 0 ? FluidFate::RanOut : FluidFate::Stuck;
}

FluidFate::Kind Outlook::findReason(FluidType wanted, FluidType wrong) {
    mSurvey.look();
    const FluidFate::Kind turned = FluidFate::ofTurning(wrong);
    const std::vector<Thirst> thirsts = mChallenges.findThirsts();
    return mFates.has(wanted, turned) && mSurvey.findSpare(thirsts, {.getsAnywhere = true}) < 0
               ? turned
               : FluidFate::RanOut;
}

}
