/*
 * Stores the particles of all fluids and moves them in fixed steps. Each kind owns an equal range
 * of numbers, so a particle's kind is its number divided by the range's length, and a change of
 * kind means a new number. Speed lives in the difference between position and previous position;
 * mVelocity is derived from it. In update(), contacts are found first and add their push, then
 * ageing and the listener may remove or convert particles, and the integration comes last and uses
 * up the forces. The caller then runs separate() and its own soil collision.
 */
#include "game/ground/FluidSimulation.h"

#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/files/Tweakables.h"
#include "game/ground/FluidContacts.h"
#include "game/ground/FluidKind.h"

namespace Fluvo {

namespace {

constexpr float kGravity = 10;   // units/s²
constexpr Vector2 kDown = {0, -1};

}

FluidSimulation::FluidSimulation(const AABB& bounds, int capacity)
    : mCapacity(capacity), mPlaces(capacity * kFluidTypeCount),
      mContacts(std::make_unique<FluidContacts>(bounds, mPlaces)) {
    // A multiple of four keeps the rounded range of placesOf(), and the two-at-a-time loop in
    // _integrate(), inside the kind's own places.
    TESSARO_ASSERT(capacity > 0 && capacity % 4 == 0);
    for (Pool& pool : mPools)
        for (int i = mPlaces; i-- > 0;)
            pool.free.push_back(i);
    const std::size_t all = std::size_t(mPlaces * kFluidTypeCount + FluidContacts::kFillers);
    mAlive.resize(all);
    mBirth.resize(all);
    for (auto* field : {&mPosition, &mPrevious, &mVelocity, &mForce})
        field->resize(all);
    for (auto* field : {&mSize, &mTemperature, &mDryness, &mAloneFor})
        field->resize(all);
    mFlags.resize(all);
    mTrail.resize(all * kTrail);
    mPosition[all - 1] = {1e6f, 1e6f};   // the fillers are out of reach of all particles
    mPosition[all - 2] = {-1e6f, -1e6f};
    // The mappings hold pointers into this object, so the destructor has to remove them.
    Tessaro::Tweakables::mapFloat("COLLISION_DISTANCE", &mTouchingDistance, this);
    Tessaro::Tweakables::mapFloat("PARTICLE_SIZE_DENSITY_MIN", &mSparse, this);
    Tessaro::Tweakables::mapFloat("PARTICLE_SIZE_DENSITY_MAX", &mCrowded, this);
}

FluidSimulation::~FluidSimulation() { Tessaro::Tweakables::removeMappingsOfOwner(this); }

int FluidSimulation::getRoom(FluidType kind) const {
    // Conversions may take a kind past its capacity, which is why the result is held at 0: with a
    // capacity of 400 and 420 live particles, the difference is -20.
    return std::max(std::min(mCapacity - mPools[kind].live, mPlaces - count()), 0);
}

int FluidSimulation::addParticleToKind(FluidType kind, Vector2 position, Vector2 previous,
                                       float temperature) {
    if (getRoom(kind) > 0)
        return _add(kind, position, previous, temperature);
    bool& toldFull = mPools[kind].toldFull;
    if (!toldFull)   // no fault: taps and other sources wait until there is room
        Tessaro::Logger::printf("Tessaro", Tessaro::Logger::Info, "No more free particles!!!\n");
    toldFull = true;
    return kNoParticle;
}

int FluidSimulation::addConverted(FluidType kind, Vector2 position, Vector2 previous, float temperature) {
    // A kind has as many places as all kinds may use together, so a total below mPlaces guarantees
    // a free place in this pool.
    return count() < mPlaces ? _add(kind, position, previous, temperature) : kNoParticle;
}

// Needs a free place in the pool, which the callers ensure: two check the room, and
// convertParticle() relies on its living particle of another kind taking up one of the total.
int FluidSimulation::_add(FluidType kind, Vector2 position, Vector2 previous, float temperature) {
    Pool& pool = mPools[kind];
    const int place = pool.free.back();
    pool.free.pop_back();
    pool.highest = std::max(pool.highest, place);
    ++pool.live;

    // With 2000 places for each kind, kind 2 and place 7 give 4007, and kindOf() gets 2 back by
    // division.
    const int particle = kind * mPlaces + place;
    const std::size_t i = std::size_t(particle);
    mAlive[i] = true;
    mPosition[i] = position;
    mPrevious[i] = previous;
    mVelocity[i] = {};
    mForce[i] = {};
    mSize[i] = kFluidKinds[kind].sizeMinimum;
    mTemperature[i] = temperature;
    mDryness[i] = 0;
    mAloneFor[i] = 0;
    mFlags[i] = {};
    // Without this, a new particle would trail back to where the last user of its place had been.
    std::fill_n(&mTrail[i * kTrail], kTrail, position);
    return particle;
}

int FluidSimulation::addParticle(FluidType kind, Vector2 position, float temperature) {
    return addParticleToKind(kind, position, position, temperature);
}

void FluidSimulation::removeParticle(int particle) {
    // Removing a particle twice does nothing the second time, so the place can't enter the free
    // list twice.
    if (particle == kNoParticle || !isAlive(particle))
        return;
    Pool& pool = mPools[kindOf(particle)];
    const int first = kindOf(particle) * mPlaces;
    mAlive[std::size_t(particle)] = false;
    // Makes every stored ParticleRef to this particle stale before the place is used again.
    ++mBirth[std::size_t(particle)];
    --pool.live;
    pool.toldFull &= pool.live > mCapacity / 2;   // log it again only after the pool was half empty
    pool.free.push_back(particle - first);
    // Drops to the last live place: with 0, 3 and 7 in use, removing 7 leaves 3. In an empty pool
    // it stays 0, so `highest` alone doesn't prove that a particle is there.
    while (pool.highest > 0 && !mAlive[std::size_t(first + pool.highest)])
        --pool.highest;
}

// Expects a living particle. A change of kind gives it a new number and birth, so old references
// die, and with them a running slowDown(). The baked flag and the trail start afresh.
int FluidSimulation::convertParticle(int particle, FluidType kind, float speed) {
    const std::size_t from = std::size_t(particle);
    const Vector2 position = mPosition[from];
    // Moves the previous position closer to scale the speed: from 4 to 5 at a `speed` of 0.5, it
    // becomes 4.5.
    const Vector2 before = position + (mPrevious[from] - position) * speed;
    if (kind == kindOf(particle)) {
        mPrevious[from] = before;
        mVelocity[from] *= speed;
        return particle;
    }
    const int converted = _add(kind, position, before, mTemperature[from]);
    const std::size_t to = std::size_t(converted);
    mVelocity[to] = mVelocity[from] * speed;
    mForce[to] = mForce[from];
    mSize[to] = mSize[from];
    mAloneFor[to] = mAloneFor[from];
    // Dryness is kept only by kinds that dry, since _age() would never change it in the others.
    mDryness[to] = kFluidKinds[kind].dryingRate > 0 ? mDryness[from] : 0;
    mFlags[to].fromCharacter = mFlags[from].fromCharacter;
    mFlags[to].spent = mFlags[from].spent;
    mContacts->replace(particle, converted);
    removeParticle(particle);
    return converted;
}

bool FluidSimulation::isAlive(ParticleRef ref) const {
    // kNoParticle has to be ruled out first, because -1 can't be used as an index. The birth
    // number then tells a new particle in the same place from the old one.
    return ref.particle != kNoParticle && isAlive(ref.particle) &&
           mBirth[std::size_t(ref.particle)] == ref.birth;
}

ParticleRef FluidSimulation::refTo(int particle) const { return {particle, mBirth[std::size_t(particle)]}; }

int FluidSimulation::count() const {
    int live = 0;
    for (const Pool& pool : mPools)
        live += pool.live;
    return live;
}

void FluidSimulation::slowDown(int particle, float factor, int steps) {
    // Several entries for one particle add up: two with a factor of 0.5 leave a quarter of the
    // speed after a step.
    mSlowed.push_back({refTo(particle), factor, steps});
}

void FluidSimulation::pushParticlesFrom(Vector2 centre, float radius, float strength) {
    forEach([&](int particle) {
        const Vector2 away = position(particle) - centre;
        // The force is equally strong at any distance inside the radius, and steam gets a fifth of
        // it. It lasts for one step, as _integrate() clears it.
        if (away.lengthSquared() < radius * radius)
            force(particle) += away.normalized() * (kindOf(particle) == kSteam ? strength * 0.2f : strength);
    });
}

void FluidSimulation::frameUpdate() {
    // The mask wraps 7 back to 0, which works only while kTrail is a power of two.
    mFrame = (mFrame + 1) & (kTrail - 1);
    forEach([&](int particle) { mTrail[std::size_t(particle * kTrail + mFrame)] = position(particle); });
}

void FluidSimulation::findIn(const AABB& box, std::vector<int>& found) const {
    const std::size_t before = found.size();
    mContacts->findIn(box, found);
    std::erase_if(
        found, [&, i = std::size_t(0)](int particle) mutable { return i++ >= before && !isAlive(particle); });
}

// Still water isn't dense enough to be a crowd. Drops are counted without steam, and steam without drops,
// unless there are very many particles.
bool FluidSimulation::isCrowded(FluidType kind, Vector2 point) {
    constexpr float kReach = 2.5f;
    constexpr std::size_t kFull = 24;     // drops, slightly compressed
    constexpr std::size_t kPacked = 90;   // particles of any kind, as in a closed pot full of steam
    mNear.clear();
    findIn(AABB(point - Vector2(kReach, kReach), point + Vector2(kReach, kReach)), mNear);
    const auto inTheWay = std::count_if(mNear.begin(), mNear.end(), [&](int particle) {
        return (kindOf(particle) == kSteam) == (kind == kSteam);
    });
    // For example, 20 steam particles and 30 drops leave room for steam, as 20 is within 24 and 50
    // within 90, but not for another drop.
    return std::size_t(inTheWay) > kFull || mNear.size() > kPacked;
}

void FluidSimulation::findClashing(float speed, std::vector<int>& found) const {
    mContacts->forEach([&](int a, int b) {
        const Vector2 va = velocity(a), vb = velocity(b);
        const float fastA = va.lengthSquared(), fastB = vb.lengthSquared();
        // A product of 0 counts too, so a fast particle that meets one at rest is found. Speeds
        // are compared as squares. A particle with several such neighbours is appended once for
        // each.
        if (dot(va, vb) <= 0 && std::max(fastA, fastB) > speed * speed && isAlive(a) && isAlive(b))
            found.push_back(fastA > fastB ? a : b);
    });
}

int FluidSimulation::contactCount() const { return mContacts->count(); }

void FluidSimulation::update(float dt) {
    mLive.clear();
    forEach([&](int particle) { mLive.push_back(particle); });
    // Positions don't change until _integrate(), so the contacts and densities found here fit them
    // throughout the steps between.
    mContacts->find(mLive, mPosition.data());
    mContacts->push(mVelocity.data(), mForce.data(), dt);
    _age(dt);
    _report();
    // Comes after the reactions, so that a converted particle is turned with the gravity and mass
    // of its new kind.
    _turnShowersDown();
    _integrate(dt);
    // Runs after the movement, so the factor takes effect in the next step's speed. Entries go
    // when their steps are used up or their particle is gone.
    std::erase_if(mSlowed, [&](Slowed& slowed) {
        if (!isAlive(slowed.particle))
            return true;
        const Vector2 now = position(slowed.particle.particle);
        Vector2& before = previous(slowed.particle.particle);
        before = now + (before - now) * slowed.factor;
        return --slowed.steps <= 0;
    });
}

// Energy balance without damping, for a fluid of normal gravity: a speed of 10 gives 100 / 20 = 5
// units.
float FluidSimulation::riseOf(float speed) { return speed * speed / (2 * kGravity); }

// Only the positions are handed over, not the previous ones, so a shift made here also becomes
// speed in the next step.
void FluidSimulation::separate() { mContacts->separate(mPosition.data()); }

void FluidSimulation::_age(float dt) {
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        const FluidKind& fluid = kFluidKinds[kind];
        if (fluid.dryingRate > 0)
            forEach(FluidType(kind), [&](int particle) {
                // Dryness grows evenly and stops at 1: at a rate of 0.1 that takes ten seconds.
                dryness(particle) = std::min(dryness(particle) + fluid.dryingRate * dt, 1.0f);
            });
        if (fluid.lonelyTime > 0)
            forEach(FluidType(kind), [&](int particle) {
                // `hurry` is compared with the squared speed, so it stands for about 0.9 units a
                // second.
                constexpr float crowd = 0.5f, hurry = 0.8f;
                float& alone = mAloneFor[std::size_t(particle)];
                const bool busy =
                    mContacts->densityOf(particle) > crowd || velocity(particle).lengthSquared() > hurry;
                // One busy step starts the count again, so only a particle that is thinly
                // surrounded and slow for the whole lonelyTime disappears.
                alone = busy ? 0 : alone + dt;
                if (alone >= fluid.lonelyTime)
                    removeParticle(particle);
            });
    }
}

