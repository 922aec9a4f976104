// Tests that the things of a level file are placed correctly, for each way to play the level.

#include "engine/core/Trigonometry.h"
#include "game/objects/Spout.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// Writes level files as text, loads them with different start settings and compares the objects,
// soil and fluid that result. The settings and the text stay in the level between loads, so later
// checks in a test build on what earlier ones set. Positions are checked both in cells and in
// units of the world, where a cell is 0.8 units wide.
struct Placement : testing::Test {
    Placement() {
        Tessaro::gameFile("thing.hs",
                          "<InteractiveObject><Shapes><Shape><Point pos='-1 -1'/><Point pos='-1 1'/>"
                          "<Point pos='1 1'/><Point pos='1 -1'/></Shape></Shapes></InteractiveObject>");
    }
    // The names come in the order of the objects, each followed by a space, so the expected texts
    // end with a space too. The cast is only there to read the list.
    std::string names(const World& world) const {
        std::string all;
        for (const auto& object : const_cast<World&>(world).objects().all())
            all += object->getName() + " ";
        return all;
    }
    PaintedLevel level{40, 40};
};

// Each load changes one or two settings and keeps the others, so the expected names differ only by
// what the new setting adds or removes. "broken" and "elsewhere" are missing every time: one has
// no object file, the other belongs to another level.
TEST_F(Placement, PlacesOnlyThingsForThisKindOfLevel) {
    const std::string file = " Filename=/scene/thing.hs ";
    level.start.id = "here";
    level.put("duck", 5, 5, "Type=Star" + file);
    level.put("moved", 9, 5, "Type=star NewDuckPlacement=true" + file);
    level.put("note", 13, 5, "Type=star StarType=note" + file);
    level.put("easy", 17, 5, "PlatinumType=Normal" + file);
    level.put("hard", 21, 5, "PlatinumType=platinum" + file);
    level.put("lost", 25, 5, "Type=collectible LevelID=here" + file);
    level.put("elsewhere", 29, 5, "Type=collectible LevelID=there" + file);
    level.put("treasure", 33, 5, "Type=collectible" + file);
    level.put("nightly", 37, 5, "Type=collectible PlatinumType=platinum" + file);
    level.put("broken", 33, 9, "Filename=/scene/nothing.hs");
    level.things +=
        "<Challenges><Challenge id='here'/><Challenge id='new'><NewDuckPlacement value='true'/>"
        "</Challenge><Challenge id='song'><FerraChallenge value='true'/></Challenge></Challenges>";

    // Ducks for a new placement or with notes stay out, and so does what is marked as platinum. A
    // collectible without a LevelID belongs to any level.
    EXPECT_EQ(names(*level.load()), "duck easy lost treasure ");
    level.start.isExpert = true;
    // The expert level swaps "easy" for "hard" and also brings the platinum collectible. Things
    // without a PlatinumType are in both.
    EXPECT_EQ(names(*level.load()), "duck hard lost treasure nightly ");
    level.start.isExpert = false;
    level.start.isMystery = true;
    // A mystery level adds the note to the usual duck and doesn't replace it.
    EXPECT_EQ(names(*level.load()), "duck note easy lost treasure ");
    level.start.isMystery = false;
    level.start.hasCollectibles = false;
    EXPECT_EQ(names(*level.load()), "duck easy ");
    level.start.type = kChallengeLevel;
    // The challenge "here" has no settings of its own, so nothing changes.
    EXPECT_EQ(names(*level.load()), "duck easy ");
    level.start.id = "new";
    // This challenge replaces the usual duck by the one for the new placement. The next one
    // replaces it by the note.
    EXPECT_EQ(names(*level.load()), "moved easy ");
    level.start.id = "song";
    EXPECT_EQ(names(*level.load()), "note easy ");
    level.start.isInEditor = true;
    // The editor shows all three ducks and both platinum kinds, whatever the challenge says. The
    // collectibles are still switched off by hasCollectibles.
    EXPECT_EQ(names(*level.load()), "duck moved note easy hard ");
}

