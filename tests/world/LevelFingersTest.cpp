// Tests that fingers dig and hold things.

#include "game/world/fingers/LevelFingers.h"
#include "game/objects/Bomb.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// The fixture is itself the listener of the world, so the reports of the fingers land in its own
// list. Things are put into the level before begin() loads it.
struct Hand : testing::Test, WorldListener {
    Hand() {
        Tessaro::gameFile("box.hs",
                          "<InteractiveObject><Shapes><Shape><Point pos='-2 -2'/><Point pos='-2 2'/>"
                          "<Point pos='2 2'/><Point pos='2 -2'/></Shape></Shapes></InteractiveObject>");
    }
    void fingerWorked(const FingerReport& report) override { reports.push_back(report); }

    // Also takes the count of dirt against which hasDug() first compares. reports isn't cleared,
    // so it would go on growing over several attempts.
    void begin() {
        world = level.load(this);
        dirt = countDirt();
    }
    int countDirt() const {
        const auto cells = world->ground().soil.cells();
        return int(std::count(cells.begin(), cells.end(), kDirt));
    }
    // Compares with the count of the call before and stores the new one, so each call tells only
    // what was dug since the last. Broken rock doesn't count.
    bool hasDug() {
        const int before = std::exchange(dirt, countDirt());
        return dirt < before;
    }
    Vector2 at(int column, int row) const { return world->ground().soil.grid().getCellCenter({column, row}); }

    PaintedLevel level{60, 60};
    std::unique_ptr<World> world;
    std::vector<FingerReport> reports;
    int dirt = 0;
};

TEST_F(Hand, ATapDigsAHole) {
    begin();
    world->queueTouchDown(0, at(30, 30));
    // Both ends of the tap are queued before the world moves on, so the finger is down and up
    // within a single frame and must still dig.
    world->queueTouchUp(0, at(30, 30));
    world->queueTouchMoved(1, at(5, 5), at(6, 6));   // this finger wasn't down
    play(*world, 1 / 60.0f);
    EXPECT_TRUE(hasDug());
    // The hole reaches 3 cells from the finger, but not 5.
    EXPECT_EQ(world->materialAt(at(33, 30)), kEmpty);
    EXPECT_EQ(world->materialAt(at(35, 30)), kDirt);
    EXPECT_EQ(world->fingers().getStrokeCount(), 1);
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_TRUE(reports[0].hit);
}

TEST_F(Hand, LeavesAWallAtBothSides) {
    begin();
    // Draws a staircase along both sides. On the left, column -1 runs over rows -3 to 7, column 0
    // over 2 to 12 and column 8 over 42 to 52; the right side is the same turned round. The
    // strokes pass beyond and along the edge, yet columns 0 and 59 must stay.
    for (int column = -1; column < 9; ++column) {
        stroke(*world, at(column, 2 + 5 * column), at(column, 12 + 5 * column), 0.1f);
        stroke(*world, at(59 - column, 57 - 5 * column), at(59 - column, 47 - 5 * column), 0.1f);
    }
    EXPECT_TRUE(hasDug());
    EXPECT_EQ(world->materialAt(at(2, 20)), kEmpty);
    for (int row = 0; row < 60; ++row)
        for (int column : {0, 59})
            EXPECT_EQ(world->materialAt(at(column, row)), kDirt) << column << ' ' << row;
}

TEST_F(Hand, OpensTheSkyOnlyWhereItGoesThere) {
    begin();
    // Crosses the top line at a slant, 3 rows in 50 columns, so it runs along the sky rather than
    // into it and row 0 stays closed.
    stroke(*world, at(5, 1), at(55, -2), 0.5f);
    EXPECT_TRUE(hasDug());
    stroke(*world, at(20, 20), at(20, -9), 0.2f);
    stroke(*world, at(40, -9), at(40, 20), 0.2f);
    for (int column = 0; column < 60; ++column) {
        const bool isShaft = std::abs(column - 20) <= 3 || std::abs(column - 40) <= 3;
        EXPECT_EQ(world->materialAt(at(column, 0)), isShaft ? kEmpty : kDirt) << column;
    }
}

TEST_F(Hand, KeepsHoldingAThingThatLagsBehind) {
    level.put("box", 30, 30, "Interactive=1 Draggable=1 MaxDragVelocity=10 Filename=/scene/box.hs");
    begin();
    InteractiveObject& box = *world->objects().find("box");
    const Vector2 home = box.getWorldPosition2D();
    world->queueTouchDown(0, at(31, 31));
    world->queueTouchMoved(0, at(32, 31), at(31, 31));
    world->queueTouchMoved(0, at(33, 31), at(32, 31));
    play(*world, 0.2f);
    EXPECT_FALSE(hasDug());
    EXPECT_GT(box.getWorldPosition2D().x, home.x + 0.5f);
    EXPECT_TRUE(reports.back().hit);
    world->queueTouchMoved(0, at(50, 31), at(33, 31));   // the box can't follow as fast
    world->queueTouchMoved(0, at(50, 40), at(50, 31));
    play(*world, 3);
    EXPECT_FALSE(hasDug());
    // The finger took the box one cell right of and below its middle and keeps that distance: at
    // 50, 40 the box ends at 49, 39.
    EXPECT_LT(distance(box.getWorldPosition2D(), at(49, 39)), 1) << "it follows the finger";
}

