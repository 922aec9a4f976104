/*
 * Works out where a drop leaves a spout and how fast, then puts it into the fluid simulation. The
 * sweep step, the side of the waver and a ring of the last three drops carry over from one emit()
 * to the next, so each call depends on those before it.
 */
#include "game/objects/SpoutMouth.h"

#include "engine/core/PropertyList.h"
#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/scene/Node.h"
#include "game/ground/FluidKind.h"

#include <algorithm>

namespace Fluvo {

namespace {

// At 0, no number is drawn, so the level's random sequence doesn't advance.
float variation(float most) { return most == 0 ? 0 : Tessaro::Chance::level().between(-most, most); }

}

void SpoutMouth::readProperties(const Tessaro::PropertyList& p) {
    const auto readAngle = [&p](const char* key, float& angle) {
        // The field is already in radians. As a default for getFloat(), it would be converted a
        // second time.
        if (p.keyExists(key))
            angle = p.getFloat(key) * Tessaro::kDegree;
    };
    readAngle("ExpulsionAngle", mAngle);
    readAngle("ExpulsionAngleVariation", mAngleVariation);
    mSpeed = p.getFloat("ParticleSpeed", mSpeed);
    mOffset = p.getVector2("OffsetToMouth", mOffset);
    mOffsetVariation = p.getFloat("OffsetVariation", mOffsetVariation);
    mSweepWidth = p.getFloat("SprinklerWidth", mSweepWidth);
    // _nextSweep() takes a remainder by this number, so it must not be 0.
    mSweepSteps = std::max(p.getInt("SprinklerSteps", mSweepSteps), 1);
    mEndsSweepEarly = p.getInt("LegacySprinkler", mEndsSweepEarly);
}

Vector2 SpoutMouth::position(const Tessaro::Node& spout, float beyond) const {
    // Scales first, then turns. An offset of (0, 1) at scale 2 and an angle of 90 degrees gives
    // (-2, 0); with 0.5 beyond, the point is 2.5 to the left of the spout.
    const Vector2 way = mOffset * spout.getWorldScale2D();
    const float s = Tessaro::sine(spout.getWorldAngle()), c = Tessaro::cosine(spout.getWorldAngle());
    const Vector2 turned(way.x * c - way.y * s, way.x * s + way.y * c);
    return spout.getWorldPosition2D() + turned + turned.normalized() * beyond;
}

Vector2 SpoutMouth::aim(const Tessaro::Node& spout) const {
    const float angle = spout.getWorldAngle() + mAngle;
    return {Tessaro::cosine(angle), Tessaro::sine(angle)};
}

int SpoutMouth::emit(const Tessaro::Node& spout, FluidSimulation& fluid, FluidType kind, float temperature,
                     float dt) {
    const float angle = spout.getWorldAngle() + mAngle + variation(mAngleVariation);
    const Vector2 direction(Tessaro::cosine(angle), Tessaro::sine(angle));
    // The sideways shift is measured across the aim without its random change, so the drops start
    // on one line whatever their direction.
    const Vector2 straight = aim(spout), sideways(-straight.y, straight.x);
    const float aside = mSweepWidth != 0 ? _nextSweep() : variation(mOffsetVariation) + _nextWaver();
    const Vector2 point = position(spout) + sideways * aside;

    // By now the sweep or waver has moved on, even if the drop is refused.
    if (fluid.isCrowded(kind, point))
        return kNoParticle;
    _makeRoom(fluid, point);
    // The previous position sets the speed: at 6 units a second and a step of 1/60 s, it lies 0.1
    // units behind the point.
    const int drop = fluid.addParticleToKind(kind, point, point - direction * (mSpeed * dt), temperature);
    if (drop != kNoParticle) {
        mNewest = (mNewest + 1) % mRecent.size();
        mRecent[mNewest] = fluid.refTo(drop);
    }
    return drop;
}

// Shifts drops a little to alternate sides. On exactly the same line, they would balance on top of each
// other.
float SpoutMouth::_nextWaver() {
    constexpr float kWaver = 0.01f;
    mWaversRight = !mWaversRight;
    return mWaversRight ? kWaver : -kWaver;
}

float SpoutMouth::_nextSweep() {
    // With a width of 4 and 5 steps, drops come out at -2, -1, 0, 1 and 2. Ending early divides by
    // 5 instead of 4, which gives -2, -1.2, -0.4, 0.4 and 1.2.
    const int intervals = std::max(mSweepSteps - (mEndsSweepEarly ? 0 : 1), 1);
    const float aside = (float(mSweepStep) / float(intervals) - 0.5f) * mSweepWidth;
    mSweepStep = (mSweepStep + 1) % mSweepSteps;
    return aside;
}

// Moves the last drops away from the point, together with their previous positions, so that they keep their
// speed.
void SpoutMouth::_makeRoom(FluidSimulation& fluid, Vector2 point) const {
    for (int pass = 0; pass < 3; ++pass) {
        bool moved = false;
        for (std::size_t i = 0; i < mRecent.size(); ++i) {
            // Goes from the newest drop back to the oldest. Adding the size first keeps the
            // unsigned index from wrapping below 0.
            const ParticleRef& ref = mRecent[(mNewest + mRecent.size() - i) % mRecent.size()];
            if (!fluid.isAlive(ref))
                continue;
            const Vector2 gap = fluid.position(ref.particle) - point;
            if (gap.lengthSquared() >= kFluidKinds[fluid.kindOf(ref.particle)].spacing)
                continue;
            // Roughly doubles the distance: 0.1 becomes 0.201, and 0.403 if a second pass is
            // needed. The lower bound prevents a division by zero.
            const Vector2 push = gap * (1 + 0.001f / std::max(gap.length(), 0.001f));
            fluid.position(ref.particle) += push;
            fluid.previous(ref.particle) += push;
            moved = true;
        }
        if (!moved)
            return;
    }
}

}
