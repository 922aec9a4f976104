#pragma once

#include "engine/scene/ParticleEmitter.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Shares.h"
#include "game/objects/SpoutMouth.h"
#include "game/objects/SpoutQueue.h"
#include "game/objects/Temperature.h"

#include <memory>
#include <vector>

namespace Fluvo {

// Receives the fluid that a spout pours, instead of the level. Implemented by balloons, which can hang on a
// spout.
class SpoutSink {
public:
    virtual ~SpoutSink() = default;
    virtual void take(FluidType kind) = 0;
};

// Brings fluid into a level, or takes it away. This class has what all kinds of spouts share: the mouth, the
// drops that wait inside, and connections to other spouts. Level files choose the kind by "SpoutType", and
// ObjectKinds.cpp lists the classes.
class Spout : public InteractiveObject {
public:
    static constexpr int kEndless = SpoutQueue::kEndless;   // as a number of drops

    Spout(Vector2 position, Vector2 scale, float angle = 0)
        : InteractiveObject(ObjectType::Spout, position, scale, angle) {}

    void loadProperties(const PropertyList& properties) override;
    void definitionLoaded() override { mHasSupply = true; }
    void update(float dt) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    void objectRemoved(InteractiveObject& other) override;
    void addProspects(Prospects& prospects) const override;

    // Takes fluid from another spout. False: it can't take any at the moment.
    virtual bool queueParticles(FluidType kind, int count, float temperature);
    void setSupply(FluidType kind, int count, float temperature);   // replaces its contents
    bool isEmpty() const { return mQueue.isEmpty(); }
    virtual void setSink(SpoutSink*) {}   // null: what it pours flows into the level

    // Fluid goes on to the targets, each with its own probability from 0 to 1.
    void addSplitTarget(Spout& target, float probability);
    const std::vector<Spout*>& getSplitTargets() const { return mTargets; }   // null: the target was removed

    Vector2 getMouthPosition(float beyond = 0) const { return mMouth.position(*this, beyond); }
    Vector2 getAim() const { return mMouth.aim(*this); }   // the direction in which it pours; length 1
    bool cutsHole() const { return mCutsHole; }            // the level removes the soil around it
    virtual bool isSprinkler() const { return false; }
    bool isGoal() const { return mIsGoal; }
    void setGoal(bool isGoal) { mIsGoal = isGoal; }

protected:
    // Called in each step, to let drops leave the queue. Here, they disappear.
    virtual void pour(float dt);
    // Whether it can take another drop from other spouts. It takes none while it is off.
    virtual bool hasRoom() const { return mIsOn && !mQueue.isFull(); }
    virtual void becomeOutlet() {}   // called when another spout is connected to this one
    Spout* pickTarget() const;       // picks a target at random; null: the drop can't go on

    static constexpr int kMany = 1000;   // drops; in Prospects, larger supplies count as this many
    // How high the drops would fill a narrow shaft around the mouth, in units.
    static float heightOf(int drops) { return 0.32f * float(drops); }

    SpoutMouth mMouth;
    SpoutQueue mQueue;
    std::unique_ptr<Tessaro::ParticleEmitter> mEmitter;   // for show, such as smoke; can be null

private:
    void _readSupply(const PropertyList& properties);
    void _turnValve(float dt);

    std::vector<Spout*> mTargets;
    Shares mShares;   // of the targets
    Temperature mTemperature = Temperature::Normal;
    bool mHasSupply = false;   // it was filled; loading it again doesn't refill it
    bool mCutsHole = true;
    bool mIsGoal = false;
    int mValveSprite = -1;
};

}
