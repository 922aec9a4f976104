#pragma once

#include "engine/core/Vector2.h"

#include <span>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// Smooths an outline that follows the cells, so that it looks as if a finger had cut it. Use one object for
// many lines, because it keeps its storage.
class SoftLine {
public:
    // Open ground is to the left of the corners' direction. A line that isn't closed keeps its ends.
    void soften(std::span<const Vector2> corners, bool closed);

    std::span<const Vector2> points() const { return mPoints; }
    // For each point, a vector to the left of the line: one unit long, or a little longer in bends.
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
