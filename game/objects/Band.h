#pragma once

#include "game/objects/Polygon.h"

#include <string>
#include <vector>

namespace Fluvo {

using Line = std::vector<Vector2>;

Line readPath(const std::string& text);   // reads "0 0,10 0,10 10"

// Returns a line along Bezier curves of four points each. The last point of a curve is the first of the next
// one.
Line smoothLine(const Line& points, int piecesPerCurve);
float lengthOf(const Line& line);
Line beginningOf(const Line& line, float length);   // its first `length` units

// A band of equal width along a line, as one triangle strip and as an outline.
class Band {
public:
    struct Vertex {
        Vector2 position;
        float along;    // distance from the start, in units
        float across;   // 0 on the left edge, 1 on the right one
    };

    Band() = default;
    Band(const Line& line, float width);

    const std::vector<Vertex>& vertices() const { return mVertices; }   // left, right, left, right ...
    Polygon outline() const;   // along the left edge, then back along the right one
    float length() const { return mVertices.empty() ? 0 : mVertices.back().along; }

private:
    std::vector<Vertex> mVertices;
};

Vector2 pointOnBezier(const Vector2* points, float t);   // `points`: an array of four

}
