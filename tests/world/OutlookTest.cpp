// Tests whether a level can still be won. Each case is a small level of rectangles; no finger digs.

#include "game/world/winning/Outlook.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// Builds each case from painted rectangles and a few objects, plays it for some seconds and
// compares the outlook's answer with the expected one. The level has to count as failed exactly
// when the answer is Lost; CanBeWon and Unknown both let it go on. Since nobody digs, soil between
// a fluid and the goal stands for a way that a finger could still open, while rock stands for
// none. Many cases come in pairs that differ in one detail, which alone has to change the answer.
struct Block {
    int column, row, width, height;
    char letter;   // see SoilLetters.h
};

struct Thing {
    const char* name;
    int column, row;
    std::string properties;
};

struct Case {
    const char* what;
    Character who;
    std::vector<Block> ground;   // in a level of 60 x 60 cells of soil
    std::vector<Thing> things;
    float seconds;
    Outlook::Answer answer;
    // This is checked in every case, so cases that aren't lost expect the default here.
    FluidFate::Kind reason = FluidFate::RanOut;
};

// This text and the next end with a space, so more properties can follow directly. kSwitch
// doesn't, so additions to it start with one. It also turns on whatever is named "thing", so the
// lifts that need a button have that name.
const std::string kTap = "Type=spout SpoutType=openspout Filename=/Fluvo/Objects/tap.hs ";
const std::string kLift = "Type=plain Filename=/scene/lift.hs ";
const std::string kSwitch = "Type=switch Filename=/Fluvo/Objects/switch.hs ConnectedObject0=thing";

// The object files written here are used as /scene/box.hs, /scene/lift.hs and /scene/pipe.hs. The
// lift has a path and a speed but no motor that runs, so a case adds MotorOn=1 or a button.
struct CanItBeWon : testing::Test {
    CanItBeWon() {
        Tessaro::gameFile("box.hs",
                          "<InteractiveObject><Shapes><Shape><Point pos='-2 -2'/><Point pos='-2 2'/>"
                          "<Point pos='2 2'/><Point pos='2 -2'/></Shape></Shapes></InteractiveObject>");
        Tessaro::gameFile("lift.hs",
                          "<InteractiveObject><Shapes><Shape><Point pos='-12 -2'/><Point pos='-12 2'/>"
                          "<Point pos='12 2'/><Point pos='12 -2'/></Shape></Shapes><DefaultProperties>"
                          "<Property name='PathPos0' value='0 0'/><Property name='PathPos1' value='0 34'/>"
                          "<Property name='MotorMoveSpeed' value='4'/></DefaultProperties>"
                          "</InteractiveObject>");
        Tessaro::gameFile(
            "pipe.hs", "<InteractiveObject><DefaultProperties><Property name='PathPoints' value='0 0,30 0'/>"
                       "<Property name='PipeWidth' value='3.56'/></DefaultProperties></InteractiveObject>");
    }

    void check(const Case& c, GridCell goal) {
        SCOPED_TRACE(c.what);
        PaintedLevel level(60, 60);
        // Later blocks paint over earlier ones, so the order matters: rock first, then the air in
        // it, then the fluid.
        for (const Block& block : c.ground)
            level.paint(block.column, block.row, block.width, block.height, block.letter);
        level.put("drain", goal.column, goal.row,
                  "Type=spout Filename=/scene/box.hs Goal=1 ConnectedSpout0=shower");
        // The drain is connected to this spout, which has no drops of its own and so adds no fluid
        // to a case.
        level.put("shower", 1, 1, "Type=spout Filename=/scene/box.hs NumberParticles=0");
        for (const Thing& thing : c.things)
            level.put(thing.name, thing.column, thing.row, thing.properties);
        level.start.character = c.who;
        const auto world = level.load();
        play(*world, c.seconds);
        EXPECT_EQ(world->outlook().findAnswer(), c.answer);
        // Unknown must not end the level: only a sure loss does.
        EXPECT_EQ(world->challenges().hasFailed(), c.answer == Outlook::Lost);
        EXPECT_EQ(world->challenges().getFate(), c.reason);
    }
};

