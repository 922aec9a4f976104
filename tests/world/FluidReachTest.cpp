// Tests from where fluid can still get to a goal, on grounds of large squares: '*' is the drop, 'G' the goal.

#include "game/world/winning/FluidReach.h"
#include "tests/ground/PaintedSoil.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

constexpr int kSquare = 10;   // cells

struct Case {
    const char* what;
    std::vector<std::string> squares;
    FluidType drop, goal;
    bool isOpen;
    bool isUpsideDown = false;
    int channel = 0;
};

// Paints each square as 10 x 10 cells, lets the search work out from where the goal can be
// reached, then asks about the drop's place.
bool isOpen(const Case& c) {
    std::vector<std::string> rows;
    GridCell drop, goal;
    for (const std::string& line : c.squares) {
        std::string row;
        for (char square : line) {
            // Both sizes are taken before this square is added, so the third square of the first
            // line gives column 20 + 5 = 25 and row 5.
            const GridCell middle{int(row.size()) + kSquare / 2, int(rows.size()) + kSquare / 2};
            if (square == '*')
                drop = middle;
            if (square == 'G')
                goal = middle;
            // The marks become open cells, since they name places and no soil.
            row += std::string(kSquare, square == '*' || square == 'G' ? '.' : square);
        }
        rows.insert(rows.end(), kSquare, row);
    }
    // The views are made only now that rows is complete; views taken earlier could dangle when the
    // vector grows.
    const Soil soil(paintSoil(std::vector<std::string_view>(rows.begin(), rows.end())));
    const Vector2 end = soil.grid().getCellCenter(goal);
    FluidReach reach(soil, {.diggable = only(kDirt), .isUpsideDown = c.isUpsideDown, .channel = c.channel});
    reach.addGoal(c.goal, AABB(end, end));
    reach.search();
    return reach.isOpen(c.drop, soil.grid().getCellCenter(drop));
}

TEST(FluidReach, KnowsWhereFluidCanStillGo) {
    const Case kCases[] = {
        {"down through soil", {"*dd", "ddd", "ddG"}, kWater, kWater, true},
        {"never up", {"ddG", "ddd", "*dd"}, kWater, kWater, false},
        {"steam goes up", {"ddG", "ddd", "*dd"}, kSteam, kSteam, true},
        {"steam doesn't go down", {"*dd", "ddd", "ddG"}, kSteam, kSteam, false},
        {"upside down", {"ddG", "ddd", "*dd"}, kWater, kWater, true, true},
        {"stone from edge to edge", {"*dd", "rrr", "ddG"}, kWater, kWater, false},
        {"round the stone", {"*dd", "rrd", "ddG"}, kWater, kWater, true},
        {"down and up again, as high as it stood", {"*rG", "drd", "ddd"}, kWater, kWater, true},
        {"too close to the bottom", {"*rG", "drd", "ddd"}, kWater, kWater, false, false, kSquare + 1},
        {"over a rim", {"ddd", "drd", "*rG"}, kWater, kWater, false},
        {"another fluid", {"*dd", "ddd", "ddG"}, kPoison, kWater, false},
        {"to steam on coal", {"Gdd", "ddd", "*dc"}, kWater, kSteam, true},
        {"the coal lies higher", {"Gdd", "ddc", "ddd", "*dd"}, kWater, kSteam, false}};
    for (const Case& c : kCases)
        EXPECT_EQ(isOpen(c), c.isOpen) << c.what;
}

TEST(FluidReach, FollowsPipesAndObjectsThatChangeFluid) {
    const std::string row(40, 'd');
    const std::vector<std::string_view> rows(40, row);
    const Soil soil(paintSoil(rows));
    const auto at = [&](int column, int line) { return soil.grid().getCellCenter({column, line}); };
    const auto box = [&](int column, int line) { return AABB(at(column, line), at(column, line)); };
    FluidReach reach(soil, {.diggable = only(kDirt)});
    reach.addGoal(kWater, box(20, 5));
    reach.addWay({.from = kSteam, .entry = box(5, 3), .to = kWater, .exit = at(5, 3)});   // an icicle
    reach.addWay({.from = kMud, .entry = box(30, 35), .to = kMud, .exit = at(30, 2)});    // leads nowhere
    reach.search();
    EXPECT_TRUE(reach.isOpen(kSteam, at(35, 35)));
    EXPECT_FALSE(reach.isOpen(kWater, at(35, 35)));
    EXPECT_TRUE(reach.isOpen(kWater, at(35, 35), 1e30f)) << "it rises by itself";
    EXPECT_FALSE(reach.isOpen(kMud, at(30, 35)));
}

TEST(FluidReach, ExplosionsOpenRock) {
    const std::string open(40, '.'), rock(40, 'r');
    std::vector<std::string_view> rows(30, rock);
    // Only the first and last rows are open; the 28 rows between are rock, which isn't diggable
    // here, so nothing but the blast can join drop and goal.
    rows.front() = rows.back() = open;
    const Soil soil(paintSoil(rows));
    const Vector2 drop = soil.grid().getCellCenter({20, 0}), goal = soil.grid().getCellCenter({20, 29});
    // The extremes stand for no blast and for one larger than the ground; a radius of 1 doesn't
    // get through the 28 rows.
    for (const float radius : {-1e9f, 1.0f, 40.0f, 1e9f}) {
        FluidReach reach(soil, {.diggable = only(kDirt)});
        reach.breakRock({drop, drop, radius});
        reach.addGoal(kWater, AABB(goal, goal));
        reach.search();
        EXPECT_EQ(reach.isOpen(kWater, drop), radius > 1) << radius;
    }
}

}
}
