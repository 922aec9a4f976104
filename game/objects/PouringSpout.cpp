#include "game/objects/PouringSpout.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

void PouringSpout::loadProperties(const PropertyList& p) {
    Spout::loadProperties(p);
    mIsBlockable = p.getInt("Blockable", mIsBlockable) == 1;
    if (p.keyExists("Gauge"))
        mGauge = p.getVector2("Gauge");
}

bool PouringSpout::hasRoom() const {
    constexpr int kDropsInPipe = 20;   // may wait in a spout whose mouth is blocked by fluid
    return Spout::hasRoom() && !mIsBlocked &&
           (!mIsMouthFull || mIsCharacterSpout || mQueue.size() < kDropsInPipe);
}

void PouringSpout::pour(float dt) {
    if (mIsBlockable)
        _updateBlocked();
    if (!mIsOn || mIsBlocked)
        return;
    mPause -= dt;
    if (mPause > 0)
        return;
    for (int due = mQueue.countDue(dt, _getPressure()); due > 0 && !mQueue.isEmpty() && mPause <= 0; --due) {
        mIsMouthFull = !_release(mQueue.next(), dt);
        if (mIsMouthFull)
            return;
        mQueue.removeNext();
        _sputter();
    }
}

void PouringSpout::_updateBlocked() {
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

// Whether it was filled with many drops. Such spouts sputter before they run dry.
bool PouringSpout::_hadPlenty() const {
    constexpr int kPlenty = 40;
    return mQueue.sizeWhenFilled() >= kPlenty;
}

// Makes pauses between the last drops, so that players see and hear that the spout runs dry.
void PouringSpout::_sputter() {
    constexpr int kLeft[] = {16, 10, 6, 3, 1};
    constexpr float kSeconds = 0.3f;
    if (_hadPlenty() && std::find(std::begin(kLeft), std::end(kLeft), mQueue.size()) != std::end(kLeft))
        mPause = kSeconds;
}

// The number of drops of each kind is limited. Some of them are kept for the friend's shower, and for fluid
// that turns into this kind.
int PouringSpout::_getRoom() const {
    constexpr int kKept = 20;   // drops
    return std::max(mLevel->fluid().getRoom(mQueue.next().kind) - kKept, 0);
}

// Spouts slow down when there is hardly any room left.
float PouringSpout::_getPressure() const {
    constexpr float kSlowing = 20;   // drops
    if (!mLevel || mQueue.isEmpty() || !(mQueue.isEndless() || _hadPlenty()))
        return 1;
    return std::min(float(_getRoom()) / kSlowing, 1.0f);
}

float PouringSpout::getSupply() const {
    const int room = mLevel && !mQueue.isEmpty() ? _getRoom() : 0;
    if (room == 0)
        return 0;
    const int most = room + mLevel->fluid().count(mQueue.next().kind);
    const int left = mQueue.isEndless() ? most : mQueue.size();
    const int filled = mQueue.isEndless() ? most : std::max(mQueue.sizeWhenFilled(), left);
    return float(std::min(left, room)) / float(std::min(filled, most));
}

// True if the mouth is deep in the soil. Near open ground, drops find their way out.
bool PouringSpout::_isBuried() const {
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

bool PouringSpout::_release(const SpoutQueue::Drop& drop, float dt) {
    if (mSink) {
        mSink->take(drop.kind);   // may set mSink to null
        return true;
    }
    // Steam rises to Ferra by itself, so nothing comes out of her shower.
    if (!mLevel || (mIsCharacterSpout && mLevel->character() == kFerra))
        return true;
    if (_isBuried())
        return false;
    FluidSimulation& fluid = mLevel->fluid();
    const int particle = mMouth.emit(*this, fluid, drop.kind, drop.temperature, dt);
    if (particle == kNoParticle)
        return false;
    fluid.fromCharacter(particle) = mIsCharacterSpout;
    fluid.spent(particle) = isGoal() || mIsCharacterSpout;
    mLevel->fluidPoured(*this, drop.kind, getMouthPosition());
    return true;
}

// Spouts also pour under water, so even a pit around them fills up and overflows.
void PouringSpout::addProspects(Prospects& prospects) const {
    constexpr float kDownwards = 0.7f, kTrickle = 0.1f;
    Spout::addProspects(prospects);
    // Fluid that comes out of a goal has already been used.
    if (mIsCharacterSpout || isGoal() || mIsSealed)
        return;
    const bool isAimedDown = dot(getAim(), mGravityDirection) > kDownwards;
    const float jet = isAimedDown ? 0 : FluidSimulation::riseOf(mMouth.speed());
    const float fill = heightOf(mQueue.isEndless() ? kMany : mQueue.size());
    const auto drops = mQueue.countKinds(kMany);
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (const int count = drops[std::size_t(kind)]; count > 0)
            prospects.supplies.push_back({.kind = FluidType(kind),
                                          .drops = mQueue.isEndless() ? Prospects::kEndless : count,
                                          .exit = getMouthPosition(),
                                          .rise = std::max(jet, fill),
                                          .canTravel = mSink != nullptr,
                                          .isHeldBack = _getPressure() < kTrickle});
}

void PouringSpout::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    Spout::drawLayer(batch, layer);
    if (mGauge && mQueue.sizeWhenFilled() > 0 && layer == 0)
        _drawGauge(batch);
}

// Draws a dial that shows how much is left. It turns red before the spout is empty.
void PouringSpout::_drawGauge(Tessaro::SpriteBatch& batch) const {
    constexpr float kRadius = 1.7f, kRim = 0.35f;   // units
    constexpr float kLow = 0.3f;
    constexpr Tessaro::Color kEdge(59, 34, 25), kFace(216, 180, 142), kWarning(224, 82, 64);
    constexpr Tessaro::Color kColours[kFluidTypeCount] = {
        {252, 236, 206}, {85, 200, 204}, {181, 96, 127}, {195, 192, 74}, {138, 86, 56}};
    const Vector2 centre = localToWorld(*mGauge);
    const float share = getSupply();
    batch.drawCircle(centre, kRadius, kEdge);
    batch.drawCircle(centre, kRadius - kRim, kFace);
    if (!mQueue.isEmpty())
        batch.drawPie(centre, kRadius - kRim, Tessaro::kPi / 2, -2 * Tessaro::kPi * share,
                      share < kLow ? kWarning : kColours[mQueue.next().kind]);
}

}
