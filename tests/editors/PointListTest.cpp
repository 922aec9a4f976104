/*
 * Checks how a PointList adds, removes, snaps, moves and turns points. The tests set its public
 * fields directly, choose points by index, and call grip() before each move() or turn(). Expected
 * places are worked out by hand from the starting points.
 */
#include "game/editors/PointList.h"

#include "engine/core/Trigonometry.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(PointList, CurvesGrowByCompletePieces) {
    PointList list;
    list.points = {{0, 0}, {1, 0}, {2, 0}, {3, 0}};
    list.isCurve = true;
    list.chosen = {1};
    EXPECT_FALSE(list.canAdd());   // a curve only grows at its ends
    list.chosen = {3};
    list.add();
    // A curve piece has a start, two handles and an end, and the next piece shares that end, so 4
    // points become 7. The new ones go on from (3, 0) in steps of (5, 2).
    ASSERT_EQ(list.points.size(), 7u);
    EXPECT_EQ(list.points[4], Vector2(8, 2));
    EXPECT_EQ(list.points[6], Vector2(18, 6));
    // The new end is chosen, so another add() would continue from there.
    EXPECT_EQ(list.chosen, std::set{6});
}

TEST(PointList, ShapesGetANewPointBetweenTwoAndKeepTheLastOne) {
    PointList list;
    list.points = {{0, 0}};
    list.chosen = {0};
    EXPECT_FALSE(list.canRemove());
    list.add();
    // Nothing follows the chosen point, so the new one lands (5, 5) further on. With a next point
    // at (5, 5), as below, it lands halfway.
    EXPECT_EQ(list.points[1], Vector2(5, 5));
    list.chosen = {0};
    list.add();
    EXPECT_EQ(list.points[1], Vector2(2.5f, 2.5f));
    list.remove();
    EXPECT_EQ(list.points.size(), 2u);
}

TEST(PointList, SnapsPlacesAndAngles) {
    PointList list;
    list.points = {{0, 0}, {2, 0}};
    list.snaps = true;
    list.chosen = {0};
    list.grip();
    // Each coordinate goes to the nearest tenth: 0.26 to 0.3 and -0.34 to -0.3.
    list.move({0.26f, -0.34f});
    EXPECT_NEAR(list.points[0].x, 0.3f, 1e-6f);
    EXPECT_NEAR(list.points[0].y, -0.3f, 1e-6f);

    // Angles snap to steps of 5 degrees, so 7 becomes 5 and 8 becomes 10.
    for (const auto& [turned, stands] : {std::pair{7.0f, 5.0f}, {8.0f, 10.0f}}) {
        list.points = {{0, 0}, {2, 0}};
        list.chosen = {0, 1};
        list.grip();
        list.turn(turned * Tessaro::kDegree);
        // The points turn around their middle, (1, 0), at a distance of 1, which makes y the sine
        // of the angle. At 5 degrees that is 0.087, so turned points aren't snapped to tenths as
        // well.
        EXPECT_NEAR(list.points[1].y, std::sin(stands * Tessaro::kDegree), 1e-5f) << turned;
    }
}

// The edited thing may be anywhere, turned and scaled.
TEST(PointList, IsRelativeToItsThing) {
    PointList list;
    list.points = {{1, 0}};
    list.frame.setLocalPosition(Vector2(10, 5));
    list.frame.setLocalAngle(90 * Tessaro::kDegree);
    list.frame.setLocalScale(Vector2(2, 2));
    // The frame scales (1, 0) to (2, 0), turns it to (0, 2) and shifts it to (10, 7), which is 0.1
    // from the place asked for.
    EXPECT_EQ(list.findNearest({10, 7.1f}, 0.2f), 0);
    EXPECT_EQ(list.findNearest({10, 7.1f}, 0.05f), -1);
    list.chosen = {0};
    list.grip();
    // The way is given in the outer space. Turned back it is (2, 0), and divided by the scale (1,
    // 0), so the point goes from (1, 0) to (2, 0).
    list.move({0, 2});
    EXPECT_NEAR(list.points[0].x, 2, 1e-5f);
    EXPECT_NEAR(list.points[0].y, 0, 1e-5f);
}

}
}
