#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Grid.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Fluvo {

class FluidContacts;

constexpr int kNoParticle = -1;

// A storable reference to a particle. isAlive() returns false once the particle is gone, even if a new one
// has the same number.
struct ParticleRef {
    int particle = kNoParticle;
    std::uint32_t birth = 0;
};

// Two particles of different fluids that touch, or two of mud.
struct ParticlePair {
    ParticleRef a;   // the one whose kind has the lower number
    ParticleRef b;
    Vector2 point;   // half-way between them
};

// The simulation calls fluidsTouch() in each step. The listener may add, remove and convert particles.
class FluidContactListener {
public:
    virtual ~FluidContactListener() = default;
    virtual void fluidsTouch(std::span<const ParticlePair> pairs) = 0;
    // True if something solid lies between two particles at these places, which then don't touch.
    virtual bool areApart(Vector2, Vector2) const { return false; }
};

// The fluids of one level: particles that push each other apart and drag each other along. The simulation
// knows nothing of the soil: after each separate(), the caller moves particles out of the soil.
//
// A particle is identified by a number, which stays the same until the particle is removed or converted.
// New particles are refused while their kind has `capacity` particles. Converted ones are not: each kind has
// enough places for the particles of all kinds together.
class FluidSimulation {
public:
    static constexpr int kCapacity = 400;
    static constexpr int kTrail = 8;

    explicit FluidSimulation(const AABB& bounds, int capacity = kCapacity);
    ~FluidSimulation();
    FluidSimulation(const FluidSimulation&) = delete;
    FluidSimulation& operator=(const FluidSimulation&) = delete;

    // Returns kNoParticle if the kind is full. `previous`, the position one step earlier, sets the speed.
    int addParticleToKind(FluidType kind, Vector2 position, Vector2 previous, float temperature = 0);
    int addParticle(FluidType kind, Vector2 position, float temperature = 0);
    // For a drop that was removed and comes back as another fluid. It is added even if the kind is full.
    int addConverted(FluidType kind, Vector2 position, Vector2 previous, float temperature);
    void removeParticle(int particle);
    // Returns the new number of the particle. `speed`: the fraction of its speed that it keeps.
    int convertParticle(int particle, FluidType kind, float speed = 1);

    bool isAlive(int particle) const { return mAlive[std::size_t(particle)]; }
    bool isAlive(ParticleRef ref) const;
    ParticleRef refTo(int particle) const;
    int count(FluidType kind) const { return mPools[kind].live; }
    int count() const;
    int getRoom(FluidType kind) const;                 // how many new particles can be added
    int getCapacityOfAll() const { return mPlaces; }   // of all kinds together

    FluidType kindOf(int particle) const { return FluidType(particle / mPlaces); }
    Vector2& position(int particle) { return mPosition[std::size_t(particle)]; }
    Vector2 position(int particle) const { return mPosition[std::size_t(particle)]; }
    Vector2& previous(int particle) { return mPrevious[std::size_t(particle)]; }
    Vector2& velocity(int particle) { return mVelocity[std::size_t(particle)]; }   // units a second
    Vector2 velocity(int particle) const { return mVelocity[std::size_t(particle)]; }
    Vector2& force(int particle) { return mForce[std::size_t(particle)]; }             // reset by each update
    float& temperature(int particle) { return mTemperature[std::size_t(particle)]; }   // 4: hot, -4: cold
    float temperature(int particle) const { return mTemperature[std::size_t(particle)]; }
    float& dryness(int particle) { return mDryness[std::size_t(particle)]; }
    bool& baked(int particle) { return mFlags[std::size_t(particle)].baked; }
    bool fromCharacter(int particle) const { return mFlags[std::size_t(particle)].fromCharacter; }
    bool& fromCharacter(int particle) { return mFlags[std::size_t(particle)].fromCharacter; }
    // True if a goal has already counted the particle.
    bool spent(int particle) const { return mFlags[std::size_t(particle)].spent; }
    bool& spent(int particle) { return mFlags[std::size_t(particle)].spent; }
    // Where the particle was this number of drawn frames ago, from 0 to 7.
    Vector2 trail(int particle, int frames) const {
        return mTrail[std::size_t(particle * kTrail + ((mFrame - frames) & (kTrail - 1)))];
    }
    float size(int particle) const { return mSize[std::size_t(particle)]; }   // drawn width

    // The range of numbers in use by a kind; its length is rounded up to a multiple of four.
    std::pair<int, int> placesOf(FluidType kind) const {
        return {kind * mPlaces, kind * mPlaces + (mPools[kind].highest + 4) / 4 * 4};
    }
    // Calls f(particle) for each live particle, in the order of their numbers. f may remove that particle.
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
    // Appends all live particles in the box, and possibly some near it.
    void findIn(const AABB& box, std::vector<int>& found) const;
    // True if there is no room for another particle here. Adding one would raise the pressure, and push fluid
    // through the soil.
    bool isCrowded(FluidType kind, Vector2 point);

    // For each pair of neighbours of the same kind that move in opposite directions, appends the faster one
    // if it is faster than `speed`.
    void findClashing(float speed, std::vector<int>& found) const;

    void setContactListener(FluidContactListener* listener) { mListener = listener; }
    // Fluid that is poured over the friend ignores this direction and always falls down.
    void setGravityDirection(Vector2 direction) { mGravityDirection = direction; }
    Vector2 getGravityDirection() const { return mGravityDirection; }
    // In each of the next `steps` steps, the speed of the particle is multiplied by `factor`.
    void slowDown(int particle, float factor, int steps);
    void pushParticlesFrom(Vector2 centre, float radius, float strength);

    // A fixed step consists of update(), then twice separate() and the collision with the soil.
    void update(float dt);
    void separate();
    static float riseOf(float speed);   // height in units that a drop reaches if thrown up at this speed
    // Records the positions for trail(). Call it once per drawn frame, also in tests: a particle that got
    // into the soil is put back to one of these positions.
    void frameUpdate();
    int contactCount() const;   // in the last update

private:
    struct Pool {
        std::vector<int> free;   // the place that was freed last is used first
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
    const int mPlaces;   // for each kind
    Pool mPools[kFluidTypeCount];
    // Indexed by particle.
    std::vector<std::uint8_t> mAlive;
    std::vector<std::uint32_t> mBirth;
    std::vector<Vector2> mPosition, mPrevious, mVelocity, mForce;
    std::vector<float> mSize, mTemperature, mDryness, mAloneFor;
    std::vector<Flags> mFlags;
    std::vector<Vector2> mTrail;   // a ring buffer of kTrail positions for each particle
    int mFrame = 0;                // index of the newest position in each ring buffer

    std::vector<int> mLive;
    std::vector<int> mNear;   // a member only to avoid allocations
    std::vector<Slowed> mSlowed;
    std::vector<ParticlePair> mPairs;
    Vector2 mGravityDirection = {0, -1};
    float mTouchingDistance = 2.25f;
    // A particle has its minimum size up to the density mSparse, and its maximum size from mCrowded on.
    // Higher values of mCrowded make streams look like beads, lower ones like tubes.
    float mSparse = 0;
    float mCrowded = 1;
    FluidContactListener* mListener = nullptr;
    std::unique_ptr<FluidContacts> mContacts;
};

}
