/*
 * Ends an attempt and times what follows. update() runs each frame: it judges until the attempt is
 * decided, then counts down to the results or to what follows a loss. _judge() starts either
 * _celebrate() or _mourn(), which set the timers that update() uses, and then moves the camera.
 * After a win the ducks are counted again in each frame, so late drops still matter. reset() has
 * to come before a new level, or a forced win and a pending joy would carry over.
 */
#include "game/play/Outcome.h"

#include "engine/sound/SoundManager.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelScore.h"
#include "game/data/progress/Achievements.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/AudioSettings.h"
#include "game/objects/Algae.h"
#include "game/play/Demands.h"
#include "game/play/Stage.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

namespace {

constexpr float kMusicVolume = 0;   // of the music during a jingle, 0 to 1
constexpr float kMusicBehindSorrow = 1 / 3.0f;
constexpr float kSecondsToResults = 3.25f;
constexpr float kSecondsToGrumbosResults = 5.5f;
constexpr float kGrumbosDelay = 1.2f;
constexpr float kSecondsAfterLoss = 2.5f;
constexpr float kSecondsOnWay = 0.5f;   // of the view, to the friend or to what lost the level
constexpr float kSecondsAtCause = 0.8f;
constexpr float kLeastJoy = 1;       // seconds before a tap can end the celebration
constexpr float kMostForDucks = 2;   // seconds that a duck may delay the results

constexpr int kMysteryJingle = 136;
constexpr int kFewDucksJingle[kCharacterCount] = {130, 132, 134};
constexpr int kDucksJingle[kCharacterCount] = {131, 133, 135};
constexpr int kLossSound[kCharacterCount] = {650, 651, 652};
constexpr int kMysteryLossSound = 653;

}

// A failure is tested first, so it beats a win in the same frame, even a forced one. If neither
// has happened, the function leaves before it touches the camera.
void Outcome::_judge() {
    const LevelChallenges& referee = mStage.world->challenges();
    if (referee.hasFailed()) {
        mStage.attempt.lose(referee.getLoss());
        _mourn();
    } else if (referee.isWon() || mIsForced) {
        // The strokes are kept at this moment, for keepFeats(); lines dug during the celebration
        // don't count.
        mStrokes = mStage.world->fingers().getStrokeCount();
        mStage.attempt.win(_countDucks());
        // Steam that a finger kept from the ducks must not wake them after the win.
        for (const auto& object : mStage.world->objects().all())
            object->stopSinking();
        if (_mustDucksSleep())   // water that still flows must not wake them after the win
            mStage.world->objects().setAllDucksFlag(false);
        _celebrate();
    } else {
        return;
    }
    // In a duck rush the camera stays where it is.
    if (mStage.attempt.level().type == kDuckRush)
        return;
    const Vector2 friendly = mStage.world->getFocus();
    // If there is a fatal place, the view stops there for 0.8 seconds on its way to the friend.
    if (const auto& cause = referee.getFatalPlace())
        mStage.camera.moveVia(*cause, kSecondsAtCause, friendly, kDistance, kSecondsOnWay);
    else
        mStage.camera.moveTo(friendly, kDistance, kSecondsOnWay);
}

Outcome::Next Outcome::update(float dt, bool isHeld) {
    Attempt& attempt = mStage.attempt;
    if (!attempt.isDecided())
        _judge();
    // Once the phase is Told, the timers stand still, so the same end isn't announced again.
    if (!attempt.isDecided() || attempt.phase() == Attempt::Phase::Told)
        return Next::Nothing;
    // Ducks may still fill up during the celebration, so the count is brought up to date until the
    // results appear.
    if (attempt.isWon())
        attempt.win(_countDucks());
    // The delay passes below 0 just once, and a negative one is skipped, so the friend rejoices
    // once. A delay of 0 is due at the first frame: 0 - 0.016 is negative.
    if (mJoyDelay >= 0 && (mJoyDelay -= dt) < 0)
        _rejoice();
    mTimeLeft -= dt;
    mTimeShown += dt;
    // This is called in every frame and not inside the condition, where `isHeld` would skip it and
    // the pause between drops would be measured wrongly.
    const bool isDuckDrinking = _isDuckDrinking(dt);
    // Holding stops the countdown at exactly 0, which isn't over yet. With 0.01 seconds left and a
    // frame of 0.016, it would be -0.006 but becomes 0. The first frame without a hold takes it
    // below 0 and ends the wait.
    if (isHeld || (isDuckDrinking && attempt.isWon() && mTimeForDucks > 0))
        mTimeLeft = std::max(mTimeLeft, 0.0f);
    // The two seconds for ducks are used up only while the results wait at 0, not during the
    // normal celebration. After that, a drinking duck can't delay them any longer.
    if (mTimeLeft == 0)
        mTimeForDucks -= dt;
    return mTimeLeft >= 0 ? Next::Nothing : attempt.isWon() ? Next::Results : Next::AfterLoss;
}