void FluidSimulation::_report() {
    if (!mListener)
        return;
    mPairs.clear();
    const auto areApart = [this](int a, int b) { return mListener->areApart(position(a), position(b)); };
    // _age() may have removed a particle since the contacts were found, hence the check. The pairs
    // are collected before the listener is called, because its conversions change mContacts.
    for (const auto [a, b] : mContacts->touching(mTouchingDistance, kMud, areApart))
        if (isAlive(a) && isAlive(b)) {
            ParticlePair& pair = mPairs.emplace_back();
            pair.a = refTo(a);
            pair.b = refTo(b);
            pair.point = (position(a) + position(b)) * 0.5f;
        }
    if (!mPairs.empty())
        mListener->fluidsTouch(mPairs);
}

void FluidSimulation::_turnShowersDown() {
    // _integrate() applies the common gravity to showers as well, so this adds the difference.
    // With gravity pointing up, the turn is (0, -2), and up 1 plus down 2 leaves down 1.
    const Vector2 turn = kDown - mGravityDirection;
    if (turn == Vector2())
        return;
    forEach([&](int particle) {
        const FluidKind& fluid = kFluidKinds[kindOf(particle)];
        // Multiplied by the mass because _integrate() divides forces by it, while gravity acts
        // without it.
        if (fromCharacter(particle))
            force(particle) += turn * (kGravity * fluid.gravity * fluid.mass);
    });
}

