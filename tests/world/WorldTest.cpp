/*
 * Plays levels made with PaintedLevel and checks what becomes of fluids, things and friends, from
 * a won level to broken files. A test describes its level, load() makes a World of it, play() and
 * stroke() move it on, and the results are read from the World's fluid, objects, challenges or
 * friend. WaterLevel holds a level shared by the first tests, which may add to it before they load
 * it; the others describe their own. Where a result could come about by chance or because nothing
 * was loaded, a second check or a counterexample rules that out.
 */
#include "engine/files/FileManager.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/Sprite.h"
#include "game/objects/Bomb.h"
#include "game/objects/Switch.h"
#include "game/world/WorldListener.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/fingers/SoilCutter.h"
#include "tests/world/PaintedLevel.h"

#include <cmath>
#include <optional>

using namespace Fluvo;

namespace {

// Water in a hollow, three ducks below it, and below them a drain that leads to the friend.
class WaterLevel : public testing::Test {
protected:
    WaterLevel() {
        const std::string square =
            "<Shape><Point pos='-2 -2'/><Point pos='-2 2'/><Point pos='2 2'/><Point pos='2 "
            "-2'/></Shape>";
        Tessaro::gameFile("thing.hs",
                          "<InteractiveObject><Shapes>" + square + "</Shapes></InteractiveObject>");
        level.paint(15, 3, 30, 14, 'w');
        // The ducks are in column 30, in rows 30, 42 and 54, and the drain follows in row 68, so a
        // single straight stroke can reach them all.
        for (int i = 0; i < 3; ++i)
            level.put("duck" + std::to_string(i), 30, 30 + 12 * i, "Type=star Filename=/scene/thing.hs");
        level.put("drain", 30, 68,
                  "Type=spout Filename=/scene/thing.hs SpoutType=splitter Goal=1 ConnectedSpout0=shower");
        level.put("shower", 30, 90,
                  "Type=spout Filename=/scene/thing.hs SpoutType=openspout NumberParticles=0");
        level.paint(20, 84, 20, 12, '.');
        // Rock on both sides of the way keeps the water together.
        level.paint(20, 20, 6, 52, 'r');
        // Together with the wall on the left, this leaves a shaft of soil in columns 26 to 34. The
        // rock below closes it in rows 72 to 75, just under the drain, so water that gets past the
        // drain collects there.
        level.paint(35, 20, 6, 52, 'r');
        level.paint(20, 72, 21, 4, 'r');
    }

