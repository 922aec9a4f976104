/*
 * Feeds drops that leave the level at a steady rate into the fate counter, and checks that only a
 * lasting leak counts for more than 3 seconds.
 */
#include "game/world/winning/FluidFate.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(FluidFate, KnowsALeakFromASplash) {
    const struct {
        float dropsPerSecond, seconds;
        bool isLeak;
    } cases[] = {{20, 0.5f, false}, {20, 8, true}, {1.5f, 40, true}, {0.5f, 40, false}};
    for (const auto& c : cases) {
        FluidFate fates;
        bool wasLeak = false;
        float due = 0;
        for (float time = 0; time < c.seconds + 5; time += 0.1f) {
            // Collects fractions of a drop: 1.5 per second adds 0.15 a step, so an event comes
            // about each seventh step.
            for (due += time < c.seconds ? c.dropsPerSecond * 0.1f : 0; due >= 1; --due)
                fates.add({GroundEvent::LeftBelow, kWater, {}});
            fates.update(0.1f);
            wasLeak = wasLeak || fates.getLeakSeconds(kWater) > 3;
        }
        EXPECT_EQ(wasLeak, c.isLeak) << c.dropsPerSecond << " drops in each of " << c.seconds << " s";
    }
}

}
}