TEST_F(CanItBeWon, WithObjectsThatMoveFluid) {
    // A shaft of rock with water in it, and the goal beside its upper end.
    const std::vector<Block> shaft = {{2, 2, 50, 56, 'r'}, {10, 6, 22, 50, '.'}, {32, 10, 10, 8, '.'}};
    const auto with = [&](std::vector<Block> more) {
        // The shaft goes in front, or its rock would cover the blocks of the case.
        more.insert(more.begin(), shaft.begin(), shaft.end());
        return more;
    };
    // The pool lies in the shaft at rows 40 to 47, far below the goal at row 16. The well and the
    // hollow called wet are in the rock beside the shaft and not connected to it.
    const Block pool = {10, 40, 22, 8, 'w'}, well = {36, 30, 10, 8, 'w'}, wet = {36, 42, 10, 10, '.'};
    // Joins the well, which ends at row 37, to the hollow, which starts at row 42. Digging through
    // it lets water fall onto the button at row 50. Without the well and this soil, the button is
    // out of reach.
    const Block soil = {38, 38, 4, 4, 'd'};
    const Case cases[] = {
        {"water below the goal", kGubbo, with({pool}), {}, 5, Outlook::Lost, FluidFate::Missed},
        {"water below the goal, and steam elsewhere",
         kGubbo,
         with({pool, wet}),
         {{"vent", 40, 48, kTap + "FluidType=steam"}},
         5,
         Outlook::Lost,
         FluidFate::Missed},
        {"water on a lift",
         kGubbo,
         with({pool}),
         {{"thing", 20, 50, kLift + "MotorOn=1"}},
         3,
         Outlook::CanBeWon},
        {"water on a lift that needs a button",
         kGubbo,
         with({pool, well, wet, soil}),
         {{"thing", 20, 50, kLift}, {"button", 40, 50, kSwitch}},
         5,
         Outlook::CanBeWon},
        {"the button can't be reached",
         kGubbo,
         with({pool, wet}),
         {{"thing", 20, 50, kLift}, {"button", 40, 50, kSwitch}},
         5,
         Outlook::Lost,
         FluidFate::Missed},
        {"a tap that points upwards",
         kGubbo,
         shaft,
         {{"thing", 20, 50, kTap + "Angle=180 ParticlesPerSecond=4 NumberParticles=60"}},
         3,
         Outlook::CanBeWon},
        {"a tap that fills the shaft", kGubbo, shaft, {{"thing", 20, 50, kTap}}, 3, Outlook::CanBeWon},
        {"ice that rises to the steam",
         kGubbo,
         with({{10, 6, 22, 8, 's'}}),
         {{"thing", 20, 50, "Type=icyhot FluidType=water Filename=/scene/lift.hs MotorOn=1"}},
         3,
         Outlook::Unknown},
    };
    for (const Case& c : cases)
        check(c, {37, 16});
}

