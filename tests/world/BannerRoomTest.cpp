/*
 * Checks how much room a level leaves for a banner under three rules, with a level 80 wide and 160
 * high.
 */
#include "game/world/BannerRoom.h"

#include "game/data/FluvoGame.h"
#include "tests/TestTables.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

struct Game : FluvoGame {
    explicit Game(BannerControl::Rule ofLevel) {
        mBannerControl = BannerControl(-1, {{"/scene/level.xml", ofLevel}}, "IfItFits");
    }
    bool hasBanners() override { return true; }
};

TEST(BannerRoom, FollowsTheRuleOfTheLevel) {
    const TestTables tables;
    PaintedLevel level(80, 160);   // too high for a banner below it
    const auto world = level.load();
    // The comma keeps the temporary game alive until the whole expression ends, so its rule is in
    // force while getBannerRoom() runs.
    EXPECT_EQ((Game(BannerControl::kIfItFits), getBannerRoom(*world)), 0);
    EXPECT_EQ((Game(BannerControl::kForbid), getBannerRoom(*world)), 0);
    const Game game(BannerControl::kForce);
    EXPECT_GT(getBannerRoom(*world), 0);
}

}
}