// The same drain is loaded twice. Its GoalPreset counts only in the editor; otherwise the
// character comes from the start settings.
TEST_F(Placement, ADrainSetsTheFriendOfANewLevelInTheEditor) {
    level.put("drain", 20, 20, "Type=spout Filename=/scene/thing.hs Goal=1 GoalPreset=Ferra");
    EXPECT_EQ(level.load()->character(), kGubbo);
    level.start.isInEditor = true;
    EXPECT_EQ(level.load()->character(), kFerra);
}

TEST_F(Placement, SetsNamesAnglesAndConnections) {
    // These two objects have no name, so they are called by their index, and "Parent" finds the
    // first one as "0".
    level.things = "<Object><AbsoluteLocation value='4 4'/><Properties><Property name='Angle' value='90'/>"
                   "<Property name='Filename' value='/scene/thing.hs'/></Properties></Object>"
                   "<Object><AbsoluteLocation value='4 8'/><Properties><Property name='Parent' value='0'/>"
                   "<Property name='Filename' value='/scene/thing.hs'/></Properties></Object>";
    level.put("twin", 5, 30, "Type=spout Filename=/scene/thing.hs");
    level.put("twin", 9, 30, "Type=spout Filename=/scene/thing.hs");
    level.put("from", 20, 30,
              "Type=spout Filename=/scene/thing.hs ConnectedSpout0=twin ConnectedSpout1=nobody "
              "ConnectedSpout3=twin");
    const auto world = level.load();
    EXPECT_EQ(names(*world), "0 1 twin twin from ");
    const auto& objects = world->objects().all();
    EXPECT_NEAR(objects[0]->getWorldAngle(), Tessaro::kPi / 2, 1e-5f);
    EXPECT_EQ(objects[1]->getParent(), objects[0].get());
    EXPECT_NEAR(distance(objects[1]->getWorldPosition2D(), {4, 8}), 0, 1e-4f);
    // The child is four units away along y. The parent is turned by 90 degrees, so in its own
    // frame that is along x, and 4 / 0.8 = 5 cells.
    EXPECT_NEAR(objects[1]->getLocalPosition2D().x, 5,
                1e-4f);   // four units to the parent's right, in cells
    // Of two objects with the same name, the later one is connected. The unknown name adds
    // nothing, and ConnectedSpout3 doesn't add the same spout again.
    EXPECT_EQ(dynamic_cast<Spout&>(*objects[4]).getSplitTargets(),
              std::vector<Spout*>{dynamic_cast<Spout*>(objects[3].get())});
}

TEST_F(Placement, ConnectsObjectsWithLongNames) {
    // Sixty letters are more than the usual std::string keeps inside itself, so this name lives on
    // the heap.
    const std::string name(60, 'n');
    level.put(name, 5, 30, "Type=spout Filename=/scene/thing.hs");
    level.put("from", 20, 30, "Type=spout Filename=/scene/thing.hs ConnectedSpout0=" + name);
    const auto world = level.load();
    EXPECT_EQ(dynamic_cast<Spout&>(*world->objects().all()[1]).getSplitTargets().size(), 1u);
}

TEST_F(Placement, ObjectsNeverCarryEachOther) {
    // The parents form a circle: a hangs on c, b on a, and c on b.
    for (const auto& [name, parent] : {std::pair("a", "c"), std::pair("b", "a"), std::pair("c", "b")})
        level.put(name, 20, 20, "Filename=/scene/thing.hs Parent=" + std::string(parent));
    const auto world = level.load();
    const auto& objects = world->objects().all();
    EXPECT_EQ(objects[0]->getParent(), objects[2].get());
    EXPECT_EQ(objects[1]->getParent(), objects[0].get());
    // The first two connections are made. The third would close the circle, so it is dropped and c
    // stays free.
    EXPECT_EQ(objects[2]->getParent(), nullptr);
}

// The board starts eight cells, or 6.4 units, beside a turning wheel. If the wheel swung it
// around, its height would change by far more than 0.1. It may only move along its own path, which
// is level and 5 long.
TEST_F(Placement, CarriedObjectsStayOnTheirOwnPath) {
    level.put("wheel", 20, 20, "Filename=/scene/thing.hs DegreesPerSecond=45 MotorOn=1");
    level.things += "<Object name='board'><GridLocation value='28,20'/><Properties>"
                    "<Property name='Filename' value='/scene/thing.hs'/>"
                    "<Property name='Parent' value='wheel'/><Property name='PathPos0' value='0 0'/>"
                    "<Property name='PathPos1' value='5 0'/></Properties></Object>";
    const auto world = level.load();
    const InteractiveObject& board = *world->objects().find("board");
    const Vector2 start = board.getWorldPosition2D();
    play(*world, 3);
    EXPECT_NEAR(board.getWorldPosition2D().y, start.y, 0.1f);
    EXPECT_NEAR(board.getWorldPosition2D().x, start.x, 5);
}