// Resting fluid is a little higher than the rock that holds it, but doesn't run over it.
TEST_F(CanItBeWon, NotSurelyWithWhatIsLeftInAPit) {
    // The water starts at row 20, and the rock between pit and shaft at row 26. What lies above
    // that edge runs off into the shaft within the 12 seconds, and the rest stays in the pit. Its
    // surface is so close to the edge that the answer has to be Unknown, not CanBeWon.
    const Case pit = {"water in a pit, beside an open shaft",
                      kGubbo,
                      {{0, 2, 60, 58, 'r'},
                       {4, 6, 48, 20, '.'},
                       {4, 20, 38, 12, 'w'},
                       {46, 6, 6, 54, '.'},
                       {52, 30, 6, 20, 'd'}},
                      {},
                      12,
                      Outlook::Unknown};
    check(pit, {55, 45});
    // The top row of the water is 37 and the centre of the goal is at row 34, so a small error in
    // the height of the surface would decide the case.
    const Case pool = {"water just below the goal",
                       kGubbo,
                       {{0, 2, 60, 58, 'r'}, {4, 20, 52, 20, '.'}, {4, 37, 52, 3, 'w'}},
                       {},
                       12,
                       Outlook::Unknown};
    check(pool, {30, 34});
    // A finger can dig to the side of the goal.
    const Case beside = {"water that only gets to the goal's lower half",
                         kGubbo,
                         {{0, 2, 60, 58, 'r'},
                          {26, 26, 10, 12, 'd'},
                          {28, 26, 5, 6, '.'},
                          {36, 24, 20, 18, '.'},
                          {36, 30, 20, 12, 'w'}},
                         {},
                         12,
                         Outlook::CanBeWon};
    check(beside, {30, 34});
}

TEST_F(CanItBeWon, WhenFluidsMix) {
    const std::string ice = "Type=icyhot FluidType=water Filename=/scene/box.hs";
    const std::string magnet = "Type=fan Filename=/Fluvo/Objects/vacuum_drain_invisible.hs FanType=vacuum"
                               " IsPowerup=1 VacuumOn=1 VacuumForce=1 VacuumMaxD=8";
    // Water lies above rock with a hollow in it. One strip of soil leads from the water down into the hollow,
    // and another from the hollow's upper left corner down through the rock.
    const auto bowlWith = [](Block ooze) {
        // The ooze comes last, so it replaces air of the hollow, which has rows 26 to 33. Six rows
        // of ooze from row 28 on leave just the two rows free at which the way out begins, so
        // water has to cross the ooze to get there. Two rows at the bottom leave most of the
        // hollow open.
        return std::vector<Block>{{12, 8, 20, 8, 'w'},
                                  {0, 20, 60, 18, 'r'},
                                  {12, 26, 6, 12, 'd'},
                                  {18, 26, 2, 2, 'd'},
                                  {26, 20, 8, 6, 'd'},
                                  {20, 26, 22, 8, '.'},
                                  ooze};
    };
    // The lake and the purple one have the same size and place and lie in plain soil, so a finger
    // could lead them down to the goal. The pinch is only four cells, against 240 in the lake.
    const Block lake = {5, 10, 30, 8, 'w'}, pinch = {45, 5, 4, 1, 'p'}, purple = {5, 10, 30, 8, 'p'};
    const Block coal = {5, 25, 30, 4, 'c'}, steam = {10, 30, 20, 8, 's'};
    // Grumbo's cases need poisoned water, so a clean lake alone is lost for him, as poisoned water
    // alone is for Gubbo. The moss cases differ in amount: 40 cells of moss against 240 of pink
    // water can be won, but 480 cells leave it open. Steam rises, so it can reach the goal from
    // below, but it is lost once it is in the shaft that is open up to row 0.
    const Case cases[] = {
        {"ooze lies in the only way",
         kGubbo,
         bowlWith({20, 28, 22, 6, 'o'}),
         {},
         5,
         Outlook::Lost,
         FluidFate::Stuck},
        {"a little ooze is in the way", kGubbo, bowlWith({20, 32, 10, 2, 'o'}), {}, 5, Outlook::CanBeWon},
        {"poisoned water is in the way, but could be led away",
         kGubbo,
         bowlWith({20, 28, 22, 6, 'p'}),
         {},
         5,
         Outlook::Unknown},
        {"poisoned water lies below the goal, which catches all that falls",
         kGubbo,
         {lake, {36, 24, 18, 32, '.'}, {36, 54, 18, 2, 'p'}},
         {},
         5,
         Outlook::CanBeWon},
        {"a magnet doesn't pull water past it",
         kGubbo,
         bowlWith({20, 28, 22, 6, 'p'}),
         {{"magnet", 22, 28, magnet}},
         5,
         Outlook::Unknown},
        {"ooze and poisoned water blast rock away",
         kGrumbo,
         {purple, {0, 30, 60, 6, 'r'}, {40, 10, 10, 8, 'o'}},
         {},
         5,
         Outlook::CanBeWon},
        {"a few drops can dye a lake", kGrumbo, {lake, pinch}, {}, 5, Outlook::CanBeWon},
        {"there is no poison", kGrumbo, {lake}, {}, 2, Outlook::Lost},
        {"coal and ice clean poisoned water",
         kGubbo,
         {purple, coal},
         {{"ice", 50, 5, ice}},
         5,
         Outlook::CanBeWon},
        {"coal alone doesn't", kGubbo, {purple, coal}, {}, 2, Outlook::Lost},
        {"moss fills the only way",
         kGubbo,
         {lake, {0, 25, 60, 4, 'r'}, {20, 25, 10, 4, 'a'}},
         {},
         5,
         Outlook::Lost,
         FluidFate::Stuck},
        {"steam could have made ooze, which turns moss to stone",
         kGubbo,
         {lake, {0, 25, 60, 4, 'r'}, {20, 25, 10, 4, 'a'}, {40, 0, 12, 8, 's'}},
         {{"stone", 10, 45, "Type=icyhot FluidType=ooze Filename=/scene/box.hs"}},
         8,
         Outlook::Lost,
         FluidFate::Stuck},
        {"pink water eats the moss",
         kGrumbo,
         {purple, {0, 25, 60, 4, 'r'}, {20, 25, 10, 4, 'a'}},
         {},
         5,
         Outlook::CanBeWon},
        {"the moss takes too much pink water",
         kGrumbo,
         {purple, {0, 25, 60, 12, 'r'}, {10, 25, 40, 12, 'a'}},
         {},
         5,
         Outlook::Unknown},
        {"steam below the goal", kFerra, {{10, 55, 20, 4, 's'}}, {}, 5, Outlook::CanBeWon},
        {"steam is leaving the level",
         kFerra,
         {{10, 0, 12, 38, '.'}, steam},
         {},
         5,
         Outlook::Lost,
         FluidFate::Missed},
    };
    for (const Case& c : cases)
        check(c, {45, 50});
}

