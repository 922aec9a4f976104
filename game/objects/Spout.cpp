#include "game/objects/Spout.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundOpen = 90;
constexpr int kSoundClose = 91;
constexpr int kSoundFirstShot = 350;
constexpr float kShootSeconds = 0.5f;
constexpr int kMostDrops = 1000000;   // limits the values in level files; this is enough for hours
constexpr std::size_t kPlenty = 40;   // spouts that held at least this many drops sputter at the end
constexpr float kGaspSeconds = 0.3f;
constexpr std::size_t kDropsInPipe = 20;   // drops that may wait in a spout whose mouth is blocked by fluid
// A finger that touched the spout still holds it open up to this distance. Further away, the finger digs.
constexpr float kHandWidth = 4.8f;

}

Spout::Spout(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Spout, position, scale, angle) {}

void Spout::touchDown(Vector2) {
    playSound(kSoundOpen);
    mIsOn = true;
}

void Spout::touchUp(Vector2) {
    playSound(kSoundClose);
    mIsOn = false;
}

bool Spout::keepsFinger(Vector2 position) const {
    return mShapes.nearestEdge(position).distance < kHandWidth;
}

void Spout::objectRemoved(InteractiveObject& other) {
    // The share of a removed target is lost: drops that would have gone there stay in the level.
    std::replace_if(
        mTargets.begin(), mTargets.end(), [&](const InteractiveObject* target) { return target == &other; },
        nullptr);
}

void Spout::addSplitTarget(Spout& target, float probability) {
    if (target.mKind == Touch)
        target.setSupply(kWater, 0, 0);
    mTargets.push_back(&target);
    mShares.add(probability);
}

void Spout::setSupply(FluidType kind, int count, float temperature) {
    mIsEndless = count == kEndless;
    mQueue.assign(std::size_t(mIsEndless ? 1 : std::clamp(count, 0, kMostDrops)), {kind, temperature});
    mFull = mQueue.size();
    mSputters = mFull >= kPlenty;
}

bool Spout::queueParticles(FluidType kind, int count, float temperature) {
    if (isRemovalRequested())
        return false;
    if (mKind != Particlinator && (!mIsOn || int(mQueue.size()) >= mQueueLimit || mIsBlocked))
        return false;
    if (mIsFull && !mIsCharacterSpout && mQueue.size() >= kDropsInPipe)
        return false;
    if (mIsGoal && mLevel && count > 0) {
        count = mLevel->goalReached(*this, kind, count);
        if (count == 0)
            return false;
    }
    // Steam rises to Ferra by itself, so nothing comes out of her shower.
    if (mIsCharacterSpout && mLevel && mLevel->character() == kFerra)
        count = 0;
    if (mIsEndless) {
        mIsEndless = false;
        mQueue.pop_front();
    }
    if (count < 1)
        return true;
    mQueue.insert(mQueue.end(), std::size_t(count), {kind, temperature});
    mShootTime = kShootSeconds;
    if (mKind == Particlinator && !mHasSounded) {
        mHasSounded = true;
        playSound(kSoundFirstShot);
    }
    return true;
}

void Spout::update(float dt) {
    InteractiveObject::update(dt);
    if (mKind == Open && currentTimer())
        mIsOn = currentTimer()->isOn;
    if (mIsBlockable && (mKind == Open || mKind == Touch))
        _updateBlocked();
    if (mIsOn && !mIsBlocked)
        _pour(dt);
    if (mKind == Particlinator)
        _updateShow(dt);
    _turnValve(dt);
    if (mEmitter)
        mEmitter->update(dt);
}

void Spout::_updateBlocked() {
    if (!mLevel)
        return;
    mIsBlocked = mIsSealed = false;
    const Vector2 mouth = getMouthPosition();
    const float cell = mLevel->cellSize();
    for (int row = -1; row <= 1; ++row)
        for (int column = -1; column <= 1; ++column) {
            const Material m = mLevel->materialAt(mouth + Vector2(float(column), float(row)) * cell);
            mIsBlocked = mIsBlocked || (m != kEmpty && m != kFixed);
            mIsSealed = mIsSealed || (m != kEmpty && m != kFixed && m != kDirt);
        }
}

