/*
 * Builds small trees of nodes and checks world positions against values worked out by hand, then
 * how links change when nodes are added, removed, copied or destroyed. World values must follow
 * any change further up, whether or not they were read in between.
 */
#include "engine/scene/Node.h"
#include "engine/core/Trigonometry.h"

#include <gtest/gtest.h>

using namespace Tessaro;

namespace {

void expectNear(Vector2 found, Vector2 wanted) {
    EXPECT_NEAR(found.x, wanted.x, 1e-4f);
    EXPECT_NEAR(found.y, wanted.y, 1e-4f);
}

}

TEST(Node, FollowsItsParent) {
    Node parent, child, grandchild;
    parent.addChild(&child);
    child.addChild(&grandchild);
    parent.setLocalPosition(Vector2(5, 5));
    parent.setLocalAngle(kPi / 2);
    child.setLocalPosition(Vector2(1, 0));
    grandchild.setLocalPosition(Vector2(0, 2));
    // A quarter turn takes (1, 0) to (0, 1) and the grandchild's (1, 2) to (-2, 1); then (5, 5) is
    // added.
    expectNear(child.getWorldPosition2D(), {5, 6});
    expectNear(grandchild.getWorldPosition2D(), {3, 6});

    parent.setLocalPosition(Vector2(0, 0));
    expectNear(child.getWorldPosition2D(), {0, 1});
    // The child sits exactly on the pivot, so the turn leaves it in place.
    parent.setLocalPivot({1, 0, 0});
    expectNear(child.getWorldPosition2D(), {1, 0});
    parent.setLocalPivot({});

    // A second change must reach all nodes, too, even if no value was read after the first one.
    parent.setLocalAngle(0);
    parent.setLocalScale(Vector2(2, 3));
    expectNear(grandchild.getWorldPosition2D(), {2, 6});
    expectNear(grandchild.getWorldScale2D(), {2, 3});
    child.setLocalAngle(kPi / 2);
    expectNear(grandchild.getWorldPosition2D(), {-2, 0});
    expectNear(grandchild.worldToLocal(grandchild.localToWorld({3, 4})), {3, 4});

    parent.setLocalSkew(kPi / 6);   // (x, y) goes to (x + y/2, y·0.866)
    // The grandchild is at y = 0, where the skew moves nothing.
    expectNear(grandchild.getWorldPosition2D(), {-2, 0});
    child.setLocalAngle(0);
    // Scale comes before skew: (1, 2) becomes (2, 6) and then (2 + 3, 6 · 0.866).
    expectNear(grandchild.getWorldPosition2D(), {2 + 3, 6 * 0.8660254f});
}

TEST(Node, DoesNotOwnItsChildren) {
    Node root("root");
    Node early("early"), late("late");
    {
        Node group("group");
        root.addChild(&group);
        group.addChild(&early);
        group.addChild(&late);
        // New children go to the front.
        EXPECT_EQ(group.getFirstChild(), &late);
        EXPECT_EQ(root.findNodeByName("early"), &early);
        EXPECT_EQ(root.removeChild(&early), nullptr);   // its parent is the group

        // A copy takes the name but no place in the tree.
        Node copy = early;
        EXPECT_EQ(copy.getParent(), nullptr);
        EXPECT_EQ(copy.getName(), "early");
    }
    // The group has unlinked itself from its parent and its children, which live on.
    EXPECT_EQ(root.getFirstChild(), nullptr);
    EXPECT_EQ(early.getParent(), nullptr);
    EXPECT_EQ(early.getNextSibling(), nullptr);

    root.addChild(&early);
    late.addChild(&early);   // leaves its previous parent
    EXPECT_EQ(root.getFirstChild(), nullptr);
    EXPECT_EQ(early.getParent(), &late);
}