// Moves the particles, two at a time. Free places between them are moved as well, which has no effect.
void FluidSimulation::_integrate(float dt) {
    using namespace Lanes;
    // mSparse and mCrowded must differ, or this divides by zero.
    const float perDensity = 1 / (mCrowded - mSparse);
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        const FluidKind& fluid = kFluidKinds[kind];
        if (!mPools[kind].live)
            continue;
        const Vector2 fall = mGravityDirection * (kGravity * fluid.gravity * dt * dt);
        // Four lanes hold two positions, as x, y, x, y.
        const Floats gravity = {fall.x, fall.y, fall.x, fall.y};
        const std::size_t first = std::size_t(kind * mPlaces);
        for (std::size_t i = first; i <= first + std::size_t(mPools[kind].highest); i += 2) {
            const Floats now = load<Floats>(&mPosition[i]);
            // The last movement, damped, plus the acceleration times dt squared gives the new
            // movement. Since speed is stored as distance per step, dt has to stay the same from
            // step to step.
            const Floats step = (now - load<Floats>(&mPrevious[i])) * fluid.damping +
                                load<Floats>(&mForce[i]) * (dt * dt / fluid.mass) + gravity;
            store(&mPosition[i], now + step);
            store(&mPrevious[i], now);
            store(&mVelocity[i], step * (1 / dt));
            // Forces are collected anew in each step; left in place, a single push would go on
            // accelerating the particle.
            store(&mForce[i], Floats{});
        }
        for (std::size_t i = first; i <= first + std::size_t(mPools[kind].highest); ++i) {
            // Maps the density to 0 to 1, which the next line smooths: 0.25 becomes 0.0625 * 2.5,
            // about 0.16.
            const float t = std::clamp((mContacts->densityOf(int(i)) - mSparse) * perDensity, 0.0f, 1.0f);
            const float size =
                fluid.sizeMinimum + t * t * (3 - 2 * t) * (fluid.sizeMaximum - fluid.sizeMinimum);
            // Closes a fifth of the gap in each step, so that the drawn size doesn't jump when the
            // density does.
            mSize[i] += (size - mSize[i]) * 0.2f;
        }
    }
}

}