// Makes pauses between the last drops, so that players see and hear that the spout runs dry.
void Spout::_gasp() {
    constexpr std::size_t kLeft[] = {16, 10, 6, 3, 1};
    if (mSputters && std::find(std::begin(kLeft), std::end(kLeft), mQueue.size()) != std::end(kLeft))
        mGasp = kGaspSeconds;
}

// The number of drops of each kind is limited. Near this limit, spouts slow down, to leave room for the
// friend's shower and for fluid that turns into this kind.
float Spout::_getPressure() const {
    constexpr float kKept = 20, kSlowing = 20;   // drops
    if (!mLevel || mQueue.empty() || !(mIsEndless || mSputters))
        return 1;
    const float room = float(mLevel->fluid().getRoom(mQueue.front().kind));
    return std::clamp((room - kKept) / kSlowing, 0.0f, 1.0f);
}

void Spout::_pour(float dt) {
    mGasp -= dt;
    if (mGasp > 0)
        return;
    const float due = float(mPerSecond) * dt * _getPressure() + mCarry;
    const int drops = int(due);
    mCarry = due - float(drops);
    for (int i = 0; i < drops && !mQueue.empty(); ++i) {
        mIsFull = (mKind == Open || mKind == Touch) && !_release(dt);
        if (mIsFull)
            return;
        if (!mIsEndless)
            mQueue.pop_front();
        _gasp();
        if (mGasp > 0)
            return;
    }
}

// True if the mouth is deep in the soil. Near open ground, drops find their way out.
bool Spout::_isBuried() const {
    constexpr int kReach = 3;   // cells
    const Vector2 mouth = getMouthPosition();
    const float cell = mLevel->cellSize();
    for (int row = -kReach; row <= kReach; ++row)
        for (int column = -kReach; column <= kReach; ++column) {
            const Material material = mLevel->materialAt(mouth + Vector2(float(column), float(row)) * cell);
            if (material != kDirt && material != kRock && material != kDrillerRock)
                return false;
        }
    return true;
}

bool Spout::_release(float dt) {
    const Portion portion = mQueue.front();
    if (mSink) {
        mSink->take(portion.kind);
        return true;
    }
    if (!mLevel)
        return true;
    if (_isBuried())
        return false;
    FluidSimulation& fluid = mLevel->fluid();
    const int drop = mMouth.emit(*this, fluid, portion.kind, portion.temperature, dt);
    if (drop == kNoParticle)
        return false;
    fluid.fromCharacter(drop) = mIsCharacterSpout;
    fluid.spent(drop) = mIsGoal || mIsCharacterSpout;
    mLevel->fluidPoured(*this, portion.kind, getMouthPosition());
    return true;
}

void Spout::_updateShow(float dt) {
    const bool isShooting = mShootTime > 0;
    if (mEmitter)
        mEmitter->active = isShooting;
    if (isShooting)
        mShootTime -= dt;
    for (const Show& show : mShow) {
        const std::string& wanted = isShooting ? show.shoot : show.idle;
        Sprite* sprite = mSprites[show.sprite];
        if (sprite && (!sprite->getCurrentAnimation() || sprite->getCurrentAnimation()->getName() != wanted))
            sprite->playAnimation(wanted);
    }
}

void Spout::_turnValve(float dt) {
    Sprite* valve = mSprites[mValveSprite];
    if (!valve)
        return;
    const float way = (mIsOn ? 135 * Tessaro::kDegree : 0) - valve->getLocalAngle();
    const float most = 270 * Tessaro::kDegree * dt;
    valve->setLocalAngle(valve->getLocalAngle() + std::clamp(way, -most, most));
}

// Polygon 0 is the mouth or intake, 1 and 2 are solid. But a drain also removes fluid that touches 1 or 2,
// and a splitter lets it through there.
bool Spout::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    const bool isSolid = shape == 1 || shape == 2;
    if (mKind == Drain && (isSolid || mIsOn))
        return true;
    if (mKind == Splitter && (isSolid ? !mIsBlocked : mIsOn))
        return !isSolid && _split(particle, fluid);
    applyContact(fluid, particle, shape);
    return false;
}

