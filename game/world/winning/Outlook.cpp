#include "game/world/winning/Outlook.h"

#include "game/objects/Spout.h"
#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <array>

namespace Fluvo {

namespace {

constexpr float kBetweenCounts = 0.2f, kBetweenLooks = 0.7f;   // seconds
constexpr int kEnoughSearches = 3;   // in a row; a single search may fail while fluid splashes
constexpr int kFew = 5;              // drops; players don't notice so few
constexpr FluidSurvey::Hope kNoLuck{.hasLuck = false};

// Counts the open cells at the edge of the ground, where fluid can leave it.
int countHoles(const Soil& soil) {
    const Grid& grid = soil.grid();
    int holes = 0;
    for (int i = 0; i < grid.count(); ++i) {
        const GridCell cell = grid.cellOf(i);
        const bool isAtEdge = cell.column == 0 || cell.column == grid.columns() - 1 || cell.row == 0 ||
                              cell.row == grid.rows() - 1;
        holes += isAtEdge && soil.at(cell) == kEmpty;
    }
    return holes;
}

}

Outlook::Outlook(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
                 const FriendMood& friendMood)
    : mLevel(level), mChallenges(challenges), mFingers(fingers), mFriendMood(friendMood),
      mSurvey(level, challenges, fingers), mHolesAtStart(countHoles(level.ground.soil)) {}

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
        mSetback = _findSetback();
        mLeak = _findLeak();
        mIsLeakEndless =
            mLeak && std::ranges::any_of(std::array{*mLeak, kWater, kSteam}, [&](FluidType kind) {
                return _isEndless(kind) && mSurvey.canBecome(kind, *mLeak);
            });
        mIsLeakDug = mLeak && countHoles(mLevel.ground.soil) > mHolesAtStart;
        mToCount = kBetweenCounts;
    }
    mToLook -= dt;
    if (mToLook <= 0)
        _lookForWays();
    mIsLost = mLacksFluid || mIsOver || mFailedSearches >= kEnoughSearches;
    mSinceAnswer += dt;
    mFates.update(dt);
    mRainsByItself =
        mRainsByItself || (mFingers.getStrokeCount() == 0 && mFates.has(kSteam, FluidFate::Rained));
}

bool Outlook::_isEndless(FluidType kind) const {
    return std::ranges::any_of(mSurvey.prospects().supplies, [kind](const Prospects::Supply& supply) {
        return supply.kind == kind && supply.drops == Prospects::kEndless;
    });
}

// If fluid has run past everybody for some time, it goes on doing so unless something leads it elsewhere. But
// if some steam has got to the friend before and more comes, some of it will get there, too.
bool Outlook::_runsPast(const std::vector<Thirst>& thirsts, FluidSurvey::Hope hope) const {
    const Prospects& prospects = mSurvey.prospects();
    if ((!mFriendMood.isWaiting() && !mFriendMood.isWorried()) || prospects.hasToolForFingers ||
        prospects.movesByItself || (mChallenges.hasSupplied() && _isEndless(kSteam)))
        return false;
    hope.needsDigging = true;
    // If most of the water has boiled, and its steam has gone past, the rest would go the same way.
    if (!thirsts.empty() && thirsts.front().kind == kSteam && mSurvey.isPast(thirsts.front()) &&
        !mSurvey.isBuried(thirsts.front()) && mSurvey.count(kSteam) > mSurvey.count(kWater))
        hope.only = kSteam;
    return std::ranges::any_of(thirsts, [&](const Thirst& thirst) {
        return mSurvey.findSpare({{thirst.drinker, thirst.kind, kFew}}, hope) < 0;
    });
}

bool Outlook::_isEnough(const std::vector<Thirst>& thirsts, const FluidSurvey::Hope& hope) const {
    constexpr int kToRelieve = 5;   // drops to spare until a worried friend has hope again
    return !_runsPast(thirsts, hope) &&
           mSurvey.findSpare(thirsts, hope) >= (mFriendMood.isWorried() ? kToRelieve : 0);
}

