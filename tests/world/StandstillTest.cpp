// Tests that players needn't wait when nothing can help any more.

#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// Writes the square that the levels below use as /scene/box.hs, before either test loads one.
struct LastLine : testing::Test {
    LastLine() {
        Tessaro::gameFile("box.hs",
                          "<InteractiveObject><Shapes><Shape><Point pos='-2 -2'/><Point pos='-2 2'/>"
                          "<Point pos='2 2'/><Point pos='2 -2'/></Shape></Shapes></InteractiveObject>");
    }
};

// How the touch ends: with a queued lift, not at all, or with a queued touchTaken.
enum Finger { Lifted, Down, Taken };

// Each case uses up one touch on a line and then looks twice: after 3 seconds no level may have
// failed, and after 12 seconds just those marked isLost.
TEST_F(LastLine, EndsALevelOnlyIfNothingCanHelp) {
    const std::string line = "<Touches count='1'/>";
    const std::string tap = "Type=spout SpoutType=openspout FluidType=water NumberParticles=99 "
                            "ParticlesPerSecond=1 Filename=/Fluvo/Objects/tap.hs";
    const struct {
        const char* name;
        std::string rules;
        std::string thing;   // above the drain
        Finger finger;
        bool isLost;
    } cases[] = {
        {"a line that changed nothing", line, "", Lifted, true},
        {"one more is allowed", "<Touches count='2'/>", "", Lifted, false},
        {"no limit", "<Duck count='0'/>", "", Lifted, false},
        {"the line isn't finished", line, "", Down, false},
        {"the player was interrupted", line, "", Taken, false},
        {"a button", line, "Interactive=1 Filename=/scene/box.hs", Lifted, false},
        {"a tap that drips", line, tap, Lifted, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        PaintedLevel level(60, 60);
        // The hollow has rows 5 to 17, and water fills rows 13 to 17. The drain's centre is in row
        // 11, above the surface, so the water doesn't flow in by itself.
        level.paint(5, 5, 35, 13, '.');
        level.paint(5, 13, 30, 5, 'w');   // a little too low for the drain
        level.put("drain", 34, 11, "Type=spout Filename=/scene/box.hs Goal=1 ConnectedSpout0=shower");
        level.put("shower", 5, 55, "Type=spout Filename=/scene/box.hs NumberParticles=0");
        if (!c.thing.empty())
            level.put("thing", 34, 6, c.thing);
        level.things += "<Challenges><Challenge id=''>" + c.rules + "</Challenge></Challenges>";
        level.start.type = kChallengeLevel;
        const auto world = level.load();
        const auto at = [&](int column, int row) {
            return world->ground().soil.grid().getCellCenter({column, row});
        };
        // The line runs down column 50, while the hollow ends at column 39. It counts as a touch
        // but lets no water out.
        world->queueTouchDown(0, at(50, 30));
        world->queueTouchMoved(0, at(50, 45), at(50, 30));
        if (c.finger == Lifted)
            world->queueTouchUp(0, at(50, 45));
        else if (c.finger == Taken)
            world->queueTouchTaken(0, at(50, 45));
        play(*world, 3);
        EXPECT_FALSE(world->challenges().hasFailed()) << "fluid may still arrive";
        play(*world, 9);
        EXPECT_EQ(world->challenges().hasFailed(), c.isLost) << world->challenges().getGoals()[0].filled;
    }
}

TEST_F(LastLine, EndsALevelAtOnceIfNothingLeadsToTheFriend) {
    PaintedLevel level(60, 60);
    level.paint(5, 5, 14, 12, 'w');
    level.put("drain", 5, 50, "Type=spout Filename=/scene/box.hs Goal=1 ConnectedSpout0=shower");
    level.put("shower", 5, 55, "Type=spout Filename=/scene/box.hs NumberParticles=0");
    level.things += "<Challenges><Challenge id=''><Touches count='1'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    const auto world = level.load();
    const Grid& grid = world->ground().soil.grid();
    // Leads the water from row 12 down to row 30, a dead end, as the drain is in row 50. The level
    // hasn't failed right after the stroke but has 3 seconds later, a time at which the levels of
    // the test above must still be waiting.
    stroke(*world, grid.getCellCenter({12, 12}), grid.getCellCenter({12, 30}), 4);
    EXPECT_FALSE(world->challenges().hasFailed());
    play(*world, 3);
    EXPECT_TRUE(world->challenges().hasFailed());
    EXPECT_EQ(world->challenges().getFate(), FluidFate::Lifted);
}

}
}
