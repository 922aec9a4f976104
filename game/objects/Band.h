#pragma once

#include "game/objects/Polygon.h"

#include <string>
#include <vector>

namespace Fluvo {

using Line = std::vector<Vector2>;

Line readPath(const std::string& text);   // "0 0,10 0,10 10"

// Through a chain of Bezier curves that share their ends: points 0 to 3, 3 to 6, and so on.
Line smoothLine(const Line& points, int piecesPerCurve);
float lengthOf(const Line& line);
Line beginningOf(const Line& line, float length);   // as much of it

// A band of equal width along a line, as one triangle strip and as an outline.
class Band {
public:
    struct Vertex {
        Vector2 position;
        float along;    // the way from the start, in units
        float across;   // 0 on the left edge, 1 on the right one
    };

    Band() = default;
    Band(const Line& line, float width);

    const std::vector<Vertex>& vertices() const { return mVertices; }   // left, right, left, right ...
    Polygon outline() const;   // down the left edge, up the right one
    float length() const { return mVertices.empty() ? 0 : mVertices.back().along; }

private:
    std::vector<Vertex> mVertices;
};

Vector2 pointOnBezier(const Vector2* points, float t);   // of four points

}
