/*
 * Runs ropes at 60 frames per second until they have had time to settle, then checks that their
 * points hang where gravity and the held ends put them.
 */
#include "game/ui/RopeStrip.h"

#include <gtest/gtest.h>

using Fluvo::RopeStrip;
using Tessaro::Vector2;

namespace {

void run(RopeStrip& rope, float seconds) {
    for (float time = 0; time < seconds; time += 1 / 60.0f)
        rope.update(1 / 60.0f);
}

}

TEST(Rope, HangsFromItsAnchorAndComesToRest) {
    RopeStrip rope({.anchor = {100, 50}, .direction = {1, 0}, .length = 100});
    rope.setWobble(0);
    run(rope, 20);
    EXPECT_EQ(rope.getPoint(0), Vector2(100, 50));
    for (int i = 1; i <= 5; ++i) {
        EXPECT_NEAR(rope.getPoint(i).x, 100, 0.5f);
        EXPECT_GT(rope.getPoint(i).y, rope.getPoint(i - 1).y + 15);
    }
}

TEST(Rope, HeldAtBothEndsSagsBetweenThem) {
    RopeStrip rope({.segments = 8, .anchor = {0, 100}, .direction = {1, 0}, .length = 700});
    // The ends are 740 apart, though the rope is given a length of 700.
    rope.holdEnd({740, 100});
    run(rope, 5);
    EXPECT_EQ(rope.getPoint(8), Vector2(740, 100));
    EXPECT_GT(rope.getPoint(4).y, 110);
    EXPECT_LT(rope.getPoint(4).y, 160);
}

TEST(Rope, WithoutLengthItsPointsAreStillNumbers) {
    RopeStrip rope({.anchor = {1, 2}, .direction = {0, 0}, .length = 0});
    run(rope, 1);
    // Any comparison with NaN is false, so this check fails for NaN, too.
    EXPECT_GT(rope.getPoint(5).y, 2) << "and not NaN";
}
