#pragma once

#include "engine/scene/ParticleEmitter.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Shares.h"
#include "game/objects/SpoutMouth.h"
#include "game/objects/Temperature.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// Receives all fluid that comes out of a spout. Implemented by balloons, which can hang on a spout.
class SpoutSink {
public:
    virtual ~SpoutSink() = default;
    virtual void take(FluidType kind) = 0;
};

// Brings fluid into a level, or takes it away. Fluid waits in a queue, and leaves through the mouth at a
// constant rate.
class Spout : public InteractiveObject {
public:
    enum Kind {
        Open,           // pours until it is empty
        Touch,          // pours while a finger touches it
        Drain,          // removes fluid
        Splitter,       // passes each drop to one of the spouts that it is connected to
        Particlinator   // removes the fluid that splitters pass to it, and shows animations
    };
    static constexpr int kEndless = -1;   // as a count of drops

    Spout(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void definitionLoaded() override { mHasSupply = true; }
    void update(float dt) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2 position) override;
    void touchMoved(Vector2, Vector2) override {}
    void touchUp(Vector2 position) override;
    bool keepsFinger(Vector2 position) const override;
    void objectRemoved(InteractiveObject& other) override;
    void addProspects(Prospects& prospects) const override;

    // Adds drops to the queue. False: the spout can't take any at the moment.
    bool queueParticles(FluidType kind, int count, float temperature);
    void setSupply(FluidType kind, int count, float temperature);   // replaces its contents
    void addSplitTarget(Spout& target, float probability);          // 0 to 1
    void setSink(SpoutSink* sink) { mSink = sink; }

    Kind getKind() const { return mKind; }
    Vector2 getMouthPosition(float beyond = 0) const { return mMouth.position(*this, beyond); }
    Vector2 getAim() const { return mMouth.aim(*this); }   // the direction in which it pours; length 1
    bool isEmpty() const { return mQueue.empty(); }
    bool cutsHole() const { return mCutsHole; }   // the level removes the soil around it
    bool isSprinkler() const { return mMouth.sweeps() && !mIsCharacterSpout; }
    bool isGoal() const { return mIsGoal; }
    void setGoal(bool isGoal) { mIsGoal = isGoal; }
    const std::vector<Spout*>& getSplitTargets() const { return mTargets; }

    // Call it for the shower above the friend.
    void setCharacterSpout() { mIsCharacterSpout = true; }

private:
    struct Portion {
        FluidType kind;
        float temperature;
    };
    struct Show {   // the animations of one sprite of the particlinator
        int sprite;
        std::string idle, shoot, broken;
    };

    void _readSupply(const PropertyList& properties);
    void _readShow(const PropertyList& properties);
    void _spriteDid(const Tessaro::SpriteEvent& event);
    void _updateBlocked();
    void _pour(float dt);
    void _gasp();
    float _getPressure() const;
    bool _release(float dt);   // the next portion; false: no room for it
    bool _isBuried() const;
    void _updateShow(float dt);
    void _turnValve(float dt);
    bool _split(int particle, FluidSimulation& fluid);
    void _drawGauge(Tessaro::SpriteBatch& batch) const;

    Kind mKind = Open;
    SpoutMouth mMouth;
    std::deque<Portion> mQueue;
    bool mIsEndless = false;   // the first portion is never used up
    int mQueueLimit = 1000000;
    int mPerSecond = 1;
    float mCarry = 0;        // fraction of a drop that is left over from the last step
    std::size_t mFull = 0;   // drops that it was filled with
    bool mSputters = false;
    float mGasp = 0;   // seconds until it pours again
    Temperature mTemperature = Temperature::Normal;
    bool mIsBlockable = false;
    bool mIsBlocked = false;   // something lies in front of its mouth
    bool mIsSealed = false;    // what blocks the mouth can't be dug away
    bool mIsFull = false;      // no room at the mouth for the next drop
    bool mHasSupply = false;   // it was filled; loading it again doesn't refill it
    bool mCutsHole = true;
    bool mIsGoal = false;
    std::string mGoalPreset;
    bool mIsCharacterSpout = false;
    std::vector<Spout*> mTargets;
    Shares mShares;   // of the targets
    SpoutSink* mSink = nullptr;

    int mValveSprite = -1;
    std::optional<Vector2> mGauge;   // where a dial shows how much is left, in the spout's own space
    std::unique_ptr<Tessaro::ParticleEmitter> mEmitter;
    std::vector<Show> mShow;
    bool mHasSounded = false;
    float mShootTime = 0;
};

}
