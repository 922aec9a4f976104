#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Wobble.h"

#include <vector>

namespace Fluvo {

// Fluid that runs over it turns on whatever it is connected to: for good, or as long as its buttons are
// pressed again and again. A finger presses nothing: the button only gives a little, wobbles, and sheds a
// drop of what it wants.
class Switch : public InteractiveObject {
public:
    Switch(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2 position) override;
    void touchUp(Vector2) override { mIsTouched = false; }
    float getTouchRadius() const override { return 0; }   // beside it one digs
    void objectRemoved(InteractiveObject& other) override { std::erase(mTargets, &other); }

    void connect(InteractiveObject& target) override;
    void addProspects(Prospects& prospects) const override;
    void setOn(bool on);
    bool isSwitchedOn() const { return mIsSwitchedOn; }
    bool isMomentary() const { return mIsMomentary; }
    void pressNearestButton(Vector2 position);   // of a momentary one

protected:
    void definitionLoaded() override;

private:
    struct Button {
        int sprite;
        bool isPressed = false;
    };
    void _playAll(const char* animation);
    void _slideButtons(float dt);
    void _swing(float dt);
    bool _isPressedBy(ParticleRef drop);

    bool mIsMomentary = false;
    bool mIsSwitchedOn = false;
    int mDropsToPress = 1;
    std::vector<ParticleRef> mDrops;   // that have hit it since it was released
    float mHoldTime = 0.5f;
    float mReleaseTimer = 0;
    bool mIsTouched = false;
    Wobble mWobble;
    std::vector<InteractiveObject*> mTargets;   // in the order in which they were connected
    std::vector<Button> mButtons;
    float mButtonIn = 2;   // how far a pressed button is from the middle, and a free one
    float mButtonOut = 4;
    int mWetShape = -1;   // the polygon that feels fluid
};

}
