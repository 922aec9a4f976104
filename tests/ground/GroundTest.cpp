// Tests soil and fluids together.

#include "game/ground/Ground.h"
#include "tests/ground/PaintedSoil.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

constexpr float kStep = 1 / 60.0f;

// A Ground painted from letters, one cell per letter, with the origin in the middle. There must be
// at least one row, and the first row sets the width.
struct Level : Ground {
    explicit Level(const std::vector<std::string_view>& rows)
        : Ground(paintSoil(rows), Playfield(int(rows[0].size()), int(rows.size()), 1), 1) {}

    // One frame is one step between beginFrame and refresh. Tests that look at a single step call
    // step alone.
    void play(int frames) {
        for (int i = 0; i < frames; ++i) {
            beginFrame();
            step(kStep);
            refresh();
        }
    }
    int countOf(GroundEvent::Type type) const {
        return int(
            std::count_if(events.begin(), events.end(), [&](auto& event) { return event.type == type; }));
    }
    int countOf(Material material) const {
        return int(std::count(soil.cells().begin(), soil.cells().end(), material));
    }
};

// A tank above a chamber, with soil between them.
std::vector<std::string_view> tank() {
    // 40 rows put the top at y = 20, so the water lies from 16 down to 6 and the chamber from -4
    // down to -16, with 10 rows of dirt between.
    std::vector<std::string_view> rows(40, "dddddddddddddddddddddddddddddd");
    for (int row = 4; row < 14; ++row)
        rows[std::size_t(row)] = "ddddwwwwwwwwwwwwwwwwwwwwwwdddd";
    for (int row = 24; row < 36; ++row)
        rows[std::size_t(row)] = "dddd......................dddd";
    return rows;
}

int countBelow(Ground& ground, float y) {
    int count = 0;
    ground.fluid.forEach(kWater, [&](int drop) { count += ground.fluid.position(drop).y < y; });
    return count;
}

TEST(Ground, WaterStaysUntilAStrokeOpensTheWay) {
    Level level(tank());
    const int all = level.fluid.count(kWater);
    ASSERT_GT(all, 60);
    level.play(600);
    // The floor of the tank is at 6, so no drop may have sunk even one unit into the dirt after 10
    // seconds.
    EXPECT_EQ(countBelow(level, 5), 0);

    // 14 strokes, one a frame, dig a shaft from 8 down to -6, through the whole layer between 6
    // and -4.
    for (float y = 8; y > -6; y -= 1) {
        level.soil.digSegment({0, y}, {0, y - 1}, only(kDirt), 2);
        level.play(1);
    }
    level.play(900);
    EXPECT_EQ(countBelow(level, -4), all);
    EXPECT_EQ(level.fluid.count(kWater), all);

    level.play(1);   // the water is at rest
    level.fluid.forEach(
        [&](int drop) { EXPECT_LT(distance(level.fluid.position(drop), level.fluid.trail(drop, 0)), 0.1f); });
}

TEST(Ground, TheSameStrokesGiveTheSameDrops) {
    const auto run = [] {
        Level level(tank());
        for (int i = 0; i < 200; ++i) {
            const float x = float(i % 40) / 8;
            level.soil.digSegment({x, 8 - float(i) / 10}, {x, 7 - float(i) / 10}, only(kDirt), 1.5f);
            level.play(1);
        }
        std::vector<Vector2> drops;
        level.fluid.forEach([&](int drop) { drops.push_back(level.fluid.position(drop)); });
        return drops;
    };
    // Compared without tolerance and in order, so a small difference in one position or another
    // order of the particles fails.
    EXPECT_EQ(run(), run());
}

TEST(Ground, ADropSlidesAlongTheFloorAndHardlyBounces) {
    Level level(
        {"..........", "..........", "..........", "dddddddddd", "dddddddddd"});   // the floor lies at -0.5
    level.fluid.setGravityDirection({0, 0});
    // The last step went from (0.8, -0.35) to (0.9, -0.45), so the next one aims at (1, -0.55),
    // 0.05 below the floor.
    const int drop = level.fluid.addParticleToKind(kWater, {0.9f, -0.45f}, {0.8f, -0.35f});
    level.step(kStep);   // moves on by the same distance, into the floor
    EXPECT_NEAR(level.fluid.position(drop).x, 1, 1e-4);
    // The drop stops 0.1 above the floor at -0.5 and keeps its way along x. Of the 0.1 that it
    // fell in a step, a fifth returns as upward motion: 0.02.
    EXPECT_NEAR(level.fluid.position(drop).y, -0.4f, 1e-5);
    EXPECT_NEAR(level.fluid.previous(drop).x, 0.9f, 1e-4);
    EXPECT_NEAR(level.fluid.position(drop).y - level.fluid.previous(drop).y, 0.02f, 1e-4);
}

