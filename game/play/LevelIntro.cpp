/*
 * Presents a level by queueing waits and callbacks on one track of the stage's timeline, where
 * they run one after the other. start() queues the whole show at once and _finish() as its last
 * step, which gives control back to the player. skip() and cutShort() reach the same end state by
 * a shorter way. Code outside the callbacks runs while the show is being queued, so whatever
 * depends on the state of the level at a later moment belongs inside them.
 */
#include "game/play/LevelIntro.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/levels/ChallengeType.h"
#include "game/play/ExpertClock.h"
#include "game/play/PullLesson.h"
#include "game/play/Stage.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::Vector2;

namespace {

constexpr float kPopSeconds = 0.3f;
constexpr float kRushSeconds = 1.8f;
constexpr float kMarkSeconds = 0.75f, kShakeSeconds = 0.25f;
constexpr float kSwapSeconds = 4;

enum Sounds { kDuckPops = 420, kMark = 510, kFlash = 512, kTurn = 513, kNewGuest = 520 };
constexpr int kPopNotes = 3;

void playSound(int group) { Tessaro::SoundManager::getInstancePtr()->playSound(group); }

// Successive ducks play different notes.
void playDuckPops(int duck) {
    // Ducks 0, 1 and 2 play notes 0, 1 and 2, and duck 3 starts again with note 0.
    Tessaro::SoundManager::getInstancePtr()->playSound(kDuckPops, duck % kPopNotes, 1, 1);
}

// Returns the objects that mustn't be touched in this challenge.
std::vector<Tessaro::LivePtr<InteractiveObject>> findForbidden(World& world) {
    std::vector<Tessaro::LivePtr<InteractiveObject>> forbidden;
    const LevelRules& rules = world.getRules();
    // One zero among the counts is enough to put all ducks on the list.
    if (std::count(rules.duckCounts.begin(), rules.duckCounts.end(), 0))
        for (const auto& duck : world.objects().ducks())
            forbidden.push_back(duck.get());
    for (const auto* names : {&rules.untouchedSwitches, &rules.untouchedSpouts, &rules.unpoppedBalloons,
                              &rules.notPoppedByFinger})
        for (const auto& object : world.objects().all())
            if (std::count(names->begin(), names->end(), object->getName()))
                forbidden.push_back(object.get());
    // Slots without an object are dropped here, so an empty list really means that there is
    // nothing to mark.
    std::erase_if(forbidden, [](const auto& object) { return !object; });
    return forbidden;
}

void mark(const Tessaro::LivePtr<InteractiveObject>& object) {
    // Marks are often queued some seconds ahead, and the object may be gone when its turn comes.
    if (!object)
        return;
    object->showAvoidSign(
        Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/AvoidIt_New.webp"));
    object->startFlash();
}

}

Vector2 LevelIntro::_focus() const { return mStage.world->getFocus(); }

void LevelIntro::_wait(float seconds) { mStage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, seconds); }

void LevelIntro::_then(std::function<void()> action) {
    mStage.timeline.add<Tessaro::Action_Callback>(Stage::kShow, std::move(action));
}

void LevelIntro::_fadeVeil(float from, float to, float seconds) {
    mStage.timeline.add<Tessaro::Action_Tween>(Stage::kShow, seconds,
                                               [=, this](float t) { mVeil = from + (to - from) * t; });
}

void LevelIntro::_begin() {
    mIsRunning = true;
    mStage.isInputLocked = true;
    mStage.world->objects().setAllDucksFlag(false);
}

void LevelIntro::prepare() {
    mStage.world->objects().setAllDucksFlag(false);
    mSpecialDucks.prepare();
    // The level's own friend must be visible first, or there would be nobody to replace.
    if (mStage.attempt.level().type == kChallengeLevel && _challenge() == kGoalSwap)
        mStage.world->setMainCharacter(mStage.attempt.level().character);   // the guest comes in _swapGoal()
}

