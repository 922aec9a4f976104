/*
 * Brings hidden special ducks into the level, either at once or as a staged sequence. play() lets
 * the first hidden duck choose the sequence, which mixes immediate calls with steps queued on the
 * stage's kShow track through _wait() and _then(). A duck's Hidden state marks it as still to
 * come, so ducks that have already entered are left alone. The sequences share the stage's speed:
 * they set it at the start and queue its return to 1 as their last step.
 */
#include "game/play/GuestEntrance.h"

#include "engine/actions/Action_Callback.h"
#include "engine/sound/SoundManager.h"

namespace Fluvo {

namespace {

enum Sounds { kDuckling = 15, kQuake = 280, kWhoosh = 281, kArrival = 282, kFlash = 283, kThump = 286 };

void playSound(int group, float volume = 1, float pitch = 1) {
    Tessaro::SoundManager::getInstancePtr()->playSound(group, volume, pitch);
}

void playOne(int group, int index, float volume = 1, float pitch = 1) {
    Tessaro::SoundManager::getInstancePtr()->playSound(group, index, volume, pitch);
}

}

// The world keeps the duck; the pointer is only borrowed. Null if no duck is hidden any more.
StarSeed* GuestEntrance::_first() const {
    for (const auto& duck : mStage.world->objects().specialDucks())
        if (duck && duck->getState() == StarSeed::Hidden)
            return duck.get();
    return nullptr;
}

void GuestEntrance::play() {
    const StarSeed* first = _first();
    if (!first)
        return;
    const Tessaro::PropertyList& level = mStage.world->getProperties();
    const bool isHeavy = level.getInt("HeavyIntro") != 0;
    // The speed is read only for a heavy intro, so a light one runs at normal speed whatever the
    // level says.
    const float slow = isHeavy ? level.getFloat("HeavyIntroGameSpeed", 1) : 1;
    if (first->getKind() == StarSeed::Baby)
        _playBabies(isHeavy, slow);
    else if (!isHeavy)
        skip();
    else if (first->getKind() == StarSeed::Mega)
        _playMega(slow);
    else
        _playTraveller(slow);
}

// Works during the call, without the timeline. Each duck gets the state for its own kind, unlike
// in _enterAll().
void GuestEntrance::skip() {
    for (const auto& duck : mStage.world->objects().specialDucks()) {
        if (!duck || duck->getState() != StarSeed::Hidden)
            continue;
        const StarSeed::Kind kind = duck->getKind();
        _enter(*duck.get(), kind == StarSeed::Mega   ? StarSeed::MegaAppears
                            : kind == StarSeed::Baby ? StarSeed::BabyAppears
                                                     : StarSeed::TravellerAppears);
    }
}

// The pitch affects only the whoosh of a baby; the other sounds have fixed pitches.
void GuestEntrance::_enter(StarSeed& duck, StarSeed::State state, float pitch) const {
    duck.setState(state);
    if (duck.getKind() == StarSeed::Baby) {
        playOne(kWhoosh, 1, 0.5f, pitch);
        playSound(kThump, 0.5f, 1.5f);
        playSound(kDuckling, 0.2f);
    } else {
        playSound(kThump, 1, duck.getKind() == StarSeed::Mega ? 0.5f : 1);
    }
}

// Gives all hidden ducks the same state, whatever their kind, and plays no sound: the sequences
// queue their own.
void GuestEntrance::_enterAll(StarSeed::State state) {
    for (const auto& duck : mStage.world->objects().specialDucks())
        if (duck && duck->getState() == StarSeed::Hidden)
            duck->setState(state);
}

// Ducks have a time scale of their own, so it has to change together with the stage's speed. This
// includes ducks that are still hidden.
void GuestEntrance::_setSpeed(float speed) {
    mStage.speed = speed;
    for (const auto& duck : mStage.world->objects().specialDucks())
        if (duck)
            duck->setTimeScale(speed);
}

void GuestEntrance::_playMega(float slow) {
    // Copied now, because the queued steps run after this method has returned. play() has already
    // made sure that there is a hidden duck.
    const Vector2 place = _first()->getWorldPosition2D();
    mStage.camera.moveTo(place, 0.4f, 1.2f);
    _setSpeed(slow);
    _wait(1.7f);
    _then([=, this] {
        mStage.world->show().spawnRingBurst(place, 0.5f);
        playSound(kThump);
    });
    _wait(0.2f);
    _then([this] {
        playOne(kQuake, 0);
        mStage.camera.camera().shake(0.5f, 12, 2);
    });
    _wait(2);
    // The waits before this step add up to 1.7 + 0.2 + 2 = 3.9 seconds; those of the whole
    // sequence to 6.15.
    _then([this] {
        playOne(kQuake, 1);
        _enterAll(StarSeed::MegaRevealed);
    });
    _wait(1.25f);
    _then([] { playSound(kArrival); });
    _wait(0.5f);
    _then([=, this] { mStage.camera.visit(place, 0.4f, 0.05f, 0.4f); });
    _wait(0.5f);
    _then([this] { _setSpeed(1); });
}

void GuestEntrance::_playBabies(bool isHeavy, float slow) {
    const auto& ducks = mStage.world->objects().specialDucks();
    const Vector2 focus = mStage.world->getFocus();
    const float pause = isHeavy ? 0.35f : 0.15f;
    _setSpeed(slow);
    if (isHeavy) {
        mStage.camera.moveTo(focus, 0.7f, 1.2f);
        _wait(1.7f);
        _then([=, this] {
            mStage.world->show().spawnRingBurst(focus, 0.5f);
            mStage.world->show().spawnSparkBurst(focus);
            playSound(kFlash);
        });
    }
    // Each entry in the list gets its pause, even one that turns out to be null or no longer
    // hidden. Three light entries take 3 * 0.15 + 0.3 = 0.75 seconds of waiting.
    for (std::size_t i = 0; i < ducks.size(); ++i) {
        _wait(pause);
        _then([=, this, duck = ducks[i]] {
            // Checked when the step runs, not when it is queued, since the duck may have entered
            // in the meantime. The pitch rises from duck to duck: 1, 1.2, 1.4.
            if (duck && duck->getState() == StarSeed::Hidden)
                _enter(*duck.get(), isHeavy ? StarSeed::BabyRevealed : StarSeed::BabyAppears,
                       1 + 0.2f * float(i));
        });
    }
    _wait(0.3f);
    _then([=, this] {
        if (isHeavy)
            mStage.camera.moveTo(focus, 1, 0.24f);
        _setSpeed(1);
    });
}

void GuestEntrance::_playTraveller(float slow) {
    // Has to come before _enterAll(), after which no duck is hidden and _first() would find none.
    const Vector2 place = _first()->getWorldPosition2D();
    mStage.camera.moveTo(place, 0.7f, 1.2f);
    _setSpeed(slow);
    _enterAll(StarSeed::TravellerRevealed);
    _wait(1.5f);
    _then([] { playOne(kArrival, 0); });
    _wait(4);
    _then([=, this] {
        playOne(kArrival, 1);
        mStage.camera.visit(place, 0.7f, 0.05f, 0.4f);
    });
    _wait(0.5f);
    _then([this] { _setSpeed(1); });
}

void GuestEntrance::_wait(float seconds) {
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, seconds);
}

// The action runs later, so it must capture locals by value, and this object has to live until
// then.
void GuestEntrance::_then(std::function<void()> action) {
    mStage.timeline.add<Tessaro::Action_Callback>(Stage::kShow, std::move(action));
}

}
