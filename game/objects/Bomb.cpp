/*
 * Runs a bomb from Idle through Lit to Exploded. Enough drops of fluid, or a call of explode(),
 * light it. From there the animations set the pace: the end of the flash calls _burst(), and the
 * end of the explosion sets the last state. The next update() then asks for removal and tells the
 * level. The handler set in definitionLoaded() links these steps, so it must be in place before
 * the bomb is lit.
 */
#include "game/objects/Bomb.h"

#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

namespace Fluvo {

namespace {

constexpr int kSoundFuse = 60;
constexpr int kSoundBang = 61;
constexpr int kSoundKnock = 100;
constexpr float kSecondsBetweenHits = 0.1f;

}

Bomb::Bomb(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Bomb, position, scale, angle) {
    mIsInteractive = true;
}

void Bomb::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    mBlastRadius = p.getFloat("BlastRadius", mBlastRadius);
    mBlastPower = p.getFloat("BlastPower", mBlastPower);
    mDropsToLight = p.getInt("DropsToLight", mDropsToLight);
    mFuseSeconds = p.getFloat("FuseSeconds", mFuseSeconds);
}

void Bomb::definitionLoaded() {
    Sprite* body = mSprites[0];
    if (!body)
        return;
    body->playAnimation("BOMB_IDLE");
    body->onEvent = [this](const Tessaro::SpriteEvent& event) {
        if (event.code != Tessaro::SpriteEvent::kFinished)
            return;
        if (event.animation.getName() == "BOMB_FLASH")
            _burst();
        else if (event.animation.getName() == "BOMB_EXPLODE")
            mState = Exploded;
    };
}

void Bomb::explode(bool atOnce) {
    if (mState != Idle)
        return;
    // The state changes before the level hears of it, so a further call of explode() from there
    // does nothing.
    mState = Lit;
    if (mLevel)
        mLevel->bombLit(*this);
    if (atOnce) {
        _burst();
        return;
    }
    playSound(kSoundFuse);
    _burnFuse();
}

// The only trigger is fluid, because a finger can't light a bomb.
void Bomb::addProspects(Prospects& prospects) const {
    constexpr float kThrows = 2;   // in blast radiuses
    const AABB reach = findReach();
    // The bomb can be moved within its reach, so the slack is added to the blast. A reach of 5 by
    // 6 around a shape of 2 by 2 leaves 3 by 4, whose diagonal is 5. A blast radius of 10 then
    // gives a breach of 15.
    const float way = (reach.size() - mShapes.bounds().size()).length();
    const Vector2 here = getWorldPosition2D(), around = Vector2(1, 1) * (mBlastRadius * kThrows + way);
    const InteractiveObject* waiting = mState == Idle ? this : nullptr;
    prospects.breaches.push_back({here, here, mBlastRadius + way, waiting});
    prospects.lifts.push_back({AABB(here - around, here + around), waiting});
    prospects.triggers.push_back({reach, {this}});
}

void Bomb::_burnFuse() {
    Sprite* body = mSprites[0];
    Tessaro::SpriteAnimation* fuse = body ? body->playAnimation("BOMB_FLASH") : nullptr;
    // A flash of duration 2 runs at speed 0.5 to fill a fuse of 4. Without a positive fuse time it
    // keeps its own speed.
    if (fuse && mFuseSeconds > 0)
        fuse->speed = fuse->getDuration() / mFuseSeconds;
}

void Bomb::touchDown(Vector2 position) {
    InteractiveObject::touchDown(position);   // a finger may drag it
    if (mState != Idle)
        return;
    mWobble.start();
    playSound(kSoundKnock, 0.5f, 0.6f);
}

void Bomb::_burst() {
    playSound(kSoundBang);
    mSprites.play(0, "BOMB_EXPLODE");
}

bool Bomb::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    applyContact(fluid, particle, shape);
    // Contact is applied in any state, but drops count only while the bomb is idle and at least
    // 0.1 seconds apart. With 3 drops to light, a steady stream needs about 0.2 seconds after the
    // first hit.
    if (mState != Idle || mSinceHit < kSecondsBetweenHits)
        return false;
    mSinceHit = 0;
    if (--mDropsToLight <= 0)
        explode(false);
    return true;
}

void Bomb::update(float dt) {
    InteractiveObject::update(dt);
    mSinceHit += dt;
    if (Sprite* body = mSprites[0]; body && !mWobble.isOver())
        body->setLocalAngle(mWobble.swing(dt));
    // The state stays Exploded, so the check for an earlier request keeps the level from being
    // told twice.
    if (mState != Exploded || isRemovalRequested())
        return;
    requestRemoval();
    if (mLevel)
        mLevel->bombExploded(*this);
}

}
