#include "game/objects/Pipe.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(Pipe, StraightPiecesFollowACorner) {
    Pipe pipe({0, 0}, {1, 1});
    pipe.loadProperties({{"PathPoints", "0 0,10 0,10 10"},
                         {"PipeWidth", 2.0f},
                         {"SegmentedCorners", "90:/Fluvo/Textures/elbow,180:/Fluvo/Textures/cap"}});
    EXPECT_EQ(pipe.sprites().count(ObjectSprites::Foreground), 3);
    EXPECT_GE(pipe.shapes().findContaining({5, 0.9f}), 0);
    EXPECT_GE(pipe.shapes().findContaining({10.9f, 5}), 0);
    EXPECT_LT(pipe.shapes().findContaining({5, 5}), 0);
}

TEST(Pipe, ASmoothPipeHasTheSameWidthEverywhere) {
    Pipe pipe({0, 0}, {1, 1});
    pipe.loadProperties({{"PathPoints", "0 0,5 0,10 5,10 10"}, {"PipeType", "Smooth"}, {"PipeWidth", 2.0f}});
    const Vector2 path[] = {{0, 0}, {5, 0}, {10, 5}, {10, 10}};
    for (float t : {0.1f, 0.5f, 0.9f}) {
        const Vector2 middle = pointOnBezier(path, t);
        EXPECT_GE(pipe.shapes().findContaining(middle), 0) << t;
        EXPECT_NEAR(pipe.shapes().nearestEdge(middle).distance, 1, 0.05f) << t;
    }
}

TEST(PipeCourse, PiecesAndOutlineFollowItsCorners) {
    PipeCourse course;
    course.shortestEnd = 12;
    const auto single = course.piecesOf({{0, 0}, {10, 0}});
    ASSERT_EQ(single.size(), 1u);
    EXPECT_EQ(single[0].place, Vector2(4, 0));
    EXPECT_FLOAT_EQ(single[0].size.x, 12);

    course.read({{"SegmentedCorners", "90:elbow,nonsense,180:ring"}});
    const struct {
        Vector2 end;
        const char* corner;
        std::size_t edges;   // one more if the corner is cut
    } kTurns[] = {{{20, 0}, "ring.png", 6},
                  {{10, 10}, "elbow.png", 6},
                  {{10, -10}, "elbow.png", 6},
                  {{2, 6}, "elbow.png", 7}};
    for (const auto& turn : kTurns) {
        const Line path = {{0, 0}, {10, 0}, turn.end};
        const auto pieces = course.piecesOf(path);
        ASSERT_EQ(pieces.size(), 3u);
        EXPECT_EQ(pieces[2].texture, turn.corner);
        const Polygon outline = course.outlineOf(path);
        EXPECT_EQ(outline.size(), turn.edges);
        EXPECT_TRUE(containsPoint(outline, {10, 0}));
        for (const Vector2 corner : outline)   // there is no spike
            EXPECT_LT(distance(corner, path[1]), 12);
    }
}

TEST(PipeCourse, ABrookHasTwoBanks) {
    PipeCourse course;
    course.readKind("Smooth");
    const Line path = {{0, 0}, {1, 0}, {2, 0}, {3, 0}};
    const Polygon banks = course.outlineOf(course.lineOf(path));
    ASSERT_EQ(banks.size(), 20u);
    EXPECT_EQ(banks[9], Vector2(3, 0.9f));
    EXPECT_EQ(banks[10], Vector2(3, -0.9f));
    for (const int samples : {-1, 0, 1}) {
        course.samplesPerCurve = samples;
        EXPECT_EQ(course.lineOf(path).size(), 2u);
    }
}

TEST(Pipe, GrowsFromItsStartWhenItsSwitchIsPressed) {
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
        for (const bool on : {true, false}) {   // another button
            pipe.setMotorOn(on);
            EXPECT_TRUE(reaches(29)) << type << on;
        }
    }
}

}
}