    PaintedLevel level{60, 100};
};

TEST_F(WaterLevel, NothingHappensByItself) {
    const auto world = level.load();
    const int drops = world->fluid().count(kWater);
    // Shows that there is enough water for the rest to mean something; a level that loaded without
    // any would keep its count too.
    ASSERT_GT(drops, 100);
    play(*world, 20);
    EXPECT_EQ(world->fluid().count(kWater), drops);
    EXPECT_EQ(world->challenges().countCollectedDucks(), 0);
    EXPECT_FALSE(world->challenges().isWon());
    EXPECT_FALSE(world->challenges().hasFailed());
}

TEST_F(WaterLevel, OneStrokeFillsTheDucksAndWins) {
    level.paint(1, 60, 16, 16, 'x');
    level.put("bomb", 50, 80, "Type=bomb Filename=/Fluvo/Objects/bomb.hs");
    const auto world = level.load();
    const Grid& grid = world->ground().soil.grid();
    // Starts in the water, which fills rows 3 to 16, passes the three ducks and ends two rows
    // below the drain's centre. The 30 seconds that follow give the water time to run down.
    stroke(*world, grid.getCellCenter({30, 15}), grid.getCellCenter({30, 70}), 1);
    play(*world, 30);
    EXPECT_EQ(world->challenges().countCollectedDucks(), 3);
    EXPECT_TRUE(world->challenges().isWon());
    EXPECT_FALSE(world->challenges().hasFailed());

    // After the win, explosions no longer frighten the friend.
    const auto& friendly = *world->getFriend();
    // Puts the friend into the "Win" group first. If the explosion still frightened it, another
    // animation would have replaced this one by the time of the check.
    world->getFriend()->play("Win");
    // The cast to a reference throws if the thing isn't a Bomb, so a wrong type ends the test
    // here.
    dynamic_cast<Bomb&>(*world->objects().find("bomb")).explode(true);
    play(*world, 0.1f);
    EXPECT_TRUE(friendly.getActor()->isCurrentAnimationInGroup("Win"));
}

// The same touches lead to exactly the same level, even if the effects use other random numbers.
TEST_F(WaterLevel, GivesTheSameResultTwice) {
    // Returns x and y of each drop after a short game. The number seeds Chance::show() alone,
    // while load() seeds Chance::level() with the same value each time, so the two runs differ
    // just in their effects.
    const auto playOnce = [&](int sparkles) {
        Tessaro::Chance::show().seed(std::uint64_t(sparkles));
        const auto world = level.load();
        const Grid& grid = world->ground().soil.grid();
        stroke(*world, grid.getCellCenter({30, 15}), grid.getCellCenter({30, 50}), 0.5f);
        play(*world, 3);
        std::vector<float> places;
        world->fluid().forEach([&](int drop) {
            places.push_back(world->fluid().position(drop).x);
            places.push_back(world->fluid().position(drop).y);
        });
        return places;
    };
    const std::vector<float> places = playOnce(1);
    EXPECT_GT(places.size(), 100u);
    // Compares the floats exactly, along with the number and order of the drops. A tolerance would
    // hide small deviations that grow in a longer game.
    EXPECT_EQ(places, playOnce(2));
}

// Objects forget other objects that are removed, in any order.
TEST(World, ObjectsCanBeRemovedWhileOthersPointToThem) {
    const char* const kNames[] = {"button", "door", "fan", "lever", "tap", "balloon", "drain", "shower"};
    // Each thing gets its turn to be removed first, in a fresh World. The links run from the
    // button to door and fan, from the fan to the lever, from the balloon to the tap and from the
    // drain to the shower, so sometimes the pointing side goes first and sometimes the other.
    for (const char* first : kNames) {
        PaintedLevel level(80, 60);
        level.paint(10, 10, 60, 40, '.');
        level.put("button", 20, 40,
                  "Type=switch Filename=/Fluvo/Objects/switch.hs ConnectedObject0=door "
                  "ConnectedObject1=fan");
        level.put("door", 50, 30, "Filename=/Fluvo/Objects/gate.hs");
        level.put("fan", 40, 20, "Type=fan Filename=/Fluvo/Objects/fan.hs ConnectedSpout=lever");
        level.put("lever", 30, 20, "Type=spout Filename=/Fluvo/Objects/gate.hs VacuumMaxD=10");
        level.put("tap", 15, 14,
                  "Type=spout Filename=/Fluvo/Objects/tap.hs SpoutType=openspout "
                  "FluidType=water ParticlesPerSecond=20");
        level.put("balloon", 17, 24,
                  "Type=waterballoon Filename=/Fluvo/Objects/balloon.hs "
                  "ConnectedSpout=tap");
        level.put("drain", 60, 44,
                  "Type=spout Filename=/Fluvo/Objects/basic_drain.hs SpoutType=splitter "
                  "ConnectedSpout0=shower");
        level.put("shower", 60, 20, "Type=spout Filename=/Fluvo/Objects/sprinkler.hs");
        const auto world = level.load();
        LevelObjects& objects = world->objects();
        // Switches the button over, as long as it exists, which makes it reach for the things
        // connected to it. Then a few frames let the remaining things use their own links.
        const auto turn = [&] {
            if (auto* button = dynamic_cast<Switch*>(objects.find("button")))
                button->setOn(!button->isSwitchedOn());
            play(*world, 0.2f);
        };
        // The loop below skips names it can't find, so a thing that failed to load would go
        // unnoticed without this.
        ASSERT_EQ(objects.all().size(), std::size(kNames));
        turn();
        // The chosen name comes first and the full list follows. It is then in there twice, but
        // find() returns null the second time: "fan" gives fan, button, door, lever and so on.
        std::vector<std::string> order = {first};
        order.insert(order.end(), std::begin(kNames), std::end(kNames));
        for (const std::string& name : order)
            if (InteractiveObject* next = objects.find(name)) {
                // `next` mustn't be used after this line.
                objects.remove(*next);
                turn();
            }
        EXPECT_TRUE(objects.all().empty());
    }
}

// Sometimes, only the button's corners touch the balloon, and none of the balloon's corners touch the button.
TEST(World, ABalloonHoldsAButtonDown) {
    PaintedLevel level(60, 60);
    // A shaft that ends at row 52, where the button is. The balloon starts 14 rows higher and
    // drops onto it during the first 3 seconds.
    level.paint(23, 3, 15, 50, '.');
    level.put("balloon", 30, 38, "Type=waterballoon Filename=/Fluvo/Objects/balloon.hs");
    level.put("button", 30, 52, "Type=switch Filename=/Fluvo/Objects/button.hs");
    const auto world = level.load();
    const auto& button = dynamic_cast<const Switch&>(*world->objects().find("button"));
    play(*world, 3);
    // Looks every tenth of a second for 3 seconds, because a button that flickers could happen to
    // be down at a single check.
    for (int i = 0; i < 30; ++i) {
        play(*world, 0.1f);
        ASSERT_TRUE(button.isSwitchedOn()) << "after " << i << " tenths of a second";
    }
}

TEST(World, TheBladesOfAFanTurnEvenly) {
    PaintedLevel level(40, 40);
    level.put("fan", 20, 20, "Type=fan Filename=/Fluvo/Objects/fan.hs");
    const auto world = level.load();
    const auto angle = [&] {
        // Sprite 1 in the background layer is the one that turns.
        const ObjectSprites& sprites = world->objects().find("fan")->sprites();
        return sprites.get(ObjectSprites::Background, 1)->getLocalAngle();
    };
    // Gives the fan time to reach its full speed before its steps are measured.
    play(*world, 3);
    for (int step = 0; step < 40; ++step) {
        const float before = angle();
        play(*world, 1 / 60.0f);
        // The three blades look alike after a third of a turn.
        const float turned = std::remainder(angle() - before, 120 * Tessaro::kDegree);
        // The remainder lies between -60 and 60 degrees, so a jump in the angle does no harm: a
        // difference of 110.4 becomes -9.6. That step at 60 frames a second is 576 degrees, or 1.6
        // turns, per second.
        EXPECT_NEAR(turned, -9.6f * Tessaro::kDegree, 0.1f * Tessaro::kDegree) << step;
    }
}

TEST(World, ThingsKeepFluidsFromReacting) {
    Tessaro::gameFile("thin_pipe.hs",
                      "<InteractiveObject><DefaultProperties><Property name='PathPoints' value='0 -9,0 9'/>"
                      "</DefaultProperties></InteractiveObject>");
    Tessaro::gameFile("thin_board.hs",
                      "<InteractiveObject><Shapes><Shape><Point pos='-0.9 -9'/><Point pos='-0.9 9'/>"
                      "<Point pos='0.9 9'/><Point pos='0.9 -9'/></Shape></Shapes></InteractiveObject>");
    // The word is used for the type and for the file name, so the same drops meet a thing made
    // from a path and one made from a shape.
    for (const std::string type : {"pipe", "board"}) {
        PaintedLevel level(60, 60);
        level.paint(5, 5, 50, 50, '.');
        level.put("thing", 30, 30, "Type=" + type + " Filename=/scene/thin_" + type + ".hs");
        const auto world = level.load();
        FluidSimulation& fluid = world->fluid();
        InteractiveObject& thing = *world->objects().find("thing");
        // A copy, so the drops keep to this place when the thing is moved away later.
        const Vector2 middle = thing.getWorldPosition2D();
        // Replaces all fluid by the given drops, placed relative to the middle, and returns how
        // many are poison after a single step. With one step, the drops have no time to flow
        // around the thing.
        const auto countPoison = [&](const std::vector<std::pair<FluidType, Vector2>>& drops) {
            fluid.forEach([&](int drop) { fluid.removeParticle(drop); });
            for (const auto& [kind, place] : drops)
                fluid.addParticle(kind, middle + place);
            world->update(World::kStep);
            return fluid.count(kPoison);
        };
        // Water on the left and poison on the right: 1 means that the thing kept them apart, 2
        // that the water was poisoned.
        const auto countPoisoned = [&] { return countPoison({{kWater, {-1, 0}}, {kPoison, {1, 0}}}); };
        // Two drops explode, the third one is behind the thing.
        const auto countSpared = [&] {
            // Poison and ooze on the left use each other up, so what is counted is the poison on
            // the right: 1 if the thing shielded it, 0 if the explosion reached it.
            return countPoison({{kPoison, {-0.85f, 0.5f}}, {kOoze, {-0.85f, -0.5f}}, {kPoison, {0.85f, 0}}});
        };
        EXPECT_EQ(countPoisoned(), 1) << type;
        EXPECT_EQ(countSpared(), 1) << type;
        // The counterexample: with the thing 12 units away, the same drops do react. This proves
        // that they were close enough before and that it was the thing that held them back.
        thing.setLocalPosition(middle + Vector2(12, 0));
        world->update(World::kStep);   // its shape follows
        EXPECT_EQ(countPoisoned(), 2) << type;
        EXPECT_EQ(countSpared(), 0) << type;
    }
}

TEST(World, ASpongeFloatsAlsoWhenEverythingIsUpsideDown) {
    PaintedLevel level(40, 40);
    level.paint(10, 5, 20, 30, '.');
    // Water fills the lower half of a hollow that reaches from row 5 to row 34. Upside down, it
    // gathers in the upper half instead, and its surface is at row 20 again, which is y = 0.
    level.paint(10, 20, 20, 15, 'w');
    level.put("sponge", 20, 15, "Type=floater Filename=/Fluvo/Objects/sponge.hs");
    level.things += "<Challenges><Challenge id='x'><UpsideDown value='true'/></Challenge></Challenges>";
    level.start.id = "x";
    for (const LevelType type : {kNormalLevel, kChallengeLevel}) {
        level.start.type = type;
        const auto world = level.load();
        play(*world, 4);
        const float sponge = world->objects().find("sponge")->getWorldPosition2D().y;
        // Floor and roof of the hollow are about 12 units from the middle, so a tolerance of 4
        // tells a floating sponge from one that sank or rose to the end.
        EXPECT_NEAR(sponge, 0, 4) << "the surface of the water is in the middle of the level";
    }
}

TEST(World, SpongesAndBalloonsKeepTheirSizeInTheSoil) {
    PaintedLevel level(40, 40);
    // Both things are put straight into soil, without a hollow around them, so the soil presses on
    // them from the start.
    level.put("sponge", 12, 20, "Type=floater Filename=/Fluvo/Objects/sponge.hs");
    level.put("balloon", 28, 20, "Type=waterballoon Filename=/Fluvo/Objects/balloon.hs");
    const auto world = level.load();
    play(*world, 10);
    for (const char* name : {"sponge", "balloon"}) {
        const InteractiveObject* thing = world->objects().find(name);
        ASSERT_TRUE(thing) << name;
        // Measures the diagonal of the bounds, which would grow if the points of a soft body were
        // driven apart.
        EXPECT_LT(thing->shapes().bounds().size().length(), 15) << name;
    }
}

// The player may drill as soon as the sweep is over.
TEST(World, AllFarRockTurnsSoftWithinASecond) {
    PaintedLevel level(40, 120);
    level.paint(0, 0, 40, 120, 'r');
    // Two Worlds of the same level: one is swept bit by bit, the other is changed in one go and
    // gives the number of cells to expect.
    const auto swept = level.load(), changed = level.load();
    const auto countSoft = [](World& world) {
        return std::ranges::count(world.ground().soil.cells(), kDrillerRock);
    };
    changed->introEffects().convertFarRock();
    swept->introEffects().startRowSweep();
    play(*swept, 0.5f);
    // After half a second, about half of the rock has to be soft. This shows that the sweep
    // advances evenly and doesn't convert everything at its start.
    EXPECT_NEAR(float(countSoft(*swept)) / float(countSoft(*changed)), 0.5f, 0.1f);
    play(*swept, 0.6f);
    EXPECT_EQ(countSoft(*swept), countSoft(*changed));
}

// A friend without an animation for waiting would stand still and keep the last face.
TEST(World, FriendsMoveInAllLocations) {
    PaintedLevel level(80, 60);
    level.paint(20, 20, 40, 30, 'x');
    // Leaves walls two cells thick around the open inside of the room.
    level.paint(22, 22, 36, 26, '.');
    for (const char* location : {"location1", "location2", "location3"})
        for (const Character who : {kGubbo, kGrumbo, kFerra}) {
            level.start.location = location;
            level.start.character = who;
            const auto world = level.load();
            EXPECT_TRUE(world->getFriend()->isIdle()) << who << " in " << location;
            // Starts an animation that isn't for waiting. After 6 seconds the friend has to be
            // idle again without being told, in each of the nine pairs of location and friend.
            world->getFriend()->play("ChallengeStart");
            play(*world, 6);
            EXPECT_TRUE(world->getFriend()->isIdle()) << who << " in " << location;
        }
}

TEST(World, WorriedFriendsDontSmile) {
    const PaintedLevel level(1, 1);   // finds the baked content
    for (const Character who : {kGubbo, kGrumbo, kFerra}) {
        LevelFriend worried(who, {}, 0, "location1");
        // Kept through the whole test, while its current animation is asked for anew in each
        // frame.
        const Tessaro::Sprite* mouth = worried.getActor()->getSkeleton()->getSprite("mouth");
        ASSERT_TRUE(mouth) << who;
        // Counts the frames in which the mouth is anything but "mouth-sad", so a neutral face
        // counts as a smile too. Checking each frame also catches a face that shows just briefly
        // between two animations.
        const auto countSmiles = [&](float seconds) {
            int frames = 0;
            for (float time = 0; time < seconds; time += 1 / 60.0f) {
                worried.update(1 / 60.0f);
                frames += mouth->getCurrentAnimation()->getName() != "mouth-sad";
            }
            return frames;
        };
        // Worry has to outlast the idle animation, a tap and an explosion, each of which may bring
        // its own face.
        worried.play("location1_Idle");
        worried.setWorried(true);
        EXPECT_EQ(countSmiles(8), 0) << who;
        worried.tap();
        EXPECT_EQ(countSmiles(4), 0) << who;
        worried.play("Explosion");
        EXPECT_EQ(countSmiles(4), 0) << who;
        worried.setWorried(false);
        // Once the worry is over, another mouth must appear. Otherwise a mouth that was stuck
        // would pass the checks above.
        EXPECT_GT(countSmiles(1), 0) << who;
    }
}

TEST(World, GrumboEatsAfterAWinAndTakesTheFoodAlong) {
    PaintedLevel level(80, 60);
    level.paint(20, 20, 40, 30, 'x');
    level.paint(22, 22, 36, 26, '.');
    level.start.character = kGrumbo;
    const auto world = level.load();
    // Looks the food up by name each time, because a change of friend removes it and brings it
    // back, and a kept pointer would dangle.
    const auto hasDinner = [&] { return world->objects().find("GRUMBO_FOOD") != nullptr; };
    ASSERT_TRUE(hasDinner());
    // The room was painted with 'x' and '.' alone, so the algae at this place came with the
    // friend.
    EXPECT_EQ(world->materialAt(world->objects().find("GRUMBO_FOOD")->getWorldPosition2D()), kAlgae);
    world->setMainCharacter(kGubbo);
    EXPECT_FALSE(hasDinner());
    world->setMainCharacter(kGrumbo);
    EXPECT_TRUE(hasDinner());
    world->getFriend()->play("Win");
    // The two checks enclose the moment when the food goes: it is still there 0.3 seconds after
    // the win starts and gone after 0.6.
    play(*world, 0.3f);
    EXPECT_TRUE(hasDinner());
    play(*world, 0.3f);
    EXPECT_FALSE(hasDinner());
}

// The drawn edge of the soil covers a few open cells.
TEST(World, ALostThingIsFoundWhenItLooksFree) {
    struct Finder : WorldListener {
        void collectiblePicked(const CollectibleReport&) override { ++found; }
        int found = 0;
    };
    Tessaro::gameFile(
        "box.hs", "<InteractiveObject><Shapes><Shape><Point pos='-5 5'/><Point pos='5 5'/><Point pos='5 -5'/>"
                  "<Point pos='-5 -5'/></Shape></Shapes></InteractiveObject>");
    // The box reaches 5 cells to each side of row 15, and the hollow starts at row 10. With 7 open
    // rows it ends at row 16, and several rows of the box are still covered. With 10 it ends at
    // row 19, which is close enough although the box's lower edge still touches soil.
    for (const auto& [openRows, isFound] : {std::pair{5, false}, {7, false}, {10, true}, {11, true}}) {
        PaintedLevel level(40, 40);
        level.paint(10, 10, 20, openRows, '.');
        level.put("lost", 20, 15, "Type=collectible Filename=/scene/box.hs");
        // Declared before the World that gets its address, so it is destroyed after it.
        Finder finder;
        const auto world = level.load(&finder);
        const Vector2 elsewhere = world->getBounds().min;
        // Digs in the corner of the level, far from the box. The soil changes, but no more of the
        // box is laid open, so the result depends on openRows alone.
        world->cutter().dig(elsewhere, elsewhere, only(kDirt), 2);
        play(*world, 0.1f);
        EXPECT_EQ(finder.found, int(isFound)) << openRows;
    }
}

// Levels may contain mistakes: objects without a shape, or numbers that are far too large.
TEST(World, AcceptsThingsWithoutAShapeAndHugeNumbers) {
    PaintedLevel level(40, 40);
    level.paint(5, 5, 30, 30, '.');
    Tessaro::gameFile("shapeless.hs", "<InteractiveObject/>");
    // The word serves as the object's name and as its type.
    for (const char* kind : {"floater", "waterballoon"})
        level.put(kind, 20, 20, std::string("Filename=/scene/shapeless.hs InternalSpring0=0 Type=") + kind);
    // Two billion still fits into a 32-bit int, whose limit is 2147483647, so the value can be
    // read as it is. Doubling it or adding a similar one would overflow, so code that uses such
    // properties has to limit them first.
    level.put("balloon", 28, 12,
              "Type=waterballoon Filename=/Fluvo/Objects/balloon.hs MaxParticles=2000000000");
    level.put("tap", 20, 20, "Type=spout Filename=/Fluvo/Objects/tap.hs NumberParticles=2000000000");
    level.put("fan", 20, 22, "Type=fan Filename=/Fluvo/Objects/fan.hs VacuumMaxAngle=2000000000");
    const auto world = level.load();
    play(*world, 0.2f);
    // All five must have loaded and still be there after some frames; a World that dropped the odd
    // ones would fail here.
    EXPECT_EQ(world->objects().all().size(), 5u);
}

TEST(World, CarriedObjectsStayWhenTheirCarrierIsRemoved) {
    PaintedLevel level(40, 40);
    Tessaro::gameFile("shapeless.hs", "<InteractiveObject/>");
    // The turn matters: the load is two columns to the right of the raft, but in the raft's own
    // turned frame it lies in another direction. A load that kept its relative place without the
    // turn would jump when the raft goes.
    level.put("raft", 30, 10, "Filename=/scene/shapeless.hs Angle=90");
    level.put("load", 32, 10, "Filename=/scene/shapeless.hs Parent=raft");
    const auto world = level.load();
    const Vector2 place = world->objects().find("load")->getWorldPosition2D();
    // This only asks for the removal, and the frames played next carry it out. The load's place
    // was copied beforehand for the comparison.
    world->objects().find("raft")->requestRemoval();
    play(*world, 0.1f);
    EXPECT_EQ(world->objects().all().size(), 1u);
    EXPECT_LT(distance(world->objects().find("load")->getWorldPosition2D(), place), 0.01f);
}

TEST(World, PlaysWithBrokenFilesAndLogsOneLine) {
    PaintedLevel level(40, 40);
    // Loaded just for its side effect of writing level.png, whose bytes then serve as the intact
    // picture.
    level.load();
    const std::string picture = Tessaro::FileManager::getInstancePtr()->readFile("/scene/level.png").bytes;
    const std::string thing = "<Property name='Filename' value='/scene/nowhere.hs'/>";
    struct {
        // No value means that the file doesn't exist, and an empty string means that it exists
        // without content. Both have to be survived, but they lead to different complaints.
        std::optional<std::string> picture, things;
        const char* complaint;
    } const cases[] = {
        {std::nullopt, "<Objects/>", "broken.png is missing"},
        {"", "<Objects/>", "broken.png"},
        {picture.substr(0, picture.size() / 2), "<Objects/>", "broken.png"},
        {picture, std::nullopt, "broken.xml is missing"},
        {picture, "", "no root element"},
        {picture, "<Objects><Object", "no root element"},
        {picture, "<Level/>", "root(Level) does not match 'Objects'"},
        {picture, "<Objects><Object name='door'><Properties>" + thing + "</Properties></Object></Objects>",
         "door (/scene/nowhere.hs): Failed to load"},
        {picture, "<Objects><Object name='door'/></Objects>", "door (): Failed to load"},
    };
    for (const auto& [soil, things, complaint] : cases) {
        // Each file is written first, since gameFile() also returns its path, and removed again if
        // it is meant to be missing. That also clears away what the previous case left behind.
        for (const auto& [name, bytes] : {std::pair("broken.png", soil), std::pair("broken.xml", things)})
            if (const std::string path = Tessaro::gameFile(name, bytes.value_or("")); !bytes)
                std::filesystem::remove(Tessaro::gameFolder() + path);
        // Only the picture is named here. The complaints about broken.xml show that the list of
        // objects is looked for under the same name.
        level.start.soil = "/scene/broken.png";
        // Capturing starts before the World is made, and the block below ends its life before the
        // text is fetched, so messages from loading, playing and destruction are all included.
        testing::internal::CaptureStderr();
        {
            World world(level.start);
            play(world, 0.2f);
            EXPECT_TRUE(world.objects().all().empty());
        }
        const std::string said = testing::internal::GetCapturedStderr();
        EXPECT_NE(said.find(complaint), std::string::npos) << complaint << ": " << said;
        // The first and the last "] " are the same, so there is just one, and with it one line in
        // the log. If there were none, both searches would agree as well, but then the complaint
        // would be missing above.
        EXPECT_EQ(said.rfind("] "), said.find("] ")) << said;
    }
}

}
