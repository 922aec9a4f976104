#include "game/ground/FluidSimulation.h"

#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "game/ground/FluidContacts.h"

namespace Fluvo {

FluidSimulation::FluidSimulation(const AABB& bounds, int capacity)
    : mCapacity(capacity), mContacts(std::make_unique<FluidContacts>(bounds)) {
    TESSARO_ASSERT(capacity > 0);
    for (Pool& pool : mPools)
        for (int i = capacity; i-- > 0;)
            pool.free.push_back(i);
    const std::size_t all = std::size_t(capacity) * kFluidTypeCount;
    mAlive.resize(all);
    mBirth.resize(all);
    for (auto* field : {&mPosition, &mPrevious, &mVelocity, &mForce})
        field->resize(all);
    for (auto* field : {&mSize, &mLife, &mTemperature, &mDryness, &mAloneFor})
        field->resize(all);
    mFlags.resize(all);
    mTrail.resize(all * kTrail);
}

FluidSimulation::~FluidSimulation() = default;

int FluidSimulation::addParticleToKind(FluidType kind, Vector2 position, Vector2 previous,
                                       float temperature) {
    Pool& pool = mPools[kind];
    if (pool.free.empty()) {
        Tessaro::Logger::printf("Tessaro", Tessaro::Logger::Info, "No more free particles!!!\n");
        return kNoParticle;
    }
    const int place = pool.free.back();
    pool.free.pop_back();
    pool.highest = std::max(pool.highest, place);
    ++pool.live;

    const int particle = kind * mCapacity + place;
    const std::size_t i = std::size_t(particle);
    mAlive[i] = true;
    mPosition[i] = position;
    mPrevious[i] = previous;
    mVelocity[i] = {};
    mForce[i] = {};
    mSize[i] = kFluidKinds[kind].sizeMinimum;
    mLife[i] = kFluidKinds[kind].life;
    mTemperature[i] = temperature;
    mDryness[i] = 0;
    mAloneFor[i] = 0;
    mFlags[i] = {};
    std::fill_n(&mTrail[i * kTrail], kTrail, position);
    return particle;
}

int FluidSimulation::addParticle(FluidType kind, Vector2 position, float temperature) {
    return addParticleToKind(kind, position, position, temperature);
}

void FluidSimulation::removeParticle(int particle) {
    if (particle == kNoParticle || !isAlive(particle))
        return;
    Pool& pool = mPools[kindOf(particle)];
    const int first = kindOf(particle) * mCapacity;
    mAlive[std::size_t(particle)] = false;
    ++mBirth[std::size_t(particle)];
    --pool.live;
    pool.free.push_back(particle - first);
    while (pool.highest > 0 && !mAlive[std::size_t(first + pool.highest)])
        --pool.highest;
}

int FluidSimulation::convertParticle(int particle, FluidType kind, float speed) {
    const std::size_t from = std::size_t(particle);
    const Vector2 position = mPosition[from];
    const int converted = addParticleToKind(kind, position, position + (mPrevious[from] - position) * speed,
                                            mTemperature[from]);
    if (converted != kNoParticle) {
        const std::size_t to = std::size_t(converted);
        mVelocity[to] = mVelocity[from] * speed;
        mForce[to] = mForce[from];
        mSize[to] = mSize[from];
        mLife[to] = mLife[from];
        mAloneFor[to] = mAloneFor[from];
        mDryness[to] = kFluidKinds[kind].dryingRate > 0 ? mDryness[from] : 0;
        mContacts->replace(particle, converted);
    }
    removeParticle(particle);
    return converted;
}

bool FluidSimulation::isAlive(ParticleRef ref) const {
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
    mSlowed.push_back({refTo(particle), factor, steps});
}

void FluidSimulation::pushParticlesFrom(Vector2 centre, float radius, float strength) {
    forEach([&](int particle) {
        const Vector2 away = position(particle) - centre;
        if (away.lengthSquared() < radius * radius)
            force(particle) += away.normalized() * (kindOf(particle) == kSteam ? strength * 0.2f : strength);
    });
}

void FluidSimulation::frameUpdate() {
    mFrame = (mFrame + 1) & (kTrail - 1);
    forEach([&](int particle) { mTrail[std::size_t(particle * kTrail + mFrame)] = position(particle); });
}

void FluidSimulation::findIn(const AABB& box, std::vector<int>& found) const {
    for (std::size_t i = 0; i < mAlive.size(); ++i)
        if (mAlive[i] && box.contains(mPosition[i]))
            found.push_back(int(i));
}

void FluidSimulation::update(float dt) {
    const float step = dt * dt;
    forEach([&](int particle) {
        const FluidKind& kind = kFluidKinds[kindOf(particle)];
        force(particle) += mGravityDirection * (10 * kind.gravity * kind.mass);
        const Vector2 now = position(particle);
        position(particle) +=
            (now - previous(particle)) * kind.damping + force(particle) * (step / kind.mass);
        previous(particle) = now;
        velocity(particle) = (position(particle) - now) / dt;
        force(particle) = {};
    });
}

void FluidSimulation::separate() {}

int FluidSimulation::contactCount() const { return 0; }

}