TEST_F(Hand, DigsAfterLeavingATap) {
    level.put("tap", 30, 20, "Type=spout SpoutType=touchspout Filename=/Fluvo/Objects/tap.hs");
    begin();
    // Five rows are still within the reach of the tap; the next stroke goes 25 rows and digs once
    // it is out of it.
    stroke(*world, at(30, 20), at(30, 25), 0.1f);
    EXPECT_FALSE(hasDug()) << "a finger that trembles still holds it";
    stroke(*world, at(30, 20), at(30, 45), 0.2f);
    EXPECT_TRUE(hasDug());
    EXPECT_EQ(world->materialAt(at(30, 40)), kEmpty);
}

TEST_F(Hand, DigsFromTheEdgeOfABalloon) {
    level.put("balloon", 30, 30, "Type=waterballoon Filename=/Fluvo/Objects/balloon.hs");
    begin();
    stroke(*world, at(30, 30), at(30, 45), 0.1f);
    // The hole must begin 3 rows below the middle of the balloon and go on to 2 rows past the
    // finger's last place, row 45.
    for (int row = 33; row < 48; ++row)
        EXPECT_EQ(world->materialAt(at(30, row)), kEmpty) << row;
}

TEST_F(Hand, SlidesFromOneThingToTheNext) {
    level.put("box", 12, 30, "Interactive=1 Filename=/scene/box.hs");
    level.put("board", 20, 30, "Interactive=1 Draggable=1 Filename=/scene/box.hs");
    level.put("tap", 28, 30, "Type=spout SpoutType=touchspout Filename=/Fluvo/Objects/tap.hs");
    begin();
    // The finger starts on the box and passes the board to the tap in one go. It holds one thing
    // after another, so the dirt between them stays.
    world->queueTouchDown(0, at(12, 30));
    world->queueTouchMoved(0, at(20, 30), at(12, 30));
    world->queueTouchMoved(0, at(28, 30), at(20, 30));
    play(*world, 0.2f);
    EXPECT_FALSE(hasDug());
    EXPECT_FALSE(world->objects().find("tap")->isOn()) << "nobody has tapped it";
    world->queueTouchMoved(0, at(28, 50), at(28, 30));
    play(*world, 0.1f);
    EXPECT_TRUE(hasDug());
}

TEST_F(Hand, SlidesOverThingsThatAnotherFingerHolds) {
    level.put("tap", 12, 30, "Type=spout SpoutType=touchspout Filename=/Fluvo/Objects/tap.hs");
    level.put("box", 20, 30, "Interactive=1 Filename=/scene/box.hs");
    level.put("board", 28, 30, "Interactive=1 Draggable=1 Filename=/scene/box.hs");
    begin();
    const InteractiveObject &tap = *world->objects().find("tap"), &board = *world->objects().find("board");
    // Finger 0 holds the tap in the first pass and the board in the second, while finger 1 comes
    // over from the box.
    for (const int column : {12, 28}) {
        const Vector2 place = at(column, 30);
        world->queueTouchDown(0, place);
        world->queueTouchMoved(0, place, place);
        world->queueTouchDown(1, at(20, 30));
        world->queueTouchMoved(1, place, at(20, 30));
        play(*world, 0.1f);
        EXPECT_FALSE(hasDug());
        // Finger 1 never got hold of the thing, so on leaving it digs and neither turns off the
        // tap nor pulls the board.
        world->queueTouchMoved(1, at(column, 50), place);
        play(*world, 0.1f);
        EXPECT_TRUE(hasDug());
        EXPECT_EQ(tap.isOn(), column == 12);
        EXPECT_LT(distance(board.getWorldPosition2D(), at(28, 30)), 1);
        world->queueTouchMoved(0, at(column, 28), place);
        play(*world, 1);
        // y grows upward while rows count down, so a board above row 29 has the larger y.
        EXPECT_EQ(board.getWorldPosition2D().y > at(28, 29).y, column == 28) << "its finger still moves it";
        world->queueTouchUp(0, at(column, 28));
    }
}