TEST(Ground, PressureDoesNotPushFluidThroughSoil) {
    std::vector<std::string_view> rows(14, "....dddddddddddddddddddddd....");   // the hollow has a corner
    for (int row = 4; row < 7; ++row)
        rows[std::size_t(row)] = "....dddd......dddddddddddd....";
    for (int row = 7; row < 10; ++row)
        rows[std::size_t(row)] = "....dddd..............dddd....";
    Level level(rows);
    // Adds 600 particles to a hollow of 18 + 42 = 60 cells, ten to a cell, so they press hard. The
    // widest part ends at x = -7 and 7, and nothing may get as far as 8.
    for (int i = 0; i < 300; ++i) {
        level.fluid.addParticle(kWater, {float(i % 20) / 10 - 4, -1});
        level.fluid.addParticle(kSteam, {float(i % 20) / 10 - 4, -1});
        level.play(1);
    }
    level.play(600);
    EXPECT_EQ(level.fluid.count(), 600);
    level.fluid.forEach([&](int drop) { EXPECT_LT(std::abs(level.fluid.position(drop).x), 8); });
}

TEST(Ground, OozeBurnsTheDirtItLiesOn) {
    Level level({"ddddd", "d...d", "d...d", "d...d", "ddddd", "ddddd", "ddddd"});
    level.fluid.setGravityDirection({0, 0});
    const int drop = level.fluid.addParticle(kOoze, {0, 0});
    for (int i = 0; i < 12; ++i) {   // each step adds 3 degrees; dirt disappears at 36
        EXPECT_EQ(level.countOf(GroundEvent::DirtBurnt), 0);
        // Puts the drop back without speed, 0.1 inside the dirt that starts at -0.5, so that each
        // step counts as a touch. After 11 steps the dirt is at 33 and still there.
        level.fluid.position(drop) = level.fluid.previous(drop) = {0, -0.6f};
        level.play(1);
    }
    EXPECT_EQ(level.countOf(GroundEvent::DirtBurnt), 1);
}

TEST(Ground, DriedMudBecomesSoil) {
    Level level({"..........", "..........", "..........", "..........", "dddddddddd", "dddddddddd"});
    level.fluid.addParticle(kMud, {0, 0});
    const int before = level.countOf(kDirt);
    // 590 frames are 9.8 seconds and 620 are 10.3, so the change is expected at about 10 seconds.
    level.play(590);
    EXPECT_EQ(level.fluid.count(kMud), 1);
    level.play(30);
    EXPECT_EQ(level.fluid.count(kMud), 0);
    EXPECT_GT(level.countOf(kDirt), before);
}

TEST(Ground, AlgaeAndCoalReactToEachFluid) {
    // The drop sits in the middle of the 25 cells and a single step decides. Growth adds a cell
    // (26), death takes one (24), and ooze turns 17 to rock and leaves 8. Boiling keeps the
    // particle, the other reactions use it up.
    const struct {
        Material soil;
        FluidType fluid;
        GroundEvent::Type event;
        int steam;         // particles that remain
        int algae, rock;   // cells that remain of a field of 25
    } cases[] = {
        {kAlgae, kWater, GroundEvent::AlgaeGrew, 0, 26, 0},
        {kAlgae, kPoison, GroundEvent::AlgaeDied, 0, 24, 0},
        {kAlgae, kOoze, GroundEvent::AlgaePetrified, 0, 8, 17},
        {kCoal, kWater, GroundEvent::Boiled, 1, 0, 0},
        {kCoal, kMud, GroundEvent::Boiled, 1, 0, 0},
        {kCoal, kOoze, GroundEvent::CoalDoused, 0, 0, 0},
    };
    for (const auto& c : cases) {
        const std::string_view field = c.soil == kAlgae ? "..aaaaa.." : "..ccccc..";
        Level level({".........", ".........", field, field, field, field, field, ".........", "........."});
        level.fluid.addParticle(c.fluid, {0, 0});
        level.step(kStep);
        EXPECT_EQ(level.countOf(c.event), 1) << c.soil << c.fluid;
        EXPECT_EQ(level.fluid.count(), c.steam) << c.soil << c.fluid;
        EXPECT_EQ(level.countOf(kAlgae), c.algae) << c.soil << c.fluid;
        EXPECT_EQ(level.countOf(kRock), c.rock) << c.soil << c.fluid;
    }
}

