/*
 * Looks up each pair of touching particles in a table of fluid kinds and runs the matching
 * reaction. Reactions change the shared Ground: they convert, remove or push particles, dig soil,
 * and report an event with the place of contact. Pairs are handled in turn within one simulation
 * step, and a conversion or removal makes a ParticleRef to the old particle stale. A later pair
 * can still hold such a reference.
 */
#include "game/ground/FluidReactions.h"

#include "game/ground/FluidKind.h"
#include "game/ground/Ground.h"

namespace Fluvo {

struct FluidReactions::Reaction {
    FluidType a, b;
    void (FluidReactions::*react)(const ParticlePair&);
};

// `a` is the fluid with the lower number. Steam can't be in this table: it is only paired with steam.
const FluidReactions::Reaction FluidReactions::kReactions[] = {
    {kWater, kPoison, &FluidReactions::_poisonWater}, {kWater, kOoze, &FluidReactions::_annihilate},
    {kWater, kMud, &FluidReactions::_muddyWater},     {kPoison, kOoze, &FluidReactions::_explode},
    {kPoison, kMud, &FluidReactions::_poisonMud},     {kOoze, kMud, &FluidReactions::_annihilate},
    {kMud, kMud, &FluidReactions::_shareDryness},
};

void FluidReactions::fluidsTouch(std::span<const ParticlePair> pairs) {
    // An earlier reaction may have removed one of the two particles.
    for (const ParticlePair& pair : pairs) {
        // The kind follows from the particle's number alone, so the lookup also works for a number
        // whose particle is gone.
        const FluidType a = mGround.fluid.kindOf(pair.a.particle), b = mGround.fluid.kindOf(pair.b.particle);
        // The loop needs no break, because no combination of kinds is listed twice.
        for (const Reaction& reaction : kReactions)
            if (a == reaction.a && b == reaction.b)
                (this->*reaction.react)(pair);
    }
}

bool FluidReactions::areApart(Vector2 a, Vector2 b) const { return mGround.areApart(a, b); }

void FluidReactions::_poisonWater(const ParticlePair& pair) { _poison(pair.a, pair.point); }
void FluidReactions::_poisonMud(const ParticlePair& pair) { _poison(pair.b, pair.point); }

// Fluid from the friend's shower keeps its colour, so that players see what the friend got.
void FluidReactions::_poison(ParticleRef victim, Vector2 point) {
    // A victim converted for an earlier pair has a new number, so this old reference is dead and
    // it isn't poisoned twice.
    if (!mGround.fluid.isAlive(victim) || mGround.fluid.fromCharacter(victim.particle))
        return;
    const FluidType before = mGround.fluid.kindOf(victim.particle);
    mGround.fluid.convertParticle(victim.particle, kPoison);
    mGround.report(GroundEvent::Poisoned, before, point);
}

void FluidReactions::_muddyWater(const ParticlePair& pair) {
    // Touching water wets the mud even if that water has already been used up by an earlier pair.
    if (mGround.fluid.isAlive(pair.b))
        mGround.fluid.dryness(pair.b.particle) = 0;
    if (!mGround.fluid.isAlive(pair.a))
        return;
    mGround.fluid.convertParticle(pair.a.particle, kMud);
    mGround.report(GroundEvent::Muddied, kWater, pair.point);
}

void FluidReactions::_annihilate(const ParticlePair& pair) {
    // Water with ooze has ooze as `b` and reports water; ooze with mud has mud as `b` and reports
    // mud.
    const bool isMud = mGround.fluid.kindOf(pair.b.particle) == kMud;
    mGround.report(GroundEvent::Annihilated, isMud ? kMud : kWater, pair.point);
    for (const ParticleRef& particle : {pair.a, pair.b})
        if (mGround.fluid.isAlive(particle))
            mGround.fluid.removeParticle(particle.particle);
}

void FluidReactions::_explode(const ParticlePair& pair) {
    constexpr float kRadius = 6, kDeadly = 1.8f, kStrength = 400;
    FluidSimulation& fluid = mGround.fluid;
    mGround.soil.digSegment(pair.point, pair.point, mGround.rules.diggable | kRocks, kRadius);
    // The soil is gone by now, but a pipe or a gate protects what is behind it.
    fluid.forEach([&](int particle) {
        const Vector2 place = fluid.position(particle);
        if ((place - pair.point).lengthSquared() < kDeadly * kDeadly && !mGround.areApart(pair.point, place))
            fluid.removeParticle(particle);
    });
    // The push comes after the removal, so it acts on the survivors. Reactions run before the
    // step's integration, which turns this force into movement.
    fluid.pushParticlesFrom(pair.point, kRadius, kStrength);
    mGround.report(GroundEvent::Exploded, kOoze, pair.point);
}

// The drier particle gives up part of the difference and the other stays as it is. With an
// exchange of 0.1, 0.8 and 0.2 become 0.74 and 0.2. Baking spreads: if one of them is baked, both
// are afterwards.
void FluidReactions::_shareDryness(const ParticlePair& pair) {
    FluidSimulation& fluid = mGround.fluid;
    float& a = fluid.dryness(pair.a.particle);
    float& b = fluid.dryness(pair.b.particle);
    (a < b ? b : a) -= std::abs(a - b) * kFluidKinds[kMud].dryingExchange;
    bool& bakedA = fluid.baked(pair.a.particle);
    bool& bakedB = fluid.baked(pair.b.particle);
    bakedA = bakedB = bakedA || bakedB;
}

}
