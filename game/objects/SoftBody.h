#pragma once

#include "game/objects/InteractiveObject.h"

#include <vector>

namespace Fluvo {

// An elastic body: a ring of masses along its outline, connected by springs and pulled towards its shape at
// rest. It floats if enough fluid presses from below.
class SoftBody : public InteractiveObject {
public:
    struct Mass {
        Vector2 position;
        Vector2 previous;
        Vector2 velocity;   // units a second
        Vector2 force;
        float mass = 1;   // 0: nothing moves it
    };
    struct Surface {   // for collisions
        float friction = 0.5f;
        float elasticity = 0.2f;
    };

    SoftBody(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    void draw(Tessaro::SpriteBatch& batch, int layer) override;
    void drawLayer(Tessaro::SpriteBatch&, int) override {}   // draw() draws it behind the fluids
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    // `force`: the masses go back to the shape at rest. Otherwise, the outline, position and angle follow the
    // masses.
    void refreshShapes(bool force) override;

    // The level collides the masses with soil and with other objects, then refreshes the shapes.
    std::vector<Mass>& masses() { return mMasses; }
    const std::vector<Mass>& masses() const { return mMasses; }
    const Surface& worldSurface() const { return mWorldSurface; }
    bool collidesWith(const InteractiveObject& other) const;

protected:
    explicit SoftBody(ObjectType type, Vector2 position, Vector2 scale, float angle);
    void definitionRead(const ObjectDefinition& definition) override;
    void definitionLoaded() override;

    void measureSprings();   // stores their lengths at the current scale
    void drawMesh(Tessaro::SpriteBatch& batch, int sprite, int layer) const;
    virtual float pictureTurn() const { return 0; }   // angle of the picture relative to the body
    virtual bool isHeld() const { return false; }     // true: it hangs on something, and comes to rest there
    float stretch(std::size_t mass) const { return distance(mMasses[mass].position, mGoals[mass]); }

private:
    struct Spring {
        int a;
        int b;
        float stiffness;
        float damping;
        float restLength = 0;
    };
    struct Motion {   // of the body as a whole
        Vector2 middle;
        Vector2 speed;
        float spin = 0;   // radians a second
    };
    Motion _motion() const;
    void _soften();
    void _applyForces();
    void _move(float dt);
    void _followMasses();

    std::vector<Mass> mMasses;     // one for each corner of the first polygon
    std::vector<Vector2> mGoals;   // where each mass would be at rest
    std::vector<Spring> mSprings;
    std::vector<Vector2> mTextureCorners;
    std::vector<int> mStrip;
    float mPointMass = 1;
    float mEdgeStiffness = 1000;
    float mEdgeDamping = 1;
    float mShapeStiffness = 1000;
    float mShapeDamping = 1;
    Surface mFluidSurface;
    Surface mWorldSurface;
    float mFluidContact = 0;   // how much fluid touched the body in this step
    float mBuoyancy = 80;
    float mBuoyancyFrom = 1.3f;
};

}