TEST_F(CanItBeWon, WhenFluidTurnsThingsOn) {
    // A lake lies above rock. Beside it is a button or a bomb, in some cases inside a box of rock.
    const Block lake = {10, 6, 22, 8, 'w'}, rock = {0, 24, 60, 8, 'r'}, shaft = {10, 24, 22, 8, '.'};
    // The hollow is painted after the box and leaves four cells of rock on each side. The button
    // at {48, 17} lies in it whenever a case has the box, and in plain soil otherwise.
    const Block box = {40, 8, 16, 16, 'r'}, inside = {44, 12, 8, 8, '.'};
    const std::string bomb = "Type=bomb Filename=/scene/box.hs BlastRadius=12";
    const std::vector<Thing> gate = {{"thing", 21, 28, kLift}, {"button", 48, 17, kSwitch}};
    // The same gate and the same place for the button, but a finger can drag it out of the box.
    const std::vector<Thing> looseButton = {gate[0], {"button", 48, 17, kSwitch + " Draggable=1"}};
    // In the case with the cup, the water starts at row 7 and the brim is at row 6. One row is too
    // little to rule out that some water splashes over, so the answer is Unknown and not Lost.
    const Case cases[] = {
        {"a gate with a button", kGubbo, {lake, rock, shaft}, gate, 5, Outlook::CanBeWon},
        {"the button lies in rock",
         kGubbo,
         {lake, rock, shaft, box, inside},
         gate,
         5,
         Outlook::Lost,
         FluidFate::Stuck},
        {"a finger can drag the button to the lake",
         kGubbo,
         {lake, rock, shaft, box, inside},
         looseButton,
         5,
         Outlook::CanBeWon},
        {"a bomb on the rock", kGubbo, {lake, rock}, {{"bomb", 48, 20, bomb}}, 5, Outlook::CanBeWon},
        {"the bomb lies in rock",
         kGubbo,
         {lake, rock, box, inside},
         {{"bomb", 48, 16, bomb}},
         5,
         Outlook::Lost,
         FluidFate::Stuck},
        {"the lake stands just below the brim of a cup of rock, and would have to splash onto the bomb",
         kGubbo,
         {{6, 6, 30, 18, 'r'}, {10, 2, 22, 14, '.'}, {10, 7, 22, 9, 'w'}, rock},
         {{"bomb", 48, 20, bomb}},
         5,
         Outlook::Unknown},
        {"a finger can drag the bomb to the lake",
         kGubbo,
         {lake, rock, box, inside},
         {{"bomb", 48, 16, bomb + " Draggable=1"}},
         5,
         Outlook::CanBeWon},
    };
    for (const Case& c : cases)
        check(c, {45, 50});
}

