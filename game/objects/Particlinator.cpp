/*
 * Reacts to the fluid that it accepts. queueParticles() starts a countdown of half a second, and
 * pour() reads it to choose between idle and shooting animations and to switch the emitter.
 * Sprites report back through events, which remove the object once the breaking animation has
 * finished.
 */
#include "game/objects/Particlinator.h"

#include "game/objects/PropertyReading.h"

#include <utility>

namespace Fluvo {

void Particlinator::loadProperties(const PropertyList& p) {
    Spout::loadProperties(p);
    if (p.keyExists("DrainSprite"))
        _listenTo(p.getInt("DrainSprite"));
    if (p.keyExists("ParticlinatorSprites")) {
        const auto idle = readWords(p, "IdleAnimation"), shoot = readWords(p, "ShootAnimation"),
                   broken = readWords(p, "BreakAnimation");
        // The lists are matched by position and may be shorter than the list of sprites. The
        // missing names are then empty.
        const auto nth = [](const auto& names, std::size_t i) { return i < names.size() ? names[i] : ""; };
        mShow.clear();
        for (int sprite : readNumbers(p, "ParticlinatorSprites")) {
            const std::size_t i = mShow.size();
            mShow.push_back({sprite, nth(idle, i), nth(shoot, i), nth(broken, i)});
            _listenTo(sprite);
        }
    }
}

// Removes the spout when it has broken.
void Particlinator::_listenTo(int index) {
    if (Sprite* sprite = mSprites[index])
        sprite->onEvent = [this](const Tessaro::SpriteEvent& event) {
            // mShow is read when the event arrives, so it doesn't matter that the drain sprite is
            // connected before the table is filled. All sprites are compared with the breaking
            // animation of the first row.
            const bool isBroken = !mShow.empty() && event.animation.getName() == mShow.front().broken;
            if (event.code == Tessaro::SpriteEvent::kFinished && isBroken)
                requestRemoval();
        };
}

bool Particlinator::queueParticles(FluidType kind, int count, float temperature) {
    constexpr int kSoundFirstShot = 350;
    constexpr float kShootSeconds = 0.5f;
    if (!Spout::queueParticles(kind, count, temperature))
        return false;
    // An accepted batch of 0 neither starts the animation nor uses up the sound, which plays once
    // in the object's life.
    if (count > 0) {
        mShootTime = kShootSeconds;
        if (!std::exchange(mHasSounded, true))
            playSound(kSoundFirstShot);
    }
    return true;
}

void Particlinator::pour(float dt) {
    Spout::pour(dt);
    // Read before the countdown goes on, so the step that uses up the time still counts as
    // shooting.
    const bool isShooting = mShootTime > 0;
    if (isShooting)
        mShootTime -= dt;
    for (const Show& show : mShow) {
        const std::string& wanted = isShooting ? show.shoot : show.idle;
        Sprite* sprite = mSprites[show.sprite];
        // Asks for an animation only when another one is showing, not in every step.
        if (sprite && (!sprite->getCurrentAnimation() || sprite->getCurrentAnimation()->getName() != wanted))
            sprite->playAnimation(wanted);
    }
    if (mEmitter)
        mEmitter->active = isShooting;
}

}
