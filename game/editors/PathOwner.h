#pragma once

#include "game/objects/Polygon.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// Implemented by editors whose things have paths. Screen_EditorObjectEditor opens above such an editor, and
// returns the edited path with setPath().
class PathOwner {
public:
    struct Frame {   // the thing's space, to which the points are relative
        Vector2 position;
        Vector2 scale = {1, 1};
        float angle = 0;   // degrees
        Polygon ghost;     // an outline to draw at each point; empty: none
    };
    virtual std::optional<Frame> findFrame(const std::string& thing) const = 0;
    virtual void setPath(const std::string& thing, std::vector<Vector2> path, Vector2 position) = 0;

protected:
    ~PathOwner() = default;
};

}
