#include "game/objects/Pipe.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(Pipe, StraightPiecesTurnTheCorner) {
    Pipe pipe({0, 0}, {1, 1});
    pipe.loadProperties({{"PathPoints", "0 0,10 0,10 10"},
                         {"PipeWidth", 2.0f},
                         {"SegmentedCorners", "90:/Fluvo/Textures/elbow,180:/Fluvo/Textures/cap"}});
    EXPECT_EQ(pipe.sprites().count(ObjectSprites::Foreground), 3);
    EXPECT_GE(pipe.shapes().findContaining({5, 0.9f}), 0);
    EXPECT_GE(pipe.shapes().findContaining({10.9f, 5}), 0);
    EXPECT_LT(pipe.shapes().findContaining({5, 5}), 0);
}

TEST(Pipe, ASmoothOneIsAsWideEverywhere) {
    Pipe pipe({0, 0}, {1, 1});
    pipe.loadProperties({{"PathPoints", "0 0,5 0,10 5,10 10"}, {"PipeType", "Smooth"}, {"PipeWidth", 2.0f}});
    const Vector2 path[] = {{0, 0}, {5, 0}, {10, 5}, {10, 10}};
    for (float t : {0.1f, 0.5f, 0.9f}) {
        const Vector2 middle = pointOnBezier(path, t);
        EXPECT_GE(pipe.shapes().findContaining(middle), 0) << t;
        EXPECT_NEAR(pipe.shapes().nearestEdge(middle).distance, 1, 0.05f) << t;
    }
}

TEST(Pipe, GrowsOutOfItsStartWhenItsSwitchIsPressed) {
    for (const char* type : {"segmented", "smooth"}) {
        Pipe pipe({0, 0}, {1, 1});
        pipe.loadProperties({{"PathPoints", "0 0,10 0,20 0,30 0"}, {"PipeType", type}, {"MotorOn", 0}});
        const auto reaches = [&](float x) { return pipe.shapes().findContaining({x, 0.1f}) >= 0; };
        const auto run = [&](int steps) {
            while (steps-- > 0)
                pipe.update(1 / 60.0f);
        };
        EXPECT_FALSE(reaches(1)) << type;
        pipe.setMotorOn(true);
        run(60);
        EXPECT_TRUE(reaches(12)) << type;
        EXPECT_FALSE(reaches(20)) << type;
        run(80);
        EXPECT_TRUE(reaches(29)) << type;
    }
}

}
}
