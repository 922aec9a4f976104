#pragma once

#include "game/ground/GroundEvent.h"
#include "game/ground/SoilReactions.h"

#include <vector>

namespace Fluvo {

class Ground;
struct Wall;

// Keeps fluid out of the soil, and lets both react to each other. Call catchFast() after
// FluidSimulation::update(), and run() after each separate().
class SoilWalls {
public:
    explicit SoilWalls(Ground& ground);

    // Fluid under pressure can be so fast that it would jump over soil within a step. This stops it at the
    // first soil on its way, and run() then moves it out.
    void catchFast();
    void run();

private:
    void _stopAtSoil(int particle);
    void _findBusy(FluidType kind);
    bool _isOutside(int particle);
    void _keepInGround(int particle);
    void _leave(int particle, GroundEvent::Type type);
    void _meetWall(int particle, GridCell cell);
    const Wall* _wallFor(int particle, GridCell cell);

    Ground& mGround;
    SoilReactions mReactions;
    std::vector<int> mBusy;   // particles that touch soil or have left the level
    int mBusyCount = 0;
};

}
