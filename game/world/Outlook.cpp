#include "game/world/Outlook.h"

#include "game/ground/Ground.h"
#include "game/objects/StarSeed.h"
#include "game/world/FriendMood.h"
#include "game/world/LevelChallenges.h"
#include "game/world/LevelFingers.h"
#include "game/world/LevelRules.h"
#include "game/world/World.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kBetweenCounts = 0.1f, kBetweenLooks = 0.7f;   // seconds
constexpr int kCutOffLooks = 3;   // what splashes about may lie better in a moment

}

Outlook::Outlook(World& world) : mWorld(world), mFates(world.character()), mSurvey(world) {}

// Tools take fluid wherever the finger goes, and a duck rush has no time to dig.
bool Outlook::_hasHeights() const {
    const FingerTool tool = mWorld.getRules().tool;
    return !mSurvey.isInRush() && (tool == FingerTool::None || tool == FingerTool::Tap);
}

// There may be plenty, but where it can't come from any more.
void Outlook::_lookForWays() {
    constexpr float kFastest = 40, kLongest = 4;   // drops a second, seconds
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = mWorld.challenges().countLacking();
    const int drops =
        survey.canBlast() ? Prospects::kEndless : survey.countReaching(FluidSurvey::WithLuck, lacking);
    mCutOffLooks = drops < lacking ? mCutOffLooks + 1 : 0;
    // The more there is, the longer it takes until too little is left.
    mToLook = std::clamp(float(drops - lacking) / kFastest, kBetweenLooks, kLongest);
}

// After the last line: nothing flows any more, and there is nothing else that a finger could use.
bool Outlook::_isOver(float dt) {
    constexpr float kPatience = 6;   // seconds
    if (mWorld.challenges().allowsTouch() || mWorld.fingers().isDrawing())
        return false;
    const float quiet = std::min(mStandstill.measure(mWorld, dt), mWorld.friendMood().getStillSeconds());
    if (quiet < kPatience || mWorld.fluid().count(kMud) > 0)   // mud dries, and its soil may fall
        return false;
    const FluidSurvey& survey = mSurvey.look();
    return !survey.prospects().hasToolForFingers && !survey.mayMove();
}

void Outlook::update(float dt) {
    const LevelRules& rules = mWorld.getRules();
    if (rules.tool == FingerTool::Pour)   // fingers have more
        return;
    if (mSurvey.isInRush())
        mFates.forget(dt);
    const int lacking = rules.fluidsToLose.empty() ? mWorld.challenges().countLacking() : 0;
    mHadOoze = mHadOoze || mWorld.fluid().count(kOoze) > 0;
    mToCount -= dt;
    if (mToCount <= 0 || mIsOut || mWorld.fluid().count() < lacking) {
        const FluidSurvey& survey = mSurvey.look();
        mIsOut = survey.countWanted() < lacking && survey.countUseful() < lacking;
        mIsOver = _isOver(kBetweenCounts - mToCount);
        mToCount = kBetweenCounts;
    }
    mToLook -= dt;
    if (_hasHeights() && mToLook <= 0 && lacking > 0)
        _lookForWays();
    mIsLost = mIsOut || mIsOver || mCutOffLooks >= kCutOffLooks;
    mSinceAnswer += dt;
}

Outlook::Answer Outlook::findAnswer() {
    if (mIsLost)
        return Lost;
    if (!mWorld.getRules().fluidsToLose.empty())   // nobody checks whether all of it can get out
        return Unknown;
    if (mSinceAnswer < kBetweenLooks)
        return mAnswer;
    mSinceAnswer = 0;
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = mWorld.challenges().countLacking();
    const int sure =
        _hasHeights() ? survey.countReaching(FluidSurvey::Surely, lacking) : survey.countUseful();
    const bool canPour = mWorld.getRules().tool == FingerTool::Pour;
    mAnswer = canPour || sure >= lacking ? CanBeWon : Unknown;
    return mAnswer;
}

bool Outlook::hasFluid(FluidType kind) {
    return mWorld.fluid().count(kind) > 0 || mSurvey.look().holds(kind);
}

void Outlook::onDuckEnded(const StarSeed& duck) {
    mLacksDriller = mLacksDriller || duck.travel().hasRockAhead();
}

FluidFate::Kind Outlook::findReason() {
    constexpr int kFew = 5;   // drops that nobody sees
    const LevelChallenges& referee = mWorld.challenges();
    const FluidSurvey& survey = mSurvey.look();
    const int lacking = referee.countLacking(), wanted = survey.countWanted();
    if (!mIsOut && !referee.allowsTouch()) {   // the line was too short, whatever else happened
        const auto& goals = referee.getGoals();
        const bool isDry = std::all_of(goals.begin(), goals.end(),
                                       [](const LevelChallenges::Goal& goal) { return goal.filled == 0; });
        return isDry && !mWorld.fingers().isDrawing() ? FluidFate::Lifted : FluidFate::CutOff;
    }
    if (wanted < lacking)
        if (const auto most = mFates.findMost(mSurvey.isInRush() ? int(LevelChallenges::kThirst) : lacking);
            most != FluidFate::RanOut)
            return most;
    if (mSurvey.isInRush())
        return _findReasonInRush();
    if (mIsOut)
        return wanted > kFew ? FluidFate::TooLittle : FluidFate::RanOut;
    if (mWorld.character() == kFerra && survey.isEscaping())
        return FluidFate::GotAway;
    const bool isBehindRock = survey.countReaching(FluidSurvey::ThroughRock, lacking) >= lacking;
    if (isBehindRock && mLacksDriller)
        return FluidFate::NoDriller;
    return isBehindRock && mHadOoze && survey.count(kPoison) > 0 ? FluidFate::NoOoze : FluidFate::CutOff;
}

FluidFate::Kind Outlook::_findReasonInRush() const {
    FluidSurvey everywhere(mWorld);
    if (everywhere.look().countUseful() < mWorld.challenges().countLacking())
        return FluidFate::RanOut;
    return everywhere.isStuck() ? FluidFate::Stuck : FluidFate::LeftBehind;
}

FluidFate::Kind Outlook::findReason(FluidType wrong) {
    const FluidFate::Kind turned = FluidFate::ofTurning(wrong);
    return mFates.has(turned) && mSurvey.look().countUseful() < mWorld.challenges().countLacking()
               ? turned
               : FluidFate::RanOut;
}

}
