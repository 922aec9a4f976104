/*
 * Passes fluid along as a queue of drops: loading fills it, other spouts add to it through
 * queueParticles(), and each update() takes out the drops that are due through pour(). Here those
 * drops vanish; the virtual pour() lets a derived class send them elsewhere. Connections live in
 * two lists that match by index, the targets and their shares, so a removed target becomes null
 * and keeps its place.
 */
#include "game/objects/Spout.h"

#include "engine/core/Trigonometry.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

void Spout::loadProperties(const PropertyList& p) {
    const bool isInteractive = mIsInteractive, isOn = mIsOn;
    InteractiveObject::loadProperties(p);
    // The class of the spout decides about these two, not the level file.
    mIsInteractive = isInteractive;
    mIsOn = isOn;
    mMouth.readProperties(p);
    mQueue.readProperties(p);
    // The key means the opposite of the field, so its default is negated too; without the key, the
    // field keeps its value.
    mCutsHole = !p.getInt("NoCutHole", !mCutsHole);
    mTemperature = parseTemperature(p.getString("FluidTemperature"), mTemperature);
    // Needs the temperature read just above. Once definitionLoaded() has set mHasSupply, later
    // loads leave the contents alone.
    if (!mHasSupply && (p.keyExists("FluidType") || p.keyExists("NumberParticles")))
        _readSupply(p);
    if (p.keyExists("Goal")) {
        // A goal stays a goal: a later 0 doesn't undo it.
        mIsGoal = mIsGoal || p.getInt("Goal");
        // Goals that were made for Grumbo don't show their second sprite.
        if (Sprite* second = mSprites[1]; second && p.getString("GoalPreset") == "Grumbo")
            second->setVisible(false);
    }
    mValveSprite = p.getInt("ValveIndex", mValveSprite);
    if (p.keyExists("ParticleEmitter")) {
        mEmitter = std::make_unique<Tessaro::ParticleEmitter>(p.getString("ParticleEmitter"));
        addChild(mEmitter.get());
        mEmitter->setLocalPosition(mMouth.offset());
        mEmitter->setLocalAngle(p.getFloat("EmitterAngle", 180) * Tessaro::kDegree);
    }
}

void Spout::_readSupply(const PropertyList& p) {
    // If only a number is given, the kind of the next waiting drop is kept, or water if there is
    // none.
    const FluidType held = mQueue.isEmpty() ? kWater : mQueue.next().kind;
    setSupply(p.keyExists("FluidType") ? stringToFluidType(p.getString("FluidType")) : held,
              p.getInt("NumberParticles", kEndless), degreesOf(mTemperature));
}

void Spout::setSupply(FluidType kind, int count, float temperature) {
    mQueue.fill({kind, temperature}, count);
}

void Spout::addSplitTarget(Spout& target, float probability) {
    target.becomeOutlet();
    mTargets.push_back(&target);
    mShares.add(probability);
}

void Spout::objectRemoved(InteractiveObject& other) {
    // The share of a removed target is lost: drops that would have gone there stay in the level.
    std::replace_if(
        mTargets.begin(), mTargets.end(), [&](const InteractiveObject* target) { return target == &other; },
        nullptr);
}

Spout* Spout::pickTarget() const {
    const int i = mShares.pick();
    return i < 0 ? nullptr : mTargets[std::size_t(i)];
}

bool Spout::queueParticles(FluidType kind, int count, float temperature) {
    if (isRemovalRequested() || !hasRoom())
        return false;
    // The level can change the number of drops that a goal takes. At 0, nothing is queued and the
    // caller hears a refusal.
    if (mIsGoal && mLevel && count > 0) {
        count = mLevel->goalReached(*this, kind, count);
        if (count == 0)
            return false;
    }
    mQueue.add({kind, temperature}, count);
    return true;
}

void Spout::update(float dt) {
    InteractiveObject::update(dt);
    pour(dt);
    _turnValve(dt);
    if (mEmitter)
        mEmitter->update(dt);
}

void Spout::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    InteractiveObject::drawLayer(batch, layer);
    if (mEmitter && layer == 0)
        mEmitter->draw(batch);
}

void Spout::pour(float dt) {
    // countDue() also updates the fraction it carries over, so it must run just once a step, in
    // the initializer.
    for (int due = mQueue.countDue(dt); due > 0; --due)
        mQueue.removeNext();
}

void Spout::_turnValve(float dt) {
    Sprite* valve = mSprites[mValveSprite];
    if (!valve)
        return;
    // The valve turns towards 135 degrees when on and 0 when off, by at most 270 degrees a second:
    // half a second for the whole way.
    const float way = (mIsOn ? 135 * Tessaro::kDegree : 0) - valve->getLocalAngle();
    const float most = 270 * Tessaro::kDegree * dt;
    valve->setLocalAngle(valve->getLocalAngle() + std::clamp(way, -most, most));
}

// Fluid can go on from here to the connected spouts.
void Spout::addProspects(Prospects& prospects) const {
    InteractiveObject::addProspects(prospects);
    for (const Spout* target : mTargets) {
        if (target && target->isGoal())
            prospects.inlets.push_back({mShapes.bounds(), target});
        // Fluid keeps its kind on the way to a target that is no goal, hence one entry for each
        // kind. The rise is that of 1000 drops, 320 units.
        for (int kind = 0; target && !target->isGoal() && kind < kFluidTypeCount; ++kind)
            prospects.ways.push_back({.from = FluidType(kind),
                                      .entry = mShapes.bounds(),
                                      .to = FluidType(kind),
                                      .exit = target->getMouthPosition(),
                                      .rise = heightOf(kMany)});
    }
}

}