void LevelIntro::start() {
    _begin();
    // If the level turns over, the special ducks wait for the rebuilt level, and _turnOver() plays
    // them there.
    if (!mStage.world->getRules().turnsOver)
        mSpecialDucks.play(true);
    const LevelDescription& level = mStage.attempt.level();
    if (level.isExpert() && level.type != kDuckRush)
        _wait(ExpertClock::kEntranceSeconds);
    if (level.type == kDuckRush)
        _wait(kRushSeconds);
    else if (level.type == kChallengeLevel)
        _showChallenge();
    else
        _showDucks();
    _showWanted();
    // This must stay the last step queued, because it unlocks the input.
    _then([this] { _finish(); });
}

void LevelIntro::cutShort() {
    // The track must be cleared before skip(), which looks at what is left on it to decide whether
    // the level can begin at once.
    mStage.timeline.clearTrack(Stage::kShow);
    mSpecialDucks.cutShort();
    mStage.camera.moveTo(_focus(), 1, 0.3f);
    skip();
}

void LevelIntro::skip() {
    // Waiting ducks change to Collecting directly, without the Appears state that _showDucks()
    // gives them.
    for (const auto& duck : mStage.world->objects().ducks())
        if (duck && duck->getState() == StarSeed::Waiting)
            duck->setState(StarSeed::Collecting);
    if (mStage.attempt.level().type == kChallengeLevel) {
        for (const auto& object : findForbidden(*mStage.world))
            mark(object);
        if (_challenge() == kDrillFinger)
            mStage.world->introEffects().convertFarRock();
    }
    mSpecialDucks.play(false);
    // The special ducks may have put steps on the track. If so, the input stays locked and
    // _finish() is queued behind them; otherwise play begins now.
    if (mStage.timeline.getActionUnitsForTrack(Stage::kShow) == 0)
        return _finish();
    _begin();
    _then([this] { _finish(); });
}

void LevelIntro::_finish() {
    mIsRunning = false;
    // A fade that was cut off would otherwise leave the level dark.
    mVeil = 0;
    mStage.isInputLocked = false;
    mStage.world->objects().setAllDucksFlag(true);
    mStage.isIntroDue = false;
}

void LevelIntro::_showDucks() {
    LevelObjects::Ducks ducks = mStage.world->objects().ducks();
    std::erase_if(ducks, [](const auto& duck) { return !duck || duck->getState() != StarSeed::Waiting; });
    // There is one pause before each duck and one after the last, so 4 ducks take 0.3 * 5 = 1.5
    // seconds. The camera move has the same length, but starts with the first duck. Without ducks,
    // the camera stays where it is.
    const float seconds = kPopSeconds * float(ducks.size() + 1);
    for (std::size_t i = 0; i < ducks.size(); ++i) {
        _wait(kPopSeconds);
        _then([=, this, duck = ducks[i]] {
            if (i == 0)
                mStage.camera.moveTo(_focus(), 1, seconds);
            // The state is checked again, because it may have changed since the steps were queued.
            if (!duck || duck->getState() != StarSeed::Waiting)
                return;
            duck->setState(StarSeed::Appears);
            playDuckPops(int(i));
        });
    }
    _wait(kPopSeconds);
}

ChallengeType LevelIntro::_challenge() const { return mStage.world->getStart().challenge; }

void LevelIntro::_showChallenge() {
    switch (_challenge()) {
    case kUpsideDown:   // also for unknown challenges
        // Only the rules tell whether the level really turns over. If they don't, this case is
        // treated like the default one.
        return mStage.world->getRules().turnsOver ? _turnOver() : _markForbidden(true);
    case kDrillFinger:
        mStage.world->introEffects().startRowSweep();
        _wait(1);
        return _markForbidden(false);
    case kVacuumFinger:
        return addPullLesson(mStage);
    case kGoalSwap:
        return _swapGoal();
    case kFerraChallenge:
        return mTune.play();
    case kDuckSwap:
        mStage.world->introEffects().playDuckSwapSequence();
        return _wait(kSwapSeconds);
    default:
        return _markForbidden(true);
    }
}