Outlook::Answer Outlook::findAnswer() {
    if (mLevel.rules().tool == FingerTool::Pour)
        return CanBeWon;
    if (mSinceAnswer >= kBetweenLooks) {
        mSinceAnswer = 0;
        mSurvey.look();
        mSeemsEnough = _isEnough(mChallenges.findThirsts(), kNoLuck);
        if (!mSeemsEnough)
            mTrouble = findReason();
    }
    return mIsLost ? Lost : mSeemsEnough ? CanBeWon : Unknown;
}

FluidFate::Kind Outlook::_findSetback() const {
    constexpr float kRains = 3;   // seconds
    // In a rush, it may rain far below the view.
    if (!mFriendMood.isWaiting() || mSurvey.isInRush())
        return FluidFate::RanOut;
    for (const Thirst& thirst : mChallenges.findThirsts()) {
        const int left = mSurvey.count(thirst.kind);
        if (thirst.kind == kSteam && !mRainsByItself && mFates.getRainSeconds() > kRains)
            return FluidFate::Rained;   // it may boil again, and go the same way for ever
        for (const FluidFate::Kind fate : {FluidFate::Rained, FluidFate::RanAway, FluidFate::GotAway})
            if (left < thirst.drops && mFates.has(thirst.kind, fate, std::max(left + 1, kFew)))
                return fate;
    }
    return FluidFate::RanOut;
}

// Whether enough rests in pools, so that it does no harm if some runs away.
bool Outlook::_hasPool(FluidType kind, int drops) const {
    constexpr float kStill = 3;   // units per second
    const FluidSimulation& fluid = mLevel.ground.fluid;
    int resting = 0;
    fluid.forEach(kind,
                  [&](int drop) { resting += !fluid.spent(drop) && fluid.velocity(drop).length() < kStill; });
    return resting >= 2 * drops;   // much of it can stick on the way
}

// Besides the wanted fluid, this looks at water and steam that could still turn into it. Pink water doesn't
// count, because it would have to be cleaned first.
std::optional<FluidType> Outlook::_findLeak() const {
    constexpr float kLeaks = 3, kThirsty = 8;   // seconds
    constexpr float kLongestWay = 6;            // seconds until fluid arrives after a good stroke
    // Once the player has been told of the leak, a stray drop doesn't end it.
    const bool isThirsty =
        mLeak ? mFriendMood.getDroughtSeconds() > kThirsty / 2 : mFriendMood.getThirstySeconds() > kThirsty;
    if (mSurvey.isInRush() || !mLevel.rules().fluidsToLose.empty() || !isThirsty)
        return {};
    if (!mLeak && mFriendMood.getStillSeconds() < kLongestWay)
        return {};
    for (const Thirst& thirst : mChallenges.findThirsts())
        for (const FluidType kind : {thirst.kind, kWater, kSteam})
            if (mFates.getLeakSeconds(kind) > kLeaks && mSurvey.canBecome(kind, thirst.kind) &&
                (kind == kSteam || mLeak ||
                 (mFriendMood.isWaiting() && !_hasPool(kind, thirst.drops) &&
                  !_hasPool(thirst.kind, thirst.drops))))
                return kind;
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
        if (!_isEnough({thirst}, kNoLuck))
            return {thirst};
    return thirsts;
}

Outlook::Reason Outlook::findReason() {
    mSurvey.look();
    const std::vector<Thirst> thirsts = _findUnquenchable();
    if (thirsts.empty())
        return {};
    const FluidType wanted = thirsts.front().kind;
    const FluidFate::Kind fate = mSurvey.isInRush() ? _findFateInRush(wanted) : _findFate(thirsts);
    const bool isPast = fate == FluidFate::Missed || fate == FluidFate::MissedDuck;
    const bool isSteam = fate == FluidFate::GotAway || (isPast && wanted == kSteam);
    return {isSteam && _isEndless(kSteam) ? FluidFate::Astray : fate, wanted};
}

