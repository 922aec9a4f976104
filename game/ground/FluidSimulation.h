#pragma once

#include "game/ground/FluidKind.h"
#include "game/ground/Grid.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Fluvo {

class FluidContacts;

constexpr int kNoParticle = -1;

// Remembers a particle beyond the step: its place may belong to another one by then.
struct ParticleRef {
    int particle = kNoParticle;
    std::uint32_t birth = 0;
};

// Two particles of different fluids that touch, or two of mud.
struct ParticlePair {
    ParticleRef a;   // of the lower kind
    ParticleRef b;
    Vector2 point;   // half-way between them
};

// Is told in each step which fluids meet. It may add, remove and convert particles.
class FluidContactListener {
public:
    virtual ~FluidContactListener() = default;
    virtual void fluidsTouch(std::span<const ParticlePair> pairs) = 0;
};

// The fluids of one level: particles that push each other apart and drag each other along. They know no soil;
// whoever steps them puts them back where soil is, after each separation.
//
// A particle is a number. It keeps its place for life. `capacity` new particles of each kind fit in. Each
// kind has places for all of them together, so a particle that changes its kind always finds room.
class FluidSimulation {
public:
    static constexpr int kCapacity = 400;
    static constexpr int kTrail = 8;

    explicit FluidSimulation(const AABB& bounds, int capacity = kCapacity);
    ~FluidSimulation();
    FluidSimulation(const FluidSimulation&) = delete;
    FluidSimulation& operator=(const FluidSimulation&) = delete;

    // kNoParticle when the kind is full. The speed is the way from `previous` to `position`, in a step.
    int addParticleToKind(FluidType kind, Vector2 position, Vector2 previous, float temperature = 0);
    int addParticle(FluidType kind, Vector2 position, float temperature = 0);
    // For a drop that was removed, and returns as another fluid: a full kind takes it, too.
    int addConverted(FluidType kind, Vector2 position, Vector2 previous, float temperature);
    void removeParticle(int particle);
    // Returns the number that the drop has as another fluid. It keeps `speed` of its speed.
    int convertParticle(int particle, FluidType kind, float speed = 1);

    bool isAlive(int particle) const { return mAlive[std::size_t(particle)]; }
    bool isAlive(ParticleRef ref) const;
    ParticleRef refTo(int particle) const;
    int count(FluidType kind) const { return mPools[kind].live; }
    int count() const;
    int getRoom(FluidType kind) const;                 // for new particles
    int getCapacityOfAll() const { return mPlaces; }   // all kinds together

    FluidType kindOf(int particle) const { return FluidType(particle / mPlaces); }
    Vector2& position(int particle) { return mPosition[std::size_t(particle)]; }
    Vector2 position(int particle) const { return mPosition[std::size_t(particle)]; }
    Vector2& previous(int particle) { return mPrevious[std::size_t(particle)]; }
    Vector2& velocity(int particle) { return mVelocity[std::size_t(particle)]; }   // units a second
    Vector2 velocity(int particle) const { return mVelocity[std::size_t(particle)]; }
    Vector2& force(int particle) { return mForce[std::size_t(particle)]; }   // until the next update
    float& temperature(int particle) { return mTemperature[std::size_t(particle)]; }   // 4 hot, -4 cold
    float temperature(int particle) const { return mTemperature[std::size_t(particle)]; }
    float& life(int particle) { return mLife[std::size_t(particle)]; }
    float& dryness(int particle) { return mDryness[std::size_t(particle)]; }
    bool& baked(int particle) { return mFlags[std::size_t(particle)].baked; }
    bool fromCharacter(int particle) const { return mFlags[std::size_t(particle)].fromCharacter; }
    bool& fromCharacter(int particle) { return mFlags[std::size_t(particle)].fromCharacter; }
    bool spent(int particle) const { return mFlags[std::size_t(particle)].spent; }   // the friend has had it
    bool& spent(int particle) { return mFlags[std::size_t(particle)].spent; }
    // Where it was that many drawn frames ago, 0 to 7.
    Vector2 trail(int particle, int frames) const {
        return mTrail[std::size_t(particle * kTrail + ((mFrame - frames) & (kTrail - 1)))];
    }
    float size(int particle) const { return mSize[std::size_t(particle)]; }   // its drawn width

    // The places of a kind that may be taken, rounded up to four.
    std::pair<int, int> placesOf(FluidType kind) const {
        return {kind * mPlaces, kind * mPlaces + (mPools[kind].highest + 4) / 4 * 4};
    }
    // Calls f(particle) for each live one, by kind and place. f may remove the particle it is given.
    template <class F> void forEach(FluidType kind, F&& f) const {
        const int first = kind * mPlaces;
        for (int i = first; i <= first + mPools[kind].highest; ++i)
            if (mAlive[std::size_t(i)])
                f(i);
    }
    template <class F> void forEach(F&& f) const {
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            forEach(FluidType(kind), f);
    }
    // Appends all live particles within the box, and possibly some beside it.
    void findIn(const AABB& box, std::vector<int>& found) const;

    // Appends the faster one of each two that hit each other head on with more than this speed.
    void findClashing(float speed, std::vector<int>& found) const;

    void setContactListener(FluidContactListener* listener) { mListener = listener; }
    // What a friend is showered with falls down all the same.
    void setGravityDirection(Vector2 direction) { mGravityDirection = direction; }
    Vector2 getGravityDirection() const { return mGravityDirection; }
    // For `steps` steps the particle keeps only `factor` of its speed.
    void slowDown(int particle, float factor, int steps);
    void pushParticlesFrom(Vector2 centre, float radius, float strength);

    // A fixed step is: update; separate and the soil; separate and the soil.
    void update(float dt);
    void separate();
    static float riseOf(float speed);   // units that a drop with this speed upwards gets
    // Once a drawn frame. A test that only steps calls it, too: soil puts lost particles back on their trail.
    void frameUpdate();
    int contactCount() const;   // of the last update

private:
    struct Pool {
        std::vector<int> free;   // the last one freed is taken first
        int highest = 0;
        int live = 0;
        bool toldFull = false;
    };
    struct Flags {
        bool baked = false;
        bool fromCharacter = false;
        bool spent = false;
    };
    struct Slowed {
        ParticleRef particle;
        float factor;
        int steps;
    };

    int _add(FluidType kind, Vector2 position, Vector2 previous, float temperature);
    void _age(float dt);
    void _report();
    void _turnShowersDown();
    void _integrate(float dt);

    const int mCapacity;
    const int mPlaces;   // of each kind
    Pool mPools[kFluidTypeCount];
    // By particle.
    std::vector<std::uint8_t> mAlive;
    std::vector<std::uint32_t> mBirth;
    std::vector<Vector2> mPosition, mPrevious, mVelocity, mForce;
    std::vector<float> mSize, mLife, mTemperature, mDryness, mAloneFor;
    std::vector<Flags> mFlags;
    std::vector<Vector2> mTrail;   // a ring of eight for each particle
    int mFrame = 0;                // where the newest lies in each ring

    std::vector<int> mLive;
    std::vector<Slowed> mSlowed;
    std::vector<ParticlePair> mPairs;
    Vector2 mGravityDirection = {0, -1};
    float mTouchingDistance = 2.25f;
    float mSparse = 0;       // a particle is small up to this density and has its full size from that one on
    float mCrowded = 0.7f;   // above, streams fall apart into beads; below, they become tubes
    FluidContactListener* mListener = nullptr;
    std::unique_ptr<FluidContacts> mContacts;
};

}
