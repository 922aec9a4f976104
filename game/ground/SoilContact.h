#pragma once

#include "game/ground/GroundEvent.h"

#include <vector>

namespace Fluvo {

class Ground;
struct Wall;

// What soil does to the fluid that touches it, and fluid to the soil. Runs after each separation.
class SoilContact {
public:
    explicit SoilContact(Ground& ground);

    void run();

private:
    void _findBusy(FluidType kind);
    bool _isOutside(int particle);
    void _leave(int particle, GroundEvent::Type type);
    void _meetCoal(int particle, GridCell cell);
    void _meetAlgae(int particle, GridCell cell);
    void _meetWall(int particle, GridCell cell);
    const Wall* _wallFor(int particle, GridCell cell);
    void _deposit(int particle);
    void _heat(GridCell cell);

    Ground& mGround;
    std::vector<int> mBusy;   // particles that are not simply in the air
    int mBusyCount = 0;
};

}
