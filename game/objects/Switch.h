#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Wobble.h"

#include <vector>

namespace Fluvo {

// Fluid turns on a switch, and all objects that are connected to it. A momentary switch goes off again when
// its buttons aren't pressed for a while. A finger can't press it: the button only moves a little and
// wobbles, and the level shows a drop of the fluid that it needs.
class Switch : public InteractiveObject {
public:
    Switch(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void touchDown(Vector2 position) override;
    void touchUp(Vector2 position) override;
    float getTouchRadius() const override { return 0; }   // fingers beside it dig
    void objectRemoved(InteractiveObject& other) override { std::erase(mTargets, &other); }

    void connect(InteractiveObject& target) override;
    void addProspects(Prospects& prospects) const override;
    void setOn(bool on);
    bool isSwitchedOn() const { return mIsSwitchedOn; }
    bool isMomentary() const { return mIsMomentary; }
    void pressNearestButton(Vector2 position);   // only for momentary switches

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
    void _knock();
    bool _isPressedBy(ParticleRef drop);

    bool mIsMomentary = false;
    bool mIsSwitchedOn = false;
    int mDropsToPress = 1;
    std::vector<ParticleRef> mDrops;   // different drops that have hit it since it was released
    float mHoldTime = 0.5f;
    float mReleaseTimer = 0;
    bool mIsTouched = false;
    Wobble mWobble;
    std::vector<InteractiveObject*> mTargets;   // in the order in which they were connected
    std::vector<Button> mButtons;
    float mPressedDistance = 2;   // of a button from the middle of the switch
    float mReleasedDistance = 4;
    int mWetShape = -1;   // the polygon that fluid has to touch
};

}
