#pragma once

#include "game/ground/Material.h"

namespace Fluvo {

class Ground;
struct GridCell;

// What happens when fluid touches soil: coal boils water, algae grows, ooze burns dirt, and mud dries.
class SoilReactions {
public:
    explicit SoilReactions(Ground& ground) : mGround(ground) {}

    // Returns true if the material reacts to fluid in its own way. Then the particle doesn't collide with it.
    bool meet(int particle, GridCell cell);
    bool dries(int particle);   // if the particle is dry, replaces it by soil and returns true
    void heat(GridCell cell);   // called for each particle of ooze that touches the cell; hot dirt disappears

private:
    void _meetCoal(int particle, GridCell cell);
    void _meetMoss(int particle, GridCell cell);
    void _petrifyCrumbs(GridCell centre, int reach);

    Ground& mGround;
};

}