bool Spout::_split(int particle, FluidSimulation& fluid) {
    const int i = mShares.pick();
    Spout* target = i < 0 ? nullptr : mTargets[std::size_t(i)];
    if (!target)
        return false;
    const FluidType kind = fluid.kindOf(particle);
    if (!target->queueParticles(kind, 1, fluid.temperature(particle)))
        return false;
    const float height = getLocalScale2D().y;
    const Vector2 below(Tessaro::sine(getLocalAngle()) * height, -Tessaro::cosine(getLocalAngle()) * height);
    mLevel->fluidPoured(*this, kind, getWorldPosition2D() + below);
    return true;
}

// Spouts also pour under water, so even a pit around them fills up and overflows.
void Spout::addProspects(Prospects& prospects) const {
    constexpr std::size_t kMany = 1000;   // larger supplies count as this many drops
    constexpr float kDownwards = 0.7f;
    constexpr float kFill = 0.32f;   // units that a drop adds to the water in a narrow shaft
    InteractiveObject::addProspects(prospects);
    for (const Spout* target : mTargets) {
        if (target && target->isGoal())
            prospects.inlets.push_back({mShapes.bounds(), target});
        for (int kind = 0; target && !target->isGoal() && kind < kFluidTypeCount; ++kind)
            prospects.ways.push_back({.from = FluidType(kind),
                                      .entry = mShapes.bounds(),
                                      .to = FluidType(kind),
                                      .exit = target->getMouthPosition(),
                                      .rise = kFill * float(kMany)});
    }
    // Fluid that comes out of a goal has already been used.
    if (mIsCharacterSpout || mIsGoal || mIsSealed)
        return;
    std::array<int, kFluidTypeCount> drops{};
    for (std::size_t i = 0; i < std::min(mQueue.size(), kMany); ++i)
        ++drops[std::size_t(mQueue[i].kind)];
    const bool isAimedDown = dot(getAim(), mGravityDirection) > kDownwards;
    const float jet = isAimedDown ? 0 : FluidSimulation::riseOf(mMouth.speed());
    const float fill = kFill * float(mIsEndless ? kMany : mQueue.size());
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (const int count = drops[std::size_t(kind)]; count > 0)
            prospects.supplies.push_back({.kind = FluidType(kind),
                                          .drops = mIsEndless ? Prospects::kEndless : count,
                                          .exit = getMouthPosition(),
                                          .rise = std::max(jet, fill),
                                          .canTravel = mSink != nullptr});
}

void Spout::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    InteractiveObject::drawLayer(batch, layer);
    if (mEmitter && layer == 0)
        mEmitter->draw(batch);
    if (mGauge && mSputters && layer == 0)
        _drawGauge(batch);
}

// Draws a dial that shows how much is left. It turns red before the spout is empty.
void Spout::_drawGauge(Tessaro::SpriteBatch& batch) const {
    constexpr float kRadius = 1.7f, kRim = 0.35f;   // units
    constexpr float kLow = 0.3f;
    constexpr Tessaro::Color kEdge(59, 34, 25), kFace(216, 180, 142), kWarning(224, 82, 64);
    constexpr Tessaro::Color kColours[kFluidTypeCount] = {
        {252, 236, 206}, {85, 200, 204}, {181, 96, 127}, {195, 192, 74}, {138, 86, 56}};
    const Vector2 centre = localToWorld(*mGauge);
    const float share = float(mQueue.size()) / float(mFull);
    batch.drawCircle(centre, kRadius, kEdge);
    batch.drawCircle(centre, kRadius - kRim, kFace);
    if (!mQueue.empty())
        batch.drawPie(centre, kRadius - kRim, Tessaro::kPi / 2, -2 * Tessaro::kPi * share,
                      share < kLow ? kWarning : kColours[mQueue.front().kind]);
}

}
