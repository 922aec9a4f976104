#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {
class Camera;
class Node;
}

namespace Fluvo {

using Tessaro::Vector2;

// Moves distant things along with the camera, so that they pass more slowly. With a factor of 1, a thing is
// fixed to the ground, with 0 to the screen. Things can also be moved in other ways at the same time.
class ParallaxManager {
public:
    // The node and the camera must exist while update() is called.
    void addNode(Tessaro::Node& node, Vector2 factor, const Tessaro::Camera& camera);
    void update();   // call it after the camera has moved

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