// True if a duck is being filled: it will soon be full, and should count.
bool Outcome::_isDuckDrinking(float dt) {
    constexpr float kBetweenSips = 1;   // longest pause between two drops, in seconds
    int sips = 0;
    for (const auto& duck : mStage.world->objects().ducks())
        sips += duck ? duck->getCollected() : 0;
    // exchange() stores the new sum and returns the old one. If both are equal, the pause grows by
    // this frame; any change, even a smaller sum, starts it again at 0.
    mSinceSip = std::exchange(mSips, sips) == sips ? mSinceSip + dt : 0;
    // Without a drop in any duck the answer is false, so empty ducks delay nothing.
    return sips > 0 && mSinceSip < kBetweenSips;
}

void Outcome::hurry() {
    const LevelChallenges& referee = mStage.world->challenges();
    // A lost duck can't be filled any more, so it counts as done: with 3 ducks, 2 full and 1 lost
    // are enough. A level without ducks is done at once.
    const bool areDucksDone =
        referee.countCollectedDucks() + referee.countLostDucks() >= referee.countDucks();
    // The time is set to 0 and not below, so the next update() ends the wait, unless something
    // holds the results.
    if (mStage.attempt.phase() == Attempt::Phase::Won && mTimeShown > kLeastJoy && areDucksDone)
        mTimeLeft = 0;
}

void Outcome::_playFriend(const char* group) const {
    if (LevelFriend* friendly = mStage.world->getFriend())
        friendly->play(group);
}

void Outcome::_rejoice() const {
    _playFriend("Win");
    if (mStage.world->character() == kGrumbo)   // he eats all the moss
        mStage.world->objects().forEach<Algae>([](Algae& moss) { moss.releaseAllCells(); });
}

// Sets all the timers for a win. Grumbo rejoices 1.2 seconds later than the others, so his results
// come later too, after 5.5 seconds instead of 3.25.
void Outcome::_celebrate() {
    const bool isGrumbo = mStage.world->character() == kGrumbo;
    mTimeLeft = isGrumbo ? kSecondsToGrumbosResults : kSecondsToResults;
    mJoyDelay = isGrumbo ? kGrumbosDelay : 0;
    mTimeShown = 0;
    mTimeForDucks = kMostForDucks;
    auto* sounds = Tessaro::SoundManager::getInstancePtr();
    const LevelDescription& level = mStage.attempt.level();
    if (level.type == kDuckRush)
        sounds->playMusic(GameSettings::kRushWonMusic);
    else
        sounds->playJingle(level.isMystery()   ? kMysteryJingle
                           : mStage.ducks <= 1 ? kFewDucksJingle[level.character]
                                               : kDucksJingle[level.character],
                           kMusicVolume);
}

// The time for ducks isn't set here, because update() looks at a drinking duck only after a win.
void Outcome::_mourn() {
    mTimeLeft = kSecondsAfterLoss;
    const LevelDescription& level = mStage.attempt.level();
    Tessaro::SoundManager::getInstancePtr()->playJingle(
        level.isMystery() ? kMysteryLossSound : kLossSound[level.character], kMusicBehindSorrow);
    _playFriend(_getSorrow());
}

const char* Outcome::_getSorrow() const {
    const int kind = mStage.world->challenges().getFailKind();
    // The kinds for a wrong fluid follow each other in the order of the fluids: WrongFluid + 1
    // gives 1, which is "WaterFail" below. Other kinds of failure give a number outside the table
    // and get the plain "Fail".
    const int fluid = kind - LevelChallenges::WrongFluid;
    if (kind == LevelChallenges::OutOfFluid)
        return "OutOfFluidFail";
    if (fluid < 0 || fluid >= kFluidTypeCount)
        return "Fail";
    constexpr const char* kOf[kFluidTypeCount] = {"", "WaterFail", "PoisonFail", "OozeFail", "MudFail"};
    return mStage.world->character() == kGubbo ? "WrongFluidFail" : kOf[fluid];
}

