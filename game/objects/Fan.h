#pragma once

#include "game/objects/InteractiveObject.h"

#include <vector>

namespace Fluvo {

// Blows fluid away or sucks it in. Its blades take two seconds to come to speed.
class Fan : public InteractiveObject {
public:
    Fan(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void objectRemoved(InteractiveObject& other) override;

    void connect(InteractiveObject& controller) override {
        mController = &controller;
    }   // whose wind it follows

    static bool sAcceptAllFluids;   // the adapter, a power-up, is in use

protected:
    void definitionLoaded() override;

private:
    void _turnGears(float dt);
    void _shiver();
    void _turnBlades();
    void _report();

    bool mIsVacuum = false;   // shivers, and has no blades
    std::vector<int> mGears;
    std::vector<int> mBlades;
    int mAllowedFluid = -1;   // -1: all
    InteractiveObject* mController = nullptr;
    bool mWasOn = false;
    struct Place {
        Vector2 position;
        float angle;
    };
    std::vector<Place> mPlaces;   // of the sprites at rest
};

}
