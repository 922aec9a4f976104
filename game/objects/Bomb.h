#pragma once

#include "game/objects/InteractiveObject.h"
#include "game/objects/Wobble.h"

namespace Fluvo {

// Lit by drops that hit it, one as a rule, or by a blast; a finger only makes it wobble. The level does what
// the blast does.
class Bomb : public InteractiveObject {
public:
    Bomb(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2 position) override;
    float getTouchRadius() const override { return 0; }   // beside it one digs
    void blasted(bool) override { explode(true); }
    void addProspects(Prospects& prospects) const override;

    void explode(bool atOnce);   // or after its fuse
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
    float mFuseSeconds = 0;   // 0: as long as its pictures take
    Wobble mWobble;
    static constexpr float kBlastRadius = 15, kBlastPower = 4000;   // where its level or definition says none
    float mBlastRadius = kBlastRadius;
    float mBlastPower = kBlastPower;
};

}