// If the challenge demands ducks, marks each duck with a ring and a sound at the end of the presentation. The
// ducks are looked up only then, because the level may have been rebuilt.
void LevelIntro::_showWanted() {
    const auto& counts = mStage.world->getRules().duckCounts;
    if (std::none_of(counts.begin(), counts.end(), [](int count) { return count > 0; }))
        return;
    // The number of steps is fixed now, but each step checks its index again, as a rebuilt level
    // may have fewer ducks.
    for (std::size_t i = 0; i < mStage.world->objects().ducks().size(); ++i) {
        _then([this, i] {
            const LevelObjects::Ducks& ducks = mStage.world->objects().ducks();
            if (i < ducks.size() && ducks[i])
                mStage.world->introEffects().spawnRingBurst(ducks[i]->getWorldPosition2D(), 0.6f);
            playDuckPops(int(i));
        });
        _wait(kPopSeconds);
    }
}

void LevelIntro::_markForbidden(bool withCamera) {
    const auto forbidden = findForbidden(*mStage.world);
    if (forbidden.empty())
        return;
    if (!withCamera)
        return _then([=] { std::for_each(forbidden.begin(), forbidden.end(), mark); });
    // The move takes 0.5 seconds and the first shake comes after 0.75 + 0.25 = 1 second at the
    // earliest. It has to be later than the move, since LevelCamera ignores a shake while it is
    // moving.
    mStage.camera.moveTo(_focus(), 0.9f, 0.5f);
    for (const auto& object : forbidden) {
        _wait(kMarkSeconds);
        _then([=] { mark(object); });
        _wait(kShakeSeconds);
        _then([this] {
            mStage.camera.shake(true);
            playSound(kMark);
        });
    }
    _wait(1);
    _then([this] { mStage.camera.moveTo(_focus(), 1, 0.5f); });
    _wait(0.5f);
}

// The friend is frightened, it gets dark, and then everything is upside-down.
void LevelIntro::_turnOver() {
    mStage.camera.moveTo(_focus(), 0.3f, 0.9f);
    _wait(1);
    _then([this] {
        if (LevelFriend* friendly = mStage.world->getFriend())
            friendly->play("UpsideDown");
        playSound(kTurn);
        // This goes to the inner camera with its own values, past the limits of
        // LevelCamera::shake(). It lasts 1.5 seconds, as long as the wait of 1.2 and the fade of
        // 0.3 that follow.
        mStage.camera.camera().shake(0.35f, 6, 1.5f);
    });
    _wait(1.2f);
    _fadeVeil(0, 1, 0.3f);
    // The veil is fully closed at this point, so the player doesn't see the level being exchanged.
    // The ducks' flag is cleared again for the rebuilt level, and the camera goes home in the 0.8
    // seconds in which the veil opens.
    _then([this] {
        mStage.isIntroDue = false;
        mRebuildLevel();
        mStage.world->objects().setAllDucksFlag(false);
        mStage.camera.visit(_focus(), 0.3f, 0, 0.8f);
    });
    _fadeVeil(1, 0, 0.8f);
    _then([this] { mSpecialDucks.play(false); });   // in the rebuilt level
}

// Replaces the friend of the level by the friend of the challenge.
void LevelIntro::_swapGoal() {
    if (!mStage.world->getFriend())
        return;
    // The guest is read while queueing, and the callback below keeps this value.
    const Character guest = mStage.world->character();
    constexpr int kFlashes = 24;   // with shorter and shorter pauses
    mStage.camera.moveTo(_focus(), 0.6f, 0.5f);
    for (int i = 1; i <= kFlashes; ++i) {
        // The pauses are 1, 1/2, 1/3 and so on down to 1/24 of a second, about 3.8 seconds
        // together.
        _wait(1 / float(i));
        _then([this] {
            mStage.world->introEffects().spawnRingBurst(_focus(), 0.8f);
            playSound(kFlash);
        });
    }
    _then([this] { mStage.world->introEffects().wrapInClouds(_focus()); });
    _wait(0.05f);
    _then([=, this] {
        mStage.world->introEffects().spawnSparkBurst(_focus());
        mStage.world->introEffects().applyCharacterToDucks();   // the guest may bring other ducks
        mStage.world->setMainCharacter(guest);
        playSound(kNewGuest);
    });
    _wait(1);
    _then([this] { mStage.camera.moveTo(_focus(), 1, 0.5f); });
    _wait(0.5f);
}

}