TEST_F(Hand, HoldsAThingUntilTheLastFingerLeaves) {
    level.put("tap", 12, 30, "Type=spout SpoutType=touchspout Filename=/Fluvo/Objects/tap.hs");
    level.put("board", 30, 30, "Interactive=1 Draggable=1 Filename=/scene/box.hs");
    begin();
    const InteractiveObject &tap = *world->objects().find("tap"), &board = *world->objects().find("board");
    for (const int first : {0, 1}) {
        // Read anew in each pass, because the board ends the first one 4 units further right.
        const Vector2 home = board.getWorldPosition2D(), aside(4, 0);
        for (const Vector2 place : {at(12, 30), home}) {
            world->queueTouchDown(0, place);
            world->queueTouchDown(1, place);
            world->queueTouchUp(first, place);
            // The finger that is left must take over the hold, whichever of the two was lifted
            // first; only its own lift lets go.
            world->queueTouchMoved(1 - first, place, place);
            world->queueTouchMoved(1 - first, place + aside, place);
            play(*world, 1);
            EXPECT_EQ(tap.isOn(), place != home) << first;
            world->queueTouchUp(1 - first, place + aside);
            play(*world, 0.1f);
            EXPECT_FALSE(tap.isOn()) << first;
        }
        EXPECT_LT(distance(board.getWorldPosition2D(), home + aside), 0.5f) << first;
    }
    EXPECT_FALSE(hasDug());
}

TEST_F(Hand, DoesNotShakeAThingBetweenTwoFingers) {
    level.put("board", 30, 30, "Interactive=1 Draggable=1 Filename=/scene/box.hs");
    begin();
    const InteractiveObject& board = *world->objects().find("board");
    // The fingers are 3 units apart and report their places in turn without moving. If the board
    // followed one finger's grip for both, it would jump by 3 units each time.
    const Vector2 home = board.getWorldPosition2D(), places[] = {home, home + Vector2(3, 0)};
    for (const int finger : {0, 1})
        world->queueTouchDown(finger, places[finger]);
    for (const int finger : {0, 1, 0, 1}) {
        world->queueTouchMoved(finger, places[finger], places[finger]);
        play(*world, 0.1f);
        EXPECT_LT(distance(board.getWorldPosition2D(), home), 0.1f);
    }
}

TEST_F(Hand, DigsWhenItsThingIsGone) {
    level.put("box", 30, 30, "Interactive=1 Filename=/scene/box.hs");
    begin();
    world->queueTouchDown(0, at(30, 30));
    play(*world, 1 / 60.0f);
    world->objects().find("box")->requestRemoval();
    play(*world, 1 / 30.0f);
    world->queueTouchMoved(0, at(31, 30), at(30, 30));
    play(*world, 1 / 60.0f);
    EXPECT_TRUE(hasDug());
}

TEST_F(Hand, BeginsItsOnlyLineWhereItsThingWas) {
    level.put("first", 12, 30, "Interactive=1 Filename=/scene/box.hs");
    level.put("gone", 20, 30, "Interactive=1 Filename=/scene/box.hs");
    level.things += "<Challenges><Challenge id=''><Touches count='1'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    begin();
    world->queueTouchDown(0, at(12, 30));
    world->queueTouchMoved(0, at(20, 30), at(12, 30));
    play(*world, 1 / 60.0f);
    world->objects().find("gone")->requestRemoval();
    play(*world, 1 / 30.0f);
    // The one line allowed starts at 20, 30, where the finger lost its thing, and not at 12, 30,
    // where it went down.
    world->queueTouchMoved(0, at(20, 40), at(20, 30));
    play(*world, 1 / 60.0f);
    EXPECT_TRUE(hasDug());
    EXPECT_EQ(world->materialAt(at(12, 30)), kDirt);
}

TEST_F(Hand, UsesTheToolOfAChallenge) {
    const struct {
        int tool;
        bool digsDirt, breaksRock, pours;
    } cases[] = {{-1, true, false, false}, {0, false, false, false}, {1, true, false, false},
                 {2, false, false, true},  {3, false, false, false}, {4, true, true, false},
                 {5, true, false, false}};
    // Rock fills the rows from 40 down, and a hollow spans columns 20 to 39 and rows 20 to 29. A
    // touch at row 38 has dirt around it and reaches the rock only with a tool that breaks it; the
    // one at row 25 has room for water.
    level.paint(0, 40, 60, 20, 'r');
    level.paint(20, 20, 20, 10, '.');
    level.start.type = kChallengeLevel;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.tool);
        level.things = "<Challenges><Challenge id=''><Tool value='" + std::to_string(c.tool) +
                       "'/></Challenge></Challenges>";
        begin();
        world->queueTouchDown(0, at(30, 38));
        play(*world, 0.1f);
        EXPECT_EQ(hasDug(), c.digsDirt);
        EXPECT_EQ(world->materialAt(at(30, 42)) == kEmpty, c.breaksRock);
        EXPECT_EQ(world->fingers().getStrokeCount(), 1) << "each touch costs energy";
        world->queueTouchUp(0, at(30, 38));
        world->queueTouchDown(0, at(30, 25));
        play(*world, 1);
        EXPECT_EQ(world->fluid().count(kWater) > 0, c.pours);
    }
}

