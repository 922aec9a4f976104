#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/Kinds.h"
#include "game/ground/Material.h"

#include <array>
#include <string>
#include <vector>

namespace Fluvo {

class World;

// The state of a level, for scripts, tests and bug hunts.
struct TestReport {
    static TestReport of(World& world);

    struct Fluid {
        int particles = 0;
        Tessaro::Vector2 mean;   // average position, in world units
    };
    struct Goal {
        int taken = 0;   // particles of the right fluid
        int needs = 0;
    };

    std::string phase;   // of the attempt: "arriving", "playing", "won", "lost", "told"
    int steps = 0;       // of the simulation, since the level was built
    std::array<Fluid, kFluidTypeCount> fluids;   // by FluidType
    std::array<int, kMaterialCount> soil{};      // cells by Material
    int ducks = 0;                               // collected
    int ducksThere = 0;
    int ducksLost = 0;
    std::vector<Goal> goals;
    bool won = false;
    bool failed = false;
    std::string loss;                // key of the text that explains why the level was lost
    bool isWorried = false;          // the friend is worried, and the retry button swings
    std::string worry;               // key of the text about the reason
    std::string remark;              // key of the text that says why fluid doesn't help yet
    std::string outlook;             // "winnable", "unknown", "lost"
    Tessaro::PropertyList results;   // what the results screen was given last
};

// The screen in which a level is played.
class PlayedLevel {
public:
    virtual TestReport getReport() const = 0;

protected:
    ~PlayedLevel() = default;
};

}
