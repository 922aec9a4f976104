#pragma once

#include "game/objects/InteractiveObject.h"
#include "game/objects/Wobble.h"

namespace Fluvo {

// A bomb is lit by drops, usually one, or by another explosion. A finger only makes it wobble. The level
// carries out the effects of its explosion.
class Bomb : public InteractiveObject {
public:
    Bomb(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2 position) override;
    float getTouchRadius() const override { return 0; }   // fingers beside it dig
    void blasted(bool) override { explode(true); }
    void addProspects(Prospects& prospects) const override;

    void explode(bool atOnce);   // false: after its fuse has burnt down
    float getBlastRadius() const { return mBlastRadius; }
    float getBlastPower() const { return mBlastPower; }

protected:
    void definitionLoaded() override;

private:
    enum State { Idle, Lit, Exploded };
    void _burnFuse();
    void _burst();

    State mState = Idle;
    float mSinceHit = 0;
    int mDropsToLight = 1;
    float mFuseSeconds = 0;   // 0: as long as its animation
    Wobble mWobble;
    // Used if neither the level nor the definition sets them.
    static constexpr float kBlastRadius = 15, kBlastPower = 4000;
    float mBlastRadius = kBlastRadius;
    float mBlastPower = kBlastPower;
};

}