TEST(Ground, SpongeRockAbsorbsFluid) {
    for (const bool drinks : {false, true}) {
        std::vector<std::string_view> rows(20, "dddd..........dddd");
        rows[17] = rows[18] = rows[19] = "rrrrrrrrrrrrrrrrrr";
        Level level(rows);
        level.rules.spongeRock = drinks;
        level.fluid.addParticle(kWater, {0, 0});
        // Three seconds are enough for the fall to the rock, whose top is at -7: at 10 units per
        // second squared it takes about 1.2.
        level.play(180);
        EXPECT_EQ(level.fluid.count(), drinks ? 0 : 1);
    }
}

TEST(Ground, FluidsReactWhereTheyMeet) {
    const struct {
        FluidType a, b;
        GroundEvent::Type event;
        std::vector<int> left;   // particles that remain: steam, water, poison, ooze, mud
    } cases[] = {
        {kWater, kPoison, GroundEvent::Poisoned, {0, 0, 2, 0, 0}},
        {kWater, kOoze, GroundEvent::Annihilated, {0, 0, 0, 0, 0}},
        {kWater, kMud, GroundEvent::Muddied, {0, 0, 0, 0, 2}},
        {kPoison, kOoze, GroundEvent::Exploded, {0, 0, 0, 0, 0}},
        {kPoison, kMud, GroundEvent::Poisoned, {0, 0, 2, 0, 0}},
        {kOoze, kMud, GroundEvent::Annihilated, {0, 0, 0, 0, 0}},
    };
    for (const auto& c : cases) {
        Level level(std::vector<std::string_view>(20, "...................."));
        // One unit apart is well within reach, so one step is enough. Two particles go in, and
        // either both end as the same kind or both vanish.
        level.fluid.addParticle(c.a, {0, 0});
        level.fluid.addParticle(c.b, {1, 0});
        level.step(kStep);
        EXPECT_EQ(level.countOf(c.event), 1) << c.a << c.b;
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            EXPECT_EQ(level.fluid.count(FluidType(kind)), c.left[std::size_t(kind)]) << c.a << c.b << kind;
    }
}

// The wall is two cells thick. One drop touches it, another one is behind it, and a third one is beside the
// first.
TEST(Ground, FluidsReactBesideAWallButNotThroughIt) {
    // The wall fills x from -1 to 1. The drops at -1.1 and 1.1 are 2.2 apart, less than the reach
    // of 2.5, so only the wall can keep them from reacting. The third is 2.1 from the first, on
    // the same side.
    const struct {
        FluidType drop, others;
        GroundEvent::Type event;
    } cases[] = {{kWater, kPoison, GroundEvent::Poisoned},
                 {kWater, kMud, GroundEvent::Muddied},
                 {kPoison, kOoze, GroundEvent::Exploded}};
    for (const char* wall : {"..", "dd", "rr", "aa"})
        for (const float side : {-1.0f, 1.0f})
            for (const auto& c : cases) {
                const std::string row = "........." + std::string(wall) + ".........";
                const auto play = [&](bool isAlone) {
                    Level level(std::vector<std::string_view>(20, row));
                    level.fluid.setGravityDirection({0, 0});
                    level.fluid.addParticle(c.others, {-side * 1.1f, 0});
                    level.fluid.addParticle(c.drop, {side * 1.1f, 0});
                    if (!isAlone)
                        level.fluid.addParticle(c.others, {side * 3.2f, 0});
                    level.step(kStep);
                    return level.countOf(c.event);
                };
                EXPECT_EQ(play(true), *wall == '.') << wall << c.drop << side;
                // In the open row the drop has partners on both sides and still reacts just once.
                EXPECT_EQ(play(false), 1) << wall << c.drop << side;
            }
}

TEST(Ground, MudInMossStillReacts) {
    Level level(std::vector<std::string_view>(20, "........aaaa........"));
    // The moss spans x from -2 to 2, so the mud is inside it and the poison just outside. Algae
    // between two drops separate them, but algae around a drop must not cut it off.
    level.fluid.addParticle(kMud, {0.8f, 0});
    level.fluid.addParticle(kPoison, {2.3f, 0});
    level.step(kStep);
    EXPECT_EQ(level.countOf(GroundEvent::Poisoned), 1);
}

TEST(Ground, WaterFromTheFriendsShowerKeepsItsColour) {
    Level level(std::vector<std::string_view>(20, "...................."));
    // Plain water would turn to poison here; the mark from the shower exempts it.
    level.fluid.fromCharacter(level.fluid.addParticle(kWater, {0, 0})) = true;
    level.fluid.addParticle(kPoison, {1, 0});
    level.step(kStep);
    EXPECT_EQ(level.fluid.count(kWater), 1);
}

