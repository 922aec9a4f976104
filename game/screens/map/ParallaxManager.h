#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class Camera;
class Node;
}

namespace Fluvo {

using Tessaro::Vector2;

// Moves what is far away against the camera, so that it passes more slowly. A factor of 1 lies on the ground,
// 0 stays where it is on the screen. What others do to a member's place in between is kept.
class ParallaxManager {
public:
    // Nodes and cameras must outlive the manager's use.
    void addNode(Tessaro::Node& node, Vector2 factor, const Tessaro::Camera& camera);
    void update();   // once the camera has moved

private:
    struct Group {
        Vector2 factor;
        const Tessaro::Camera* camera;
        Vector2 lastPosition;   // of the camera
        std::vector<Tessaro::Node*> nodes;
    };

    std::vector<Group> mGroups;
};

}