// Returns what took more of the fluid than is left. RanOut: nothing did. While there is enough steam, it
// doesn't matter what happened to water that could have made more. A little pink water could dye the rest, so
// its own loss comes first.
FluidFate::Kind Outlook::_findLoss(const Thirst& thirst) const {
    const int left = mSurvey.count(thirst.kind);
    if (thirst.kind != kSteam || left >= thirst.drops) {
        const FluidFate::Kind most = mFates.findMost(thirst.kind, std::max(left + 1, kFew));
        if (most != FluidFate::RanOut || thirst.kind != kPoison)
            return most;
    }
    return mFates.findMost(thirst.kind, std::max(left + mSurvey.count(kWater) + 1, kFew), true);
}

// Returns what took most of the fluid, or else what keeps the rest from getting there.
FluidFate::Kind Outlook::_findFate(const std::vector<Thirst>& thirsts) const {
    const Thirst& first = thirsts.front();
    const bool isForFriend = std::ranges::any_of(
        mChallenges.getGoals(), [&](const auto& goal) { return goal.spout == first.drinker; });
    if (!isForFriend && mChallenges.countServed() > mChallenges.countLacking())
        return FluidFate::PastDucks;
    if (const FluidFate::Kind loss = _findLoss(first); loss != FluidFate::RanOut)
        return loss;
    if (mSurvey.findSpare(thirsts, {.hasLuck = false, .passesPoison = true, .getsAnywhere = true}) < 0)
        return mSurvey.count(first.kind) >= kFew ? FluidFate::TooLittle : FluidFate::RanOut;
    if (!mChallenges.allowsAnotherTouch() && !mChallenges.hasSupplied() && !mFingers.isDrawing())
        return FluidFate::Lifted;
    const bool lacksOoze = mHadOoze && mSurvey.count(kPoison) > 0;
    if ((mLacksDriller || lacksOoze) && _isEnough(thirsts, {.hasLuck = false, .breaksRock = true}))
        return mLacksDriller ? FluidFate::NoDriller : FluidFate::NoOoze;
    if (_isEnough(thirsts, {.hasLuck = false, .passesPoison = true}))
        return mFates.has(first.kind, FluidFate::Dyed, first.drops) ? FluidFate::Dyed : FluidFate::Threatened;
    if (std::ranges::any_of(mChallenges.findThirsts(), [&](const Thirst& thirst) {
            return thirst.kind == first.kind && mSurvey.isPast(thirst);
        }))
        return !isForFriend && mSurvey.isPast(first) && mChallenges.countCollectedDucks() > 0
                   ? FluidFate::MissedDuck
                   : FluidFate::Missed;
    for (const FluidFate::Kind loss : {FluidFate::Dyed, FluidFate::RanAway, FluidFate::GotAway})
        if (mFates.has(first.kind, loss, int(LevelChallenges::kThirst)))
            return loss;
    return FluidFate::Stuck;
}

// In a rush, the player was too slow if enough fluid could still get to the end, even if some was lost on the
// way. This says nothing about a tap that never runs dry, because it always has more. Gates that wait for a
// button count as closed.
FluidFate::Kind Outlook::_findFateInRush(FluidType wanted) const {
    constexpr int kPlenty = int(LevelChallenges::kThirst);
    const FluidFate::Kind most = mFates.findMost(wanted, kPlenty);
    if (most != FluidFate::RanOut && _isEndless(wanted))
        return most;
    FluidSurvey everywhere(mLevel, mChallenges, mFingers);
    everywhere.look();
    std::vector<Thirst> thirsts = mChallenges.findThirsts();
    thirsts.front().drops = kPlenty;
    if (everywhere.findSpare(thirsts, {.turnsThingsOn = false}) >= 0)
        return FluidFate::LeftBehind;
    if (most != FluidFate::RanOut)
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
