#pragma once

#include "game/ground/Material.h"

namespace Fluvo {

class Ground;
struct GridCell;

// What becomes of soil and fluid that meet: coal boils water, moss drinks, ooze burns its way, mud dries.
class SoilReactions {
public:
    explicit SoilReactions(Ground& ground) : mGround(ground) {}

    // True when the material of the cell has taken care of the particle: to others it is a wall.
    bool meet(int particle, GridCell cell);
    bool dries(int particle);   // becomes soil where it lies, if it is dry; the particle is gone then
    void heat(GridCell cell);   // by one particle of ooze: dirt burns away

private:
    void _meetCoal(int particle, GridCell cell);
    void _meetMoss(int particle, GridCell cell);
    void _petrifyCrumbs(GridCell centre, int reach);

    Ground& mGround;
};

}
