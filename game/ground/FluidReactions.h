/*
 * Listens to the fluid simulation and applies the reactions to the Ground, to which it holds only
 * a reference, so the Ground must outlive it.
 */
#pragma once

#include "game/ground/FluidSimulation.h"

namespace Fluvo {

class Ground;

// What happens when two fluids touch.
class FluidReactions : public FluidContactListener {
public:
    explicit FluidReactions(Ground& ground) : mGround(ground) {}

    void fluidsTouch(std::span<const ParticlePair> pairs) override;
    bool areApart(Vector2 a, Vector2 b) const override;

private:
    // The .cpp file completes this type, which is enough for the static array below to be declared
    // without a size.
    struct Reaction;
    static const Reaction kReactions[];

    void _poisonWater(const ParticlePair& pair);
    void _poisonMud(const ParticlePair& pair);
    void _poison(ParticleRef victim, Vector2 point);
    void _muddyWater(const ParticlePair& pair);
    void _annihilate(const ParticlePair& pair);
    void _explode(const ParticlePair& pair);
    void _shareDryness(const ParticlePair& pair);

    Ground& mGround;
};

}
