#include "game/world/winning/Outlook.h"

#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kBetweenCounts = 0.1f, kBetweenLooks = 0.7f;   // seconds
constexpr int kEnoughSearches = 3;   // in a row; a single search may fail while fluid splashes

}

Outlook::Outlook(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
                 const FriendMood& friendMood)
    : mLevel(level), mChallenges(challenges), mFingers(fingers), mFriendMood(friendMood),
      mFates(level.character()), mSurvey(level, challenges, fingers) {}

// Whether to check which places fluid can reach. With most tools, fingers can take fluid anywhere, and in a
// duck rush there is no time to dig.
bool Outlook::_hasHeights() const {
    const FingerTool tool = mLevel.rules().tool;
    return !mSurvey.isInRush() && (tool == FingerTool::None || tool == FingerTool::Tap);
}

// Checks whether enough fluid can still reach the goals. There may be plenty, but in places that it can't
// leave.
void Outlook::_lookForWays() {
    constexpr float kFastest = 40, kLongest = 4;   // drops per second, seconds
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = mChallenges.countLacking();
    const int drops =
        survey.canExplode() ? Prospects::kEndless : survey.countReaching(FluidSurvey::WithLuck, lacking);
    mFailedSearches = drops < lacking ? mFailedSearches + 1 : 0;
    // The more fluid there is, the later the next search can be.
    mToLook = std::clamp(float(drops - lacking) / kFastest, kBetweenLooks, kLongest);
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
    const LevelRules& rules = mLevel.rules();
    if (rules.tool == FingerTool::Pour)   // fingers can always pour more fluid
        return;
    if (mSurvey.isInRush())
        mFates.forget(dt);
    const int lacking = rules.fluidsToLose.empty() ? mChallenges.countLacking() : 0;
    mHadOoze = mHadOoze || mLevel.ground.fluid.count(kOoze) > 0;
    mToCount -= dt;
    if (mToCount <= 0 || mLacksFluid || mLevel.ground.fluid.count() < lacking) {
        const FluidSurvey& survey = mSurvey.look();
        mLacksFluid = survey.countWanted() < lacking && survey.countUseful() < lacking;
        mIsOver = _isOver(kBetweenCounts - mToCount);
        mToCount = kBetweenCounts;
    }
    mToLook -= dt;
    if (_hasHeights() && mToLook <= 0 && lacking > 0)
        _lookForWays();
    mIsLost = mLacksFluid || mIsOver || mFailedSearches >= kEnoughSearches;
    mSinceAnswer += dt;
}

Outlook::Answer Outlook::findAnswer() {
    if (mIsLost)
        return Lost;
    if (!mLevel.rules().fluidsToLose.empty())   // whether all of this fluid can leave the level isn't checked
        return Unknown;
    if (mSinceAnswer < kBetweenLooks)
        return mAnswer;
    mSinceAnswer = 0;
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = mChallenges.countLacking();
    const int sure =
        _hasHeights() ? survey.countReaching(FluidSurvey::Surely, lacking) : survey.countUseful();
    const bool canPour = mLevel.rules().tool == FingerTool::Pour;
    mAnswer = canPour || sure >= lacking ? CanBeWon : Unknown;
    return mAnswer;
}

int Outlook::countThirsty() {
    if (mLevel.rules().tool == FingerTool::Pour)
        return 0;
    const FluidSurvey& survey = mSurvey.look();
    int thirsty = 0;
    for (const auto& duck : mLevel.objects.ducks())
        thirsty += duck && duck->getState() == StarSeed::Collecting && !duck->acceptsAnyFluid() &&
                   survey.countUseful(duck->getAllowedFluid()) == 0;
    return thirsty;
}

bool Outlook::hasFluid(FluidType kind) {
    return mLevel.ground.fluid.count(kind) > 0 || mSurvey.look().holds(kind);
}

void Outlook::onDuckEnded(const StarSeed& duck) {
    mLacksDriller = mLacksDriller || duck.travel().hasRockAhead();
}

FluidFate::Kind Outlook::findReason() {
    constexpr int kFew = 5;   // drops; players don't notice so few
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = mChallenges.countLacking(), wanted = survey.countWanted();
    if (!mLacksFluid &&
        !mChallenges.allowsAnotherTouch()) {   // no touch is left: that is the reason, whatever else happened
        const auto& goals = mChallenges.getGoals();
        const bool isDry = std::all_of(goals.begin(), goals.end(),
                                       [](const LevelChallenges::Goal& goal) { return goal.filled == 0; });
        return isDry && !mFingers.isDrawing() ? FluidFate::Lifted : FluidFate::CutOff;
    }
    // In a rush, only the player holds up fluid that has dirt ahead, even if some was lost on the way.
    if (wanted < lacking && !(mSurvey.isInRush() && survey.awaitsDigging()))
        if (const auto most = mFates.findMost(mSurvey.isInRush() ? int(LevelChallenges::kThirst) : lacking);
            most != FluidFate::RanOut)
            return most;
    if (mSurvey.isInRush())
        return _findReasonInRush();
    if (mLacksFluid)
        return wanted > kFew ? FluidFate::TooLittle : FluidFate::RanOut;
    if (mLevel.character() == kFerra && survey.isEscaping())
        return FluidFate::GotAway;
    const bool isBehindRock = survey.countReaching(FluidSurvey::ThroughRock, lacking) >= lacking;
    if (isBehindRock && mLacksDriller)
        return FluidFate::NoDriller;
    return isBehindRock && mHadOoze && survey.count(kPoison) > 0 ? FluidFate::NoOoze : FluidFate::CutOff;
}

FluidFate::Kind Outlook::_findReasonInRush() const {
    FluidSurvey everywhere(mLevel, mChallenges, mFingers);
    if (everywhere.look().countUseful() < mChallenges.countLacking())
        return FluidFate::RanOut;
    return everywhere.isStuck() ? FluidFate::Stuck : FluidFate::LeftBehind;
}

FluidFate::Kind Outlook::findReason(FluidType wrong) {
    const FluidFate::Kind turned = FluidFate::ofTurning(wrong);
    return mFates.has(turned) && mSurvey.look().countUseful() < mChallenges.countLacking()
               ? turned
               : FluidFate::RanOut;
}

}
