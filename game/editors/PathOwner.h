#pragma once

#include "game/objects/Polygon.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// An editor whose things have paths: the screen of points asks it for one, and gives it back.
class PathOwner {
public:
    struct Frame {   // in which the points lie
        Vector2 position;
        Vector2 scale = {1, 1};
        float angle = 0;   // degrees
        Polygon ghost;     // what the thing looks like at each of its points; empty: nothing
    };
    virtual std::optional<Frame> findFrame(const std::string& thing) const = 0;
    virtual void setPath(const std::string& thing, std::vector<Vector2> path, Vector2 position) = 0;

protected:
    ~PathOwner() = default;
};

}
