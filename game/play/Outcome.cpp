#include "game/play/Outcome.h"

#include "engine/sound/SoundManager.h"
#include "game/data/CurrentLevel.h"
#include "game/data/LevelProgress.h"
#include "game/data/LevelScore.h"
#include "game/objects/Algae.h"
#include "game/play/AttemptRecords.h"
#include "game/play/PlayEvents.h"
#include "game/play/Stage.h"

#include <algorithm>

namespace Fluvo {

using GameSettings::currentLevel;

namespace {

constexpr float kMusicBehindJoy = 0;   // shares of its volume
constexpr float kMusicBehindSorrow = 1 / 3.0f;
constexpr float kSecondsToResults = 3.25f;
constexpr float kSecondsToGrumbosResults = 5.5f;
constexpr float kGrumbosDelay = 1.2f;
constexpr float kSecondsAfterLoss = 2.5f;

constexpr int kRushJingle = 502;   // a piece of music
constexpr int kMysteryJingle = 136;
constexpr int kFewDucksJingle[kCharacterCount] = {130, 132, 134};
constexpr int kDucksJingle[kCharacterCount] = {131, 133, 135};
constexpr int kLossSound[kCharacterCount] = {650, 651, 652};
constexpr int kMysteryLossSound = 653;

}

void Outcome::reset() {
    mVerdict = Verdict::None;
    mJoyDelay = -1;
}

Outcome::Verdict Outcome::_judge() const {
    const LevelChallenges& referee = mStage.world->challenges();
    return referee.hasFailed() ? Verdict::Lost : referee.isWon() ? Verdict::Won : Verdict::None;
}

Outcome::Next Outcome::update(float dt, bool isHeld) {
    if (mVerdict == Verdict::None) {
        mVerdict = _judge();
        if (mVerdict == Verdict::None)
            return Next::Nothing;
        isWon() ? _celebrate() : _mourn();
        if (currentLevel().type != kDuckRush)
            mStage.camera.moveTo(mStage.world->getFocus(), kDistance, 0.5f);
    }
    if (mJoyDelay >= 0 && (mJoyDelay -= dt) < 0)
        _rejoice();
    if (mTimeLeft < 0)
        return Next::Nothing;
    mTimeLeft -= dt;
    if (isHeld)
        mTimeLeft = std::max(mTimeLeft, 0.0f);
    return mTimeLeft >= 0 ? Next::Nothing : isWon() ? Next::Results : Next::AfterLoss;
}

void Outcome::_playFriend(const char* group) const {
    if (LevelFriend* friendly = mStage.world->getFriend())
        friendly->play(group);
}

void Outcome::_rejoice() const {
    _playFriend("Win");
    if (mStage.world->character() == kGrumbo)   // he eats up
        mStage.world->objects().forEach<Algae>([](Algae& moss) { moss.releaseAllCells(); });
}

void Outcome::_celebrate() {
    const bool isGrumbo = mStage.world->character() == kGrumbo;
    mTimeLeft = isGrumbo ? kSecondsToGrumbosResults : kSecondsToResults;
    mJoyDelay = isGrumbo ? kGrumbosDelay : 0;
    auto* sounds = Tessaro::SoundManager::getInstancePtr();
    const auto& level = currentLevel();
    if (level.type == kDuckRush)
        sounds->playMusic(kRushJingle);
    else
        sounds->playJingle(level.isMystery     ? kMysteryJingle
                           : mStage.ducks <= 1 ? kFewDucksJingle[level.character]
                                               : kDucksJingle[level.character],
                           kMusicBehindJoy);
}

void Outcome::_mourn() {
    mTimeLeft = kSecondsAfterLoss;
    const auto& level = currentLevel();
    Tessaro::SoundManager::getInstancePtr()->playJingle(
        level.isMystery ? kMysteryLossSound : kLossSound[level.character], kMusicBehindSorrow);
    _playFriend(_getSorrow());
}

const char* Outcome::_getSorrow() const {
    const int kind = mStage.world->challenges().getFailKind();
    const int fluid = kind - LevelChallenges::WrongFluid;
    if (kind == LevelChallenges::OutOfFluid)
        return "OutOfFluidFail";
    if (fluid < 0 || fluid >= kFluidTypeCount)
        return "Fail";
    constexpr const char* kOf[kFluidTypeCount] = {"", "WaterFail", "PoisonFail", "OozeFail", "MudFail"};
    return mStage.world->character() == kGubbo ? "WrongFluidFail" : kOf[fluid];
}

// Challenges are won as a whole: with all ducks, or with none.
void Outcome::_adjustDucks() const {
    constexpr int kAll = 3;
    const auto& level = currentLevel();
    if (level.type != kChallengeLevel)
        return;
    const auto& counts = mStage.world->getRules().duckCounts;
    if (level.challenge == kFerraChallenge)
        mStage.ducks = mStage.ducks == mStage.world->challenges().countDucks() ? kAll : 0;
    else if (level.challenge == kZeroDuck || std::count(counts.begin(), counts.end(), 0))
        mStage.ducks = kAll;
}

Tessaro::PropertyList Outcome::closeWon(AttemptRecords& records) {
    const auto& level = currentLevel();
    const float seconds = mStage.playTime;
    const int par = mStage.world->getParSeconds();
    const int overflow = mStage.world->challenges().goalOverflow();
    _adjustDucks();
    records.saveWin();
    PlayEvents::won(mStage.ducks);

    const auto score = GameSettings::computeLevelScore(int(seconds), par, mStage.ducks, overflow);
    Tessaro::PropertyList results = {
        {"levelID", level.id},           {"ScoreTime", score.time},
        {"ScoreStars", score.ducks},     {"ScoreOverflow", score.overflow},
        {"Stars", mStage.ducks},         {"LevelTime", seconds},
        {"StarType", int(mStage.guest)}, {"BonusTime", int(float(par) - seconds)},
        {"LevelType", int(level.type)},  {"Storyline", int(mStage.world->character())},
        {"IsHighScore", false},          {"LocationTag", mStage.world->getLevelTag()}};
    if (mStage.collectible >= 0) {
        results.setValueForKey("CollectibleID", mStage.collectible);
        PlayEvents::foundCollectible(mStage.collectible);
    }
    if (level.type == kChallengeLevel && level.challenge == kDuckSwap) {
        results.setValueForKey("UseSwappedDucks", true);
        results.setValueForKey("SwappedDucksFor",
                               int(mStage.world->getRules().duckCategory.value_or(kGubbo)));
    }
    return results;
}

}