TEST_F(CanItBeWon, WithPipesInTheWay) {
    // A pipe covers the only hole in the rock below a lake.
    const std::vector<Block> ground = {{10, 6, 22, 8, 'w'}, {0, 24, 60, 8, 'r'}, {20, 24, 8, 8, 'd'}};
    const std::string pipe = "Type=pipe Filename=/scene/pipe.hs ", aside = "PathPos0=0 PathPos1=20 ";
    const std::string slowly = aside + "MotorOn=1 MotorMoveSpeed=1";
    // The plank is in all of these levels, also in the one that is lost, so it matters only when
    // the pipe hangs on it.
    const Thing plank = {"plank", 40, 16, "Type=plain Filename=/scene/box.hs " + slowly};
    check(
        {"a solid pipe", kGubbo, ground, {plank, {"pipe", 9, 28, pipe}}, 5, Outlook::Lost, FluidFate::Stuck},
        {45, 50});
    // It is behind the water, or a finger, a motor or the plank can move it aside.
    for (const std::string& more :
         {std::string("FluidsCollide=0"), aside + "Draggable=1", slowly, std::string("Parent=plank")})
        check({more.c_str(), kGubbo, ground, {plank, {"pipe", 9, 28, pipe + more}}, 5, Outlook::CanBeWon},
              {45, 50});
    // At four drops per second, 60 drops take 15 seconds, so the tap isn't empty yet when the
    // outlook is asked.
    const std::string slowTap = kTap + "NumberParticles=60 ParticlesPerSecond=4";
    check({"a tap whose mouth is inside a pipe",
           kGubbo,
           {{10, 6, 30, 16, '.'}},
           {{"tap", 25, 12, slowTap}, {"pipe", 9, 17, pipe}},
           5,
           Outlook::CanBeWon},
          {45, 50});
}

// There is too little water to win. The level is lost, unless fingers can pour more (tool 2).
TEST_F(CanItBeWon, AsLongAsAFingerPours) {
    // This builds its own level and doesn't use check(), because the tool comes from a challenge.
    for (const int tool : {0, 2}) {
        PaintedLevel level(60, 60);
        // Only 36 cells of water, with nothing but soil between them and the goal. So the amount
        // decides and not the way.
        level.paint(20, 10, 6, 6, 'w');
        level.put("drain", 30, 50, "Type=spout Filename=/scene/box.hs Goal=1 ConnectedSpout0=shower");
        level.put("shower", 1, 1, "Type=spout Filename=/scene/box.hs NumberParticles=0");
        level.things += "<Challenges><Challenge id=''><Tool value='" + std::to_string(tool) +
                        "'/></Challenge></Challenges>";
        level.start.type = kChallengeLevel;
        const auto world = level.load();
        play(*world, 3);
        // With tool 2 more water can still come, so the level must go on.
        EXPECT_EQ(world->challenges().hasFailed(), tool != 2);
    }
}

}
}
