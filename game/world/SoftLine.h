#pragma once

#include "engine/core/Vector2.h"

#include <span>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// Makes the line that a finger would cut out of an outline that still shows the cells. It keeps its storage,
// so make one and use it for all lines.
class SoftLine {
public:
    // Open ground lies to the left of the corners' direction. An open line keeps its ends.
    void soften(std::span<const Vector2> corners, bool closed);

    std::span<const Vector2> points() const { return mPoints; }
    // To the left of each point: how far a line that is one unit wide reaches there, a little further in
    // bends.
    std::span<const Vector2> sides() const { return mSides; }

private:
    void _dropStraight();

    std::vector<Vector2> mPoints;
    std::vector<Vector2> mSides;
    std::vector<Vector2> mSplit;
    std::vector<Vector2> mOut;
    std::vector<Vector2> mSmooth;
};

}
