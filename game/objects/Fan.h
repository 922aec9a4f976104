#pragma once

#include "game/objects/InteractiveObject.h"

#include <vector>

namespace Fluvo {

// Blows fluid away or sucks it in. Its blades need two seconds to reach their full speed.
class Fan : public InteractiveObject {
public:
    Fan(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void objectRemoved(InteractiveObject& other) override;

    // The fan runs while the wind of `controller` is on.
    void connect(InteractiveObject& controller) override { mController = &controller; }

    static bool sAcceptAllFluids;   // while the power-up "adapter" is used

protected:
    void definitionLoaded() override;

private:
    void _turnGears(float dt);
    void _shiver();
    void _turnBlades();
    void _report();

    bool mIsVacuum = false;   // trembles, and has no blades
    std::vector<int> mGears;
    struct Blade {
        int sprite;
        float angle = 0;   // at rest
    };
    std::vector<Blade> mBlades;
    int mAllowedFluid = -1;   // -1: all
    InteractiveObject* mController = nullptr;
    bool mWasOn = false;
    struct Place {
        Vector2 position;
        float angle;
    };
    std::vector<Place> mPlaces;   // positions and angles of the sprites at rest
};

}