TEST_F(Placement, FurtherEntriesOfADuckAreItsDestinations) {
    // A duck can be one that travels either through its own TeleportID or through its object file.
    // Both have to give the same result.
    for (const std::string kind :
         {"TeleportID=3 Filename=/scene/thing.hs", "Filename=/Fluvo/Objects/star_travel.hs"}) {
        SCOPED_TRACE(kind);
        level.things.clear();
        for (int column : {5, 15, 25})
            level.put("", column, 20, "Type=star StarType=teleport " + kind);
        const auto world = level.load();
        // Three entries, but one duck: the other two only give places.
        ASSERT_EQ(world->objects().all().size(), 1u);
        StarSeed& duck = *world->objects().ducks().front().get();
        const Vector2 home = duck.getWorldPosition2D();
        // No fluid reaches the duck in this level, so its state is set by hand.
        duck.setState(StarSeed::Collecting);
        play(*world, 3);   // 4.5 seconds of the level
        // The entries are ten columns apart, and 10 * 0.8 = 8 units. So the duck now stands at the
        // place of a neighbouring entry.
        EXPECT_NEAR(distance(duck.getWorldPosition2D(), home), 8, 0.1f);
    }
}

// The level file has a steam duck that ignores water. The challenge asks for another category of
// ducks, and after the swap neither the old fluid nor IgnoreFluid may count any more.
TEST_F(Placement, ASwappedDuckTakesAnotherFluid) {
    level.put("duck", 20, 20, "Type=star IgnoreFluid=water Filename=/Fluvo/Objects/star_steam_ferra.hs");
    level.things +=
        "<Challenges><Challenge id=''><DuckCategory value='gubboducks'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    const auto world = level.load();
    StarSeed& duck = *world->objects().ducks().front().get();
    play(*world, 0.5f);
    // Steam comes first and has to be refused, so the one drop collected at the end is the water.
    for (const FluidType kind : {kSteam, kWater}) {
        const int drop = world->fluid().addParticle(kind, duck.getWorldPosition2D());
        EXPECT_EQ(duck.handleParticle(world->fluid(), drop, 0), kind == kWater);
    }
    EXPECT_EQ(duck.getCollected(), 1);
}

TEST_F(Placement, MakesAHollowForAButtonButNotForABigDuck) {
    level.put("switch", 10, 20, "Type=switch Filename=/Fluvo/Objects/switch.hs");
    level.put("big", 30, 20, "Type=star StarType=mega CutRadius=4 Filename=/scene/thing.hs");
    level.start.hasPresentation = true;
    const auto world = level.load();
    const Grid& grid = world->ground().soil.grid();
    // These cells are three, five and seven rows above the button.
    for (const int row : {17, 15, 13})
        EXPECT_EQ(world->materialAt(grid.getCellCenter({10, row})), kEmpty) << row;
    // Only two rows above the duck and thus well within its CutRadius of 4, yet the soil is still
    // there.
    EXPECT_EQ(world->materialAt(grid.getCellCenter({30, 18})), kDirt) << "a big duck breaks out of it";
}