TEST(Ground, ADropCanTurnIntoAKindThatIsFull) {
    const struct {
        std::string_view floor;
        FluidType neighbour, into;
    } cases[] = {{"cccccccccccccccccccc", kWater, kSteam}, {"....................", kPoison, kPoison}};
    for (const auto& c : cases) {
        Level level(std::vector<std::string_view>(20, c.floor));
        level.fluid.addParticle(c.neighbour, {1, 0});
        // Ends only because each addition takes a place. The fillers sit at (-8, 8), far out of
        // reach of the drops near the middle.
        while (level.fluid.getRoom(c.into) > 0)
            level.fluid.addParticle(c.into, {-8, 8});
        const int before = level.fluid.count(c.into);
        level.fluid.addParticle(kWater, {0, 0});
        level.step(kStep);
        // Greater, not exactly one more: over coal the neighbour may boil as well.
        EXPECT_GT(level.fluid.count(c.into), before) << c.into;
    }
}

TEST(Ground, MudSharesItsDrynessUnlessAWallIsBetween) {
    for (const bool hasWall : {false, true}) {
        Level level(
            std::vector<std::string_view>(20, hasWall ? ".........dd........." : "...................."));
        const int wet = level.fluid.addParticle(kMud, {-1.1f, 0});
        const int dry = level.fluid.addParticle(kMud, {1.1f, 0});
        level.fluid.dryness(dry) = 0.8f;
        level.step(kStep);
        // The dry mud gives up 0.04, a twentieth of the difference, if the way is open. With the
        // wall it keeps its 0.8, although the two are only 2.2 apart.
        EXPECT_NEAR(level.fluid.dryness(dry), hasWall ? 0.8f : 0.76f, 0.01f);
        EXPECT_NEAR(level.fluid.dryness(wet), 0, 0.01f);
    }
}

TEST(Ground, FluidThatLeavesTheLevelIsRemoved) {
    const struct {
        FluidType fluid;
        Vector2 from, step;
        GroundEvent::Type event;
        bool stays;
    } cases[] = {
        {kWater, {9, 0}, {2, 0}, GroundEvent::LeftSideways, false},
        {kWater, {0, -9}, {0, -2}, GroundEvent::LeftBelow, false},
        {kSteam, {0, -9}, {0, -2}, GroundEvent::LeftBelow, true},
        {kSteam, {0, 32}, {0, 2}, GroundEvent::LeftAbove, false},
        {kWater, {0, 32}, {0, 2}, GroundEvent::LeftAbove, true},
    };
    for (const auto& c : cases) {
        Level level(std::vector<std::string_view>(20, "...................."));
        // The previous place lies one step back, so the particle moves on by c.step: from 9 to 11,
        // past the edge at 10. Steam stays when it goes below and water when it goes above, both
        // without an event.
        level.fluid.addParticleToKind(c.fluid, c.from, c.from - c.step);
        level.step(kStep);
        EXPECT_EQ(level.fluid.count(), int(c.stays)) << c.fluid;
        EXPECT_EQ(level.countOf(c.event), int(!c.stays)) << c.fluid;
    }
}

TEST(Ground, OnlySteamRisesOutOfTheGround) {
    const struct {
        FluidType fluid;
        bool rises;
    } cases[] = {{kWater, false}, {kOoze, false}, {kSteam, true}};
    for (const auto& c : cases) {
        Level level(std::vector<std::string_view>(20, "...................."));
        const float surface = level.field.play.max.y;
        // Rises by 0.5 a step, so it would end 0.4 above the surface. Water and ooze must be held
        // back, steam must not.
        const int drop = level.fluid.addParticleToKind(c.fluid, {0, surface - 0.1f}, {0, surface - 0.6f});
        level.step(kStep);
        EXPECT_EQ(level.fluid.position(drop).y > surface, c.rises) << c.fluid;
    }
}

TEST(Ground, TheSmallestLevelsCanBePlayed) {
    for (const std::vector<std::string_view>& rows :
         {std::vector<std::string_view>{"d"}, {"w"}, {"ddd"}, {"d", "w", "d"}, {"rm", "or"}}) {
        Level level(rows);
        level.play(30);
        // All bits of ~0u are set, so the stroke takes rock as well as dirt. It also runs far past
        // the edges of these levels, which the digging has to cope with.
        level.soil.digSegment({-9, 9}, {9, -9}, ~0u, 3);
        level.play(30);
        EXPECT_EQ(level.soil.materialAt({0, 0}), kEmpty);
    }
}

}
}
