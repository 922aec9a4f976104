/*
 * Brings a level's hidden special ducks into view, either at once or as a scene of delays and
 * callbacks queued on the timeline's kShow track. The kind of the first duck in state Hidden
 * chooses the scene for the others too. That state is the shared marker of what is still to come:
 * a duck given an appearing state drops out of later passes, and cutShort() puts revealed ducks
 * back so that a later play() finds them again. Scenes set the game's speed when they are built
 * and queue its return to 1 as their last step.
 */
#include "game/play/SpecialDuckEntrance.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "engine/core/PropertyList.h"
#include "engine/sound/SoundManager.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/loading/ObjectPlacement.h"

#include <algorithm>

namespace Fluvo {

namespace {

enum Sounds { kDuckling = 15, kQuake = 280, kWhoosh = 281, kArrival = 282, kFlash = 283, kThump = 286 };

// The states in which a duck appears, in the short and in the long entrance.
struct Ways {
    // _enter() uses this one; cutShort() leaves ducks in it alone.
    StarSeed::State quick;
    // Set by _revealAll(). cutShort() looks for these states to find the ducks it has to hide
    // again.
    StarSeed::State heavy;
};
Ways waysOf(const StarSeed& duck) {
    switch (duck.getKind()) {
    case StarSeed::Mega:
        return {StarSeed::MegaAppears, StarSeed::MegaRevealed};
    case StarSeed::Baby:
        return {StarSeed::BabyAppears, StarSeed::BabyRevealed};
    default:
        return {StarSeed::TravellerAppears, StarSeed::TravellerRevealed};
    }
}

void playSound(int group, float volume = 1, float pitch = 1) {
    Tessaro::SoundManager::getInstancePtr()->playSound(group, volume, pitch);
}

void playOne(int group, int index, float volume = 1, float pitch = 1) {
    Tessaro::SoundManager::getInstancePtr()->playSound(group, index, volume, pitch);
}

// Entries of the list can be empty, hence the first test. `f` may change the duck's state, as the
// loop doesn't depend on it.
template <class F> void forEachHidden(World& world, F&& f) {
    for (const auto& duck : world.objects().specialDucks())
        if (duck && duck->getState() == StarSeed::Hidden)
            f(*duck.get());
}

}

StarSeed* SpecialDuckEntrance::_first() const {
    StarSeed* first = nullptr;
    forEachHidden(*mStage.world, [&](StarSeed& duck) { first = first ? first : &duck; });
    return first;
}

// Returns where ducklings come from: the place that the level sets, or else the middle of all hidden ducks.
Vector2 SpecialDuckEntrance::_middle() const {
    // A nest equal to the default vector counts as not set.
    if (const Vector2 nest = mStage.world->placement().getNest(); nest != Vector2())
        return nest;
    Vector2 sum;
    float count = 0;
    forEachHidden(*mStage.world, [&](const StarSeed& duck) {
        sum += duck.getWorldPosition2D();
        ++count;
    });
    // Hidden ducks at x = 2, 4 and 9 give 15 / 3 = 5. With none hidden, the lower limit of 1
    // prevents a division by zero.
    return sum / std::max(count, 1.0f);
}

// In a rush, the view can't visit a duck, because all fluid above the view is lost.
bool SpecialDuckEntrance::_isHeavy() const {
    const LevelDescription& level = mStage.attempt.level();
    return level.type != kDuckRush &&
           (level.isTestPlay() || mStage.world->getProperties().getInt("HeavyIntro") == 1);
}

void SpecialDuckEntrance::prepare() {
    // Comes before the early return, so a sign from an earlier call doesn't stay when no new one
    // is due.
    mRiddle.hide();
    const StarSeed* first = _first();
    if (!first || !mStage.attempt.level().isMystery() || !_isHeavy())
        return;
    if (first->getKind() == StarSeed::Mega)
        mRiddle.hover(first->getWorldPosition2D());
    else if (first->getKind() == StarSeed::Baby)
        mRiddle.hover(_middle());
}

void SpecialDuckEntrance::cutShort() {
    mRiddle.hide();
    // The step that restores the speed is the last of a scene and may not have run yet.
    _setSpeed(1);
    for (const auto& duck : mStage.world->objects().specialDucks())
        if (duck &&
            (duck->getState() == StarSeed::MegaRevealed || duck->getState() == StarSeed::BabyRevealed ||
             duck->getState() == StarSeed::TravellerRevealed))
            duck->setState(StarSeed::Hidden);
}

void SpecialDuckEntrance::play(bool isFirst) {
    const StarSeed* first = _first();
    if (!first)
        return;
    const bool isHeavy = isFirst && _isHeavy();
    // Ducklings are tested first because they come one by one in the short entrance too. Other
    // kinds then appear immediately, without the timeline.
    if (first->getKind() == StarSeed::Baby)
        _playBabies(isHeavy);
    else if (!isHeavy)
        _enterAll();
    else if (first->getKind() == StarSeed::Mega)
        _playMega();
    else
        _playTraveller();
}

void SpecialDuckEntrance::_enterAll() {
    forEachHidden(*mStage.world, [this](StarSeed& duck) { _enter(duck); });
}

void SpecialDuckEntrance::_enter(StarSeed& duck, float pitch) const {
    duck.setState(waysOf(duck).quick);
    if (duck.getKind() == StarSeed::Baby) {
        playOne(kWhoosh, 1, 0.5f, pitch);
        playSound(kThump, 0.5f, 1.5f);
        playSound(kDuckling, 0.2f);
    } else {
        playSound(kThump, 1, duck.getKind() == StarSeed::Mega ? 0.5f : 1);
    }
}

void SpecialDuckEntrance::_revealAll() const {
    forEachHidden(*mStage.world, [](StarSeed& duck) { duck.setState(waysOf(duck).heavy); });
}

// Special ducks have a time scale of their own, which must change together with the game's speed.
void SpecialDuckEntrance::_setSpeed(float speed) {
    mStage.speed = speed;
    for (const auto& duck : mStage.world->objects().specialDucks())
        if (duck)
            duck->setTimeScale(speed);
}

void SpecialDuckEntrance::_slowDown() {
    constexpr float kSlowest = 0.05f;   // at 0, ducks would never appear
    // A level without this property keeps normal speed; a value of 0.01 would be raised to 0.05.
    _setSpeed(std::max(mStage.world->getProperties().getFloat("HeavyIntroGameSpeed", 1), kSlowest));
}

void SpecialDuckEntrance::_openRiddle() {
    mStage.timeline.add<Tessaro::Action_Tween>(Stage::kShow, 0.2f,
                                               [this](float share) { mRiddle.open(share); });
}

// An earthquake announces the duck.
void SpecialDuckEntrance::_playMega() {
    // Copied now because the callbacks run after this method has returned. By the waits and the
    // tween, the quake starts after 1.9 s, the ducks are revealed after 3.9 s and the speed
    // returns after 6.15 s.
    const Vector2 place = _first()->getWorldPosition2D();
    mStage.camera.moveTo(place, 0.4f, 1.2f);
    _slowDown();
    _wait(1.5f);
    _openRiddle();
    _then([=, this] {
        mStage.world->introEffects().spawnRingBurst(place, 0.5f);
        playSound(kThump);
    });
    _wait(0.2f);
    _then([this] {
        playOne(kQuake, 0);
        mStage.camera.camera().shake(0.5f, 12, 2);
    });
    _wait(2);
    _then([this] {
        playOne(kQuake, 1);
        _revealAll();
    });
    _wait(1.25f);
    _then([] { playSound(kArrival); });
    _wait(0.5f);
    _then([=, this] { mStage.camera.visit(place, 0.4f, 0.05f, 0.4f); });
    _wait(0.5f);
    _then([this] { _setSpeed(1); });
}

void SpecialDuckEntrance::_playBabies(bool isHeavy) {
    // Pointers that can be tested later: a duck may be gone by the time its turn comes.
    std::vector<Tessaro::LivePtr<StarSeed>> babies;
    std::vector<Vector2> places;
    forEachHidden(*mStage.world, [&](StarSeed& duck) {
        babies.emplace_back(&duck);
        places.push_back(duck.getWorldPosition2D());
    });
    const float pause = isHeavy ? 0.35f : 0.15f;
    // One pause per duckling and one extra: four in the long entrance give 0.35 * 5 = 1.75 s,
    // which the camera's visit divides into shares.
    const float seconds = pause * float(babies.size() + 1);
    _slowDown();
    if (isHeavy) {
        const Vector2 middle = _middle();
        mStage.camera.moveTo(middle, 0.7f, 1.2f);
        _wait(1.5f);
        _openRiddle();
        _then([=, this] {
            mStage.world->introEffects().spawnRingBurst(middle, 0.5f);
            mStage.world->introEffects().spawnSparkBurst(middle);
            playSound(kFlash);
        });
        _wait(0.2f);
        _then([=, this] {
            mRiddle.scatter(places, pause);
            mStage.camera.visit(middle, 0.7f, seconds * 0.1f, seconds * 0.8f);
        });
    }
    for (std::size_t i = 0; i < babies.size(); ++i) {
        _wait(pause);
        _then([=, this, duck = babies[i]] {
            // Skips a duck that has already appeared in some other way. The whoosh rises with each
            // duckling: pitch 1, 1.2, 1.4.
            if (duck && duck->getState() == StarSeed::Hidden)
                _enter(*duck.get(), 1 + 0.2f * float(i));
        });
    }
    _wait(pause + 0.3f);
    _then([this] { _setSpeed(1); });
}

void SpecialDuckEntrance::_playTraveller() {
    const Vector2 place = _first()->getWorldPosition2D();
    mStage.camera.moveTo(place, 0.7f, 1.2f);
    _slowDown();
    // Runs while the scene is being built, so the ducks are revealed before the first wait, unlike
    // in _playMega(). There is no riddle to open, since prepare() shows none for travellers.
    _revealAll();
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

// Only queues a delay and returns at once. Plain statements between two calls therefore aren't
// delayed; what has to wait goes through _then().
void SpecialDuckEntrance::_wait(float seconds) {
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, seconds);
}

// The action must hold copies of the caller's local variables, and this object must still exist
// when it runs.
void SpecialDuckEntrance::_then(std::function<void()> action) {
    mStage.timeline.add<Tessaro::Action_Callback>(Stage::kShow, std::move(action));
}

}