// A half turn of the 40 x 40 cells takes column c and row r to 39 - c and 39 - r. The level is
// loaded upright and turned, and each pair of cells below is the same place in both. For example,
// {2, 22} becomes {37, 17} and {5, 5} becomes {34, 34}.
TEST_F(Placement, AnUpsideDownChallengeTurnsEverything) {
    level.paint(0, 0, 10, 10, 'r');
    level.paint(0, 20, 10, 10, '.');
    level.put("thing", 5, 5, "Filename=/scene/thing.hs");
    level.paint(7, 24, 3, 3, 'w');
    level.put("closed in", 7, 22, "Filename=/scene/thing.hs");
    level.put("duck", 8, 22, "Type=star Filename=/scene/thing.hs NewDuckPlacement=true CutRadius=0");
    // The closed area covers columns 6 to 9 and rows 20 to 29. Its air becomes soil, and its water
    // and the object "closed in" go away. The duck in it stays, because it belongs to the new
    // placement.
    level.things += "<Challenges><Challenge id='x'><UpsideDown value='true'/><NewDuckPlacement value='true'/>"
                    "<Closed tlCell='6,20' brCell='9,29'/></Challenge></Challenges>";
    level.start.type = kChallengeLevel;
    level.start.id = "x";
    for (const bool staysUpright : {true, false}) {
        level.start.staysUpright = staysUpright;
        const auto world = level.load();
        const Grid& grid = world->ground().soil.grid();
        const GridCell corner = staysUpright ? GridCell{0, 0} : GridCell{39, 39};
        EXPECT_EQ(world->ground().soil.at(corner), kRock);
        EXPECT_EQ(world->ground().soil.at(staysUpright ? GridCell{2, 22} : GridCell{37, 17}), kEmpty);
        EXPECT_EQ(world->ground().soil.at(staysUpright ? GridCell{7, 22} : GridCell{32, 17}), kDirt);
        EXPECT_EQ(names(*world), "thing duck ") << "only ducks of the challenge stay";
        EXPECT_EQ(world->fluid().count(kWater), 0);
        const Vector2 place = world->objects().all().front()->getWorldPosition2D();
        EXPECT_EQ(world->materialAt(place), kRock);
        EXPECT_EQ(grid.getCellAtPosition(place), staysUpright ? (GridCell{5, 5}) : (GridCell{34, 34}));
    }

    // The loop ended with staysUpright off, so this load is turned too.
    level.paint(10, 10, 12, 12, 'w');
    level.things += "<Region tlCell='10,10' brCell='15,21'><Properties><Property name='InitialVelocity' "
                    "value='3 0'/></Properties></Region><Room><GridLocation value='30,30'/></Room>";
    const auto world = level.load();
    const Grid& grid = world->ground().soil.grid();
    // The room at {30, 30} turns to 39 - 30 = 9.
    EXPECT_EQ(grid.getCellAtPosition(world->getFocus()), (GridCell{9, 9}));
    FluidSimulation& fluid = world->fluid();
    ASSERT_GT(fluid.count(kWater), 0);
    fluid.forEach([&](int drop) {
        // The region's columns 10 to 15 become 24 to 29. The rest of the water ends up in columns
        // 18 to 23 and has to be at rest.
        const bool flows = grid.getCellAtPosition(fluid.position(drop)).column >= 24;
        // A velocity of 3 is 3 / 60 = 0.05 per step. It is negative because the direction turns
        // with the level.
        EXPECT_NEAR(fluid.position(drop).x - fluid.previous(drop).x, flows ? -0.05f : 0, 1e-5f);
    });
}

TEST_F(Placement, FluidInRegionsMovesAndFriendsHaveARoom) {
    level.paint(10, 10, 12, 12, 'w');
    level.things =
        "<Region tlCell='10,10' brCell='15,21'><Properties><Property name='InitialVelocity' value='3 0'/>"
        "</Properties></Region><Room><GridLocation value='030.5,30'/><AbsoluteLocation value='1 1'/></Room>";
    const auto world = level.load();
    const Grid& grid = world->ground().soil.grid();
    // "030.5" counts as column 30: the zero in front and the fraction don't matter. The
    // GridLocation also wins over the AbsoluteLocation beside it.
    EXPECT_EQ(world->getFocus(), grid.getCellCenter({30, 30}));
    ASSERT_TRUE(world->getFriend());
    FluidSimulation& fluid = world->fluid();
    fluid.forEach([&](int drop) {
        // The same region as in the turned level, here at its own columns and with a positive
        // velocity.
        const bool flows = grid.getCellAtPosition(fluid.position(drop)).column <= 15;
        EXPECT_NEAR(fluid.position(drop).x - fluid.previous(drop).x, flows ? 0.05f : 0, 1e-5f);
    });
    level.paint(4, 30, 1, 1, 'x');
    EXPECT_EQ(level.load()->getFocus(), grid.getCellCenter({4, 30})) << "the soil's own place comes first";
}

}
}
