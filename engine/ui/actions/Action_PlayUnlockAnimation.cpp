/*
 * Six sprites, drawn one layer above a widget, act out the opening of a lock. start() creates them
 * and puts them in their first pose, and afterStep() then keeps them at the widget but lets their
 * animations run only after the first trigger. From there on the animations drive each other
 * through _onEvent(): the hat's two timed events release the key and open the lock, and the end of
 * the upper lock's animation starts the outro. The second trigger ends the updates, so the sprites
 * stay as they were last drawn.
 */
#include "engine/ui/actions/Action_PlayUnlockAnimation.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/Sprite.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/WidgetManager.h"

#include <utility>

namespace Tessaro {

namespace {

struct PartInfo {
    const char* name;
    const char* file;
    Vector2 position;   // relative to its parent
    Vector2 size;
    const char* animation;
    // Index in kParts, or -1 for the root, which _follow() puts at the widget.
    int parent;
};

// In the order of Action_PlayUnlockAnimation::Part. Each part comes after its parent.
const PartInfo kParts[] = {
    {"locksmith_duck", "/Fluvo/Sprites/duckanimation.sprite", {0, 0}, {1, 1}, "unlock", -1},
    {"locksmith_duckHat", "/Fluvo/Sprites/duckhatanimation.sprite", {1.75f, -20}, {1, 1}, "unlock", 0},
    {"locksmith_duckKey", "/Fluvo/Sprites/locksmith_key.sprite", {61.96f, 71.11375f}, {1, 1}, "unlock", 0},
    {"locksmith_lockw", "/Fluvo/Sprites/lockcombo.sprite", {0, 0}, {1, 1}, "idle", 0},
    {"locksmith_lockh", "/Fluvo/Sprites/halflockcombo.sprite", {-16.375f, 0.05f}, {1, 1}, "idle", 3},
    {"locksmith_lockt", "/Fluvo/Sprites/upperlockanimation.sprite", {0.0375f, -27.0125f}, {-1, 1}, "idle", 3},
};

// The parts in the order of drawing. The key is between the back and the front of the lock.
constexpr int kFromTheBack[] = {5, 3, 2, 4, 0, 1};

constexpr int kKeyTurns = 0;   // events of the hat's animation, which controls the timing
constexpr int kLockOpens = 1;
constexpr float kKeyRests = 0.57f;   // seconds; the key's animation waits at this point until kKeyTurns

}

Action_PlayUnlockAnimation::Action_PlayUnlockAnimation(Widget& positionReference, Vector2 offset,
                                                       Vector2 scale, std::string unlockTrigger,
                                                       std::string finishTrigger)
    : mPlace(&positionReference), mOffset(offset), mScale(scale), mUnlockTrigger(std::move(unlockTrigger)),
      mFinishTrigger(std::move(finishTrigger)) {}

// The sprites are shared and can outlive the action, but their handlers hold a plain `this`.
Action_PlayUnlockAnimation::~Action_PlayUnlockAnimation() {
    for (const SharedPtr<Sprite>& sprite : mSprites)
        sprite->onEvent = nullptr;
}

void Action_PlayUnlockAnimation::begin(float) {
    if (!mPlace || !mPlace->getManager())
        return;
    // The listeners only set flags. afterStep() and step() read them later.
    NamedActionPlayer& player = mPlace->getManager()->getActions();
    player.addPlayListener(mUnlockTrigger, mLifetime.bind([this] { mUnlockTriggered = true; }));
    player.addPlayListener(mFinishTrigger, mLifetime.bind([this] { mFinishTriggered = true; }));
}

void Action_PlayUnlockAnimation::start(float) {
    // The last check keeps a second start from adding another set of sprites.
    if (!mPlace || !mPlace->getManager() || !mSprites.empty())
        return;
    for (const PartInfo& part : kParts) {
        auto sprite = std::make_shared<Sprite>(part.name, part.position, part.size);
        sprite->loadFromFile(part.file);
        // Set before playAnimation(), because events can already arrive from that call.
        sprite->onEvent = [this](const SpriteEvent& event) { _onEvent(event); };
        sprite->playAnimation(part.animation);
        if (part.parent >= 0)
            mSprites[part.parent]->addChild(sprite.get());
        mSprites.push_back(sprite);
    }
    for (int part : kFromTheBack)
        mPlace->getManager()->addSprite(mSprites[part]);
    mSprites[kLockCombo]->setLocalScale(Vector2(0.75f, 0.75f));
    // Both events come back to _onEvent() as kKey, with the constant as their value.
    if (SpriteAnimation* hat = mSprites[kDuckHat]->getCurrentAnimation()) {
        hat->addEvent(kKeyTurns, 0.4f);
        hat->addEvent(kLockOpens, 0.86667f);
    }
    if (SpriteAnimation* key = mSprites[kKey]->playAnimation("unlock", kKeyRests))
        key->stop();
    mSprites[kDuck]->setVisible(false);   // these two are invisible and only control the timing
    mSprites[kDuckHat]->setVisible(false);
    _follow();
    // Until the first trigger, this is the only update the sprites get. It also gives them their
    // layers, which _follow() doesn't set.
    _advance(0.01f);
}

void Action_PlayUnlockAnimation::afterStep(float dt) {
    if (mFinishTriggered || !mPlace || mSprites.empty())
        return;
    _follow();
    if (mUnlockTriggered)
        _advance(dt);
}

// Needs a live mPlace and a full mSprites; both callers check this first. Only the root is placed,
// since the positions of the others are relative to their parents. The offset isn't scaled: with a
// widget scale of 2 and an mScale of 0.5, the root has scale 1 and is still moved by the whole
// mOffset.
void Action_PlayUnlockAnimation::_follow() {
    mSprites[kDuck]->setLocalScale(mScale * mPlace->getWorldScale2D());
    mSprites[kDuck]->setLocalPosition(mPlace->getWorldPosition2D() + mOffset);
    for (const SharedPtr<Sprite>& sprite : mSprites)
        sprite->setColor(faded({}, mPlace->getOpacity()));
}

void Action_PlayUnlockAnimation::_advance(float dt) {
    for (const SharedPtr<Sprite>& sprite : mSprites) {
        sprite->update(dt);
        sprite->setLayer(mPlace->getLayer() + 1);
    }
}

void Action_PlayUnlockAnimation::_replay(Part part, const char* animation) {
    // This resets the animation that is being left, so it must come before playAnimation() makes
    // another one current.
    if (SpriteAnimation* current = mSprites[part]->getCurrentAnimation())
        current->reset();
    mSprites[part]->playAnimation(animation);
}

void Action_PlayUnlockAnimation::_onEvent(const SpriteEvent& event) {
    const std::string& name = event.sprite.getName();
    const std::string& animation = event.animation.getName();
    const auto is = [&](Part part, int code) { return name == kParts[part].name && event.code == code; };
    // Stands before the size check because start() starts this animation while mSprites is still
    // empty.
    if (is(kDuck, SpriteEvent::kStarted) && animation == "unlock")
        SoundManager::getInstancePtr()->playSoundFile("/Audio/Duckies/LockDuck.wav");
    // The code below uses Part as an index into mSprites, which is valid only when all six are
    // there.
    if (mSprites.size() < kPartCount)
        return;   // start() is still creating the sprites
    if (is(kDuckHat, SpriteEvent::kKey) && event.value == kKeyTurns) {
        SoundManager::getInstancePtr()->playSoundFile("/Audio/Duckies/LockSmith.wav");
        if (SpriteAnimation* key = mSprites[kKey]->getCurrentAnimation())
            key->play();
    } else if (is(kDuckHat, SpriteEvent::kKey) && event.value == kLockOpens) {
        for (Part part : {kLockCombo, kHalfLockCombo, kUpperLock})
            _replay(part, "open");
    } else if (is(kKey, SpriteEvent::kFinished) && animation == "unlock") {
        // The test for "unlock" keeps the end of "impact" from starting "impact" again.
        _replay(kKey, "impact");
    } else if (is(kUpperLock, SpriteEvent::kFinished) && animation == "open") {
        _replay(kDuck, "outro");
        _replay(kDuckHat, "outro");
    }
}

}