// True in challenges where no duck may be filled.
bool Outcome::_mustDucksSleep() const {
    // The kind of challenge counts only if the level is a challenge level, so the type is tested
    // first.
    const LevelDescription& level = mStage.attempt.level();
    return level.type == kChallengeLevel && (level.challenge == kZeroDuck || Demands(*mStage.world).noDuck);
}

// Returns how many ducks the player gets for the win. A melody counts as all ducks or none. If no duck may be
// filled, the win counts as all ducks.
int Outcome::_countDucks() const {
    constexpr int kAll = 3;
    const LevelDescription& level = mStage.attempt.level();
    const int ducks = mStage.world->challenges().countCollectedDucks();
    // A forced win gets every possible duck, but a mystery level still gets the ducks that were
    // really filled.
    if (mIsForced && !level.isMystery())
        return level.ducksPossible;
    if (level.type != kChallengeLevel)
        return ducks;
    // With 2 of 3 notes the melody gives 0 ducks, with 3 of 3 it gives 3.
    if (level.challenge == kFerraChallenge)
        return ducks == mStage.world->challenges().countDucks() ? kAll : 0;
    return _mustDucksSleep() ? kAll : ducks;
}

// These are the ducks really filled, not the result of _countDucks(). So a forced win, or one with
// sleeping ducks, adds no ducks that nobody filled. Call it after the win, as the strokes are kept
// only then.
void Outcome::keepFeats() {
    const Attempt& attempt = mStage.attempt;
    if (!attempt.level().isTestPlay())
        GameSettings::rememberFeats({.isRush = attempt.level().type == kDuckRush,
                                     .ducks = mStage.world->challenges().countCollectedDucks(),
                                     .ducksPossible = attempt.level().ducksPossible,
                                     .strokes = mStrokes,
                                     .retries = attempt.getRetries(),
                                     .seconds = int(attempt.getSeconds()),
                                     .par = mStage.world->getParSeconds(),
                                     .overflow = mStage.world->challenges().goalOverflow()});
}

// Empty: the level has no big duck.
std::optional<bool> Outcome::_isBigDuckWon() const {
    const LevelChallenges& referee = mStage.world->challenges();
    constexpr int kFirst = 3 * StarSeed::Mega;   // the first category of big ducks
    // The first category with a duck in the level decides; the other ones aren't looked at after
    // that.
    for (const int category : {kFirst, kFirst + 1, kFirst + 2})
        if (referee.countDucks(category) > 0)
            return referee.countCollectedDucks(category) > 0;
    return {};
}

LevelResult Outcome::describe() const {
    const Attempt& attempt = mStage.attempt;
    const LevelDescription& level = attempt.level();
    const LevelRules& rules = mStage.world->getRules();
    const float seconds = attempt.getSeconds();
    const int par = mStage.world->getParSeconds();
    const int overflow = mStage.world->challenges().goalOverflow();
    // The score is computed from whole seconds, while the result keeps the exact time.
    // `secondsLeft` is cut towards 0 and may be negative: with a par of 20 and 25.5 seconds it is
    // -5.
    const auto score = GameSettings::computeLevelScore(int(seconds), par, attempt.getDucks(), overflow);
    LevelResult result = {.level = level.choice,
                          .ducks = attempt.getDucks(),
                          .timePoints = score.time,
                          .duckPoints = score.ducks,
                          .overflowPoints = score.overflow,
                          .seconds = seconds,
                          .secondsLeft = int(float(par) - seconds),
                          .type = level.type,
                          .character = mStage.world->character(),
                          .areDucksAsleep = _mustDucksSleep(),
                          .guest = int(attempt.guest),
                          .collectible = attempt.getCollectible(),
                          .isBonus = rules.isBonus};
    if (level.type == kChallengeLevel && level.challenge == kDuckSwap)
        result.duckKind = rules.duckCategory.value_or(kGubbo);
    // In other levels the value stays empty, just as in a level without a big duck.
    if (level.type == kNormalLevel && !level.isMystery())
        result.isBigDuckWon = _isBigDuckWon();
    return result;
}

}
