/*
 * Groups nodes by factor and camera, so that update() works out one step for a whole group and
 * adds it to the current position of each node.
 */
#include "game/screens/map/ParallaxManager.h"

#include "engine/scene/Camera.h"
#include "engine/scene/Node.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

void ParallaxManager::addNode(Node& node, Vector2 factor, const Camera& camera) {
    auto group = std::find_if(mGroups.begin(), mGroups.end(), [&](const Group& known) {
        return known.factor == factor && known.camera == &camera;
    });
    if (group == mGroups.end())
        group = mGroups.insert(group, {factor, &camera, camera.getPosition(), {}});
    group->nodes.push_back(&node);
}

void ParallaxManager::update() {
    for (Group& group : mGroups) {
        // With a factor of 0.25, nodes move 30 when the camera moves 40, and seem to pass by 10.
        const Vector2 step =
            (Vector2(1, 1) - group.factor) * (group.camera->getPosition() - group.lastPosition);
        group.lastPosition = group.camera->getPosition();
        for (Node* node : group.nodes)
            node->setLocalPosition(node->getLocalPosition2D() + step);
    }
}

}