TEST_F(Hand, MayDrawOnlyOneLineInSomeChallenges) {
    // Pause is no stroke: it has no case in the switch and only makes the stroke before it end as
    // taken by the game.
    enum { Tap, Dab, Hold, Line, Pause, Near, Far };
    const struct {
        std::vector<int> does;
        bool fails;
    } cases[] = {
        {{Line, Tap, Hold}, false},          // nothing is dug there
        {{Hold, Tap, Line}, false},          // also before the line
        {{Dab, Line, Dab}, false},           // a finger that only trembles digs nothing either
        {{Line, Near}, true},                // the player has lifted the finger
        {{Line, Pause, Dab, Near}, false},   // the game has interrupted the touch
        {{Line, Pause, Far}, true},          // a second line isn't allowed
        {{Line, Pause, Near, Far}, true},    // the line may go on only once
    };
    level.paint(0, 0, 20, 20, '.');
    level.put("box", 50, 10, "Interactive=1 Filename=/scene/box.hs");
    level.put("drain", 5, 50, "Type=spout Filename=/scene/box.hs Goal=1 ConnectedSpout0=shower");
    level.put("shower", 5, 55, "Type=spout Filename=/scene/box.hs NumberParticles=0");
    level.things += "<Challenges><Challenge id=''><Touches count='1'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        begin();
        const auto draw = [&](Vector2 from, Vector2 to, bool isTaken = false) {
            world->queueTouchDown(0, from);
            world->queueTouchMoved(0, to, from);
            // queueTouchTaken() ends the touch without a lift by the player, which is what lets a
            // line go on afterwards.
            isTaken ? world->queueTouchTaken(0, to) : world->queueTouchUp(0, to);
            play(*world, 1 / 60.0f);
        };
        for (std::size_t i = 0; i < c.does.size(); ++i) {
            const bool isTaken = i + 1 < c.does.size() && c.does[i + 1] == Pause;
            // Checked before each stroke, so only the last one of a case may bring the loss.
            EXPECT_FALSE(world->challenges().hasFailed()) << i;
            switch (c.does[i]) {
            case Tap:
                draw(at(10, 10), at(10, 11));
                break;
            case Dab:
                // Called only to set the count, so the dirt of an earlier line isn't taken for the
                // dab's.
                hasDug();
                draw(at(40, 30), at(40, 31));
                EXPECT_FALSE(hasDug());
                break;
            case Hold:
                draw(at(50, 10), at(50, 10));
                break;
            case Line:
                draw(at(30, 20), at(30, 40), isTaken);
                break;
            case Near:
                // Begins 2 columns and 2 rows from the end of the line at 30, 40, near enough to
                // continue it; Far begins 20 columns away.
                draw(at(32, 42), at(40, 42));
                break;
            case Far:
                draw(at(10, 40), at(20, 40));
                break;
            }
        }
        EXPECT_EQ(world->challenges().hasFailed(), c.fails);
    }
}

TEST_F(Hand, DrillsBesideAThing) {
    level.put("box", 30, 30, "Interactive=1 Filename=/scene/box.hs");
    level.things += "<Challenges><Challenge id=''><Tool value='4'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    begin();
    // Five columns from the middle of the box, so the touch is beside it and must drill and not
    // hold.
    world->queueTouchDown(0, at(35, 30));
    play(*world, 0.1f);
    EXPECT_TRUE(hasDug());
}

TEST_F(Hand, OneBombSetsOffTheNext) {
    // The second bomb is 10 columns from the first and goes off by its blast, while the third is
    // 25 columns from the second and out of reach.
    level.put("first", 20, 30, "Type=bomb BlastRadius=10 Filename=/Fluvo/Objects/bomb.hs");
    level.put("second", 30, 30, "Type=bomb BlastRadius=5 Filename=/Fluvo/Objects/bomb.hs");
    level.put("far", 55, 30, "Type=bomb Filename=/Fluvo/Objects/bomb.hs");
    level.paint(10, 36, 30, 4, 'r');
    begin();
    dynamic_cast<Bomb&>(*world->objects().find("first")).explode(false);
    play(*world, 6);
    EXPECT_TRUE(hasDug());
    EXPECT_EQ(world->materialAt(at(20, 37)), kEmpty) << "a blast breaks rock";
    EXPECT_FALSE(world->objects().find("first"));
    EXPECT_FALSE(world->objects().find("second"));
    EXPECT_TRUE(world->objects().find("far"));
}

}
}
