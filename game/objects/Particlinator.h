#pragma once

#include "game/objects/Spout.h"

#include <string>
#include <vector>

namespace Fluvo {

// Removes the fluid that splitters pass to it, and shows animations meanwhile, such as a boiler that
// whistles.
class Particlinator : public Spout {
public:
    using Spout::Spout;

    void loadProperties(const PropertyList& properties) override;
    bool queueParticles(FluidType kind, int count, float temperature) override;

protected:
    void pour(float dt) override;
    bool hasRoom() const override { return true; }

private:
    struct Show {   // the animations of one sprite
        int sprite;
        std::string idle, shoot, broken;
    };
    void _listenTo(int sprite);

    std::vector<Show> mShow;
    float mShootTime = 0;   // seconds left
    bool mHasSounded = false;
};

}
