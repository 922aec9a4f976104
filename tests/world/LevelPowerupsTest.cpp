// Tests that power-ups help every duck.

#include "game/world/LevelPowerups.h"
#include "tests/TestTables.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// Loads a level with two ducks at opposite sides of a cave, activates a power-up, plays on for a
// few seconds and looks at what became of the ducks. An index into the ducks stays usable after
// its duck is gone, because its place in the list then gives null.
struct HelpedDucks : testing::Test {
    HelpedDucks() {
        level.paint(5, 5, 50, 50, '.');
        level.put("duck", 9, 30, "Type=star Filename=/Fluvo/Objects/star.hs");
        level.put("other", 51, 30, "Type=star Filename=/Fluvo/Objects/star.hs");
        world = level.load();
    }
    StarSeed* duck(int i) { return world->objects().ducks()[std::size_t(i)].get(); }
    void expectMagnetsPull() {
        world->powerups().activate(kMagnet);
        // Two ducks and one magnet for each of them.
        ASSERT_EQ(world->objects().all().size(), 4u);
        const Vector2 place = duck(0)->getWorldPosition2D() + Vector2(6, -8);   // below the duck
        // Twelve drops, four wide and three high, start away from the duck, so it fills up only if
        // the magnet pulls them in.
        for (int i = 0; i < 12; ++i)
            world->fluid().addParticle(kWater, place + Vector2(float(i % 4), float(i / 4)));
        play(*world, 4);
        EXPECT_FALSE(duck(0)) << "full and gone";
        EXPECT_EQ(world->objects().all().size(), 2u) << "with its magnet";
    }

    TestTables tables;
    PaintedLevel level{60, 60};
    std::unique_ptr<World> world;
};

TEST_F(HelpedDucks, DropsNearlyFillThem) {
    world->powerups().activate(kDrop);
    play(*world, 3);
    EXPECT_EQ(duck(0)->getCollected(), 4);
    EXPECT_EQ(duck(1)->getCollected(), 4);
}

TEST_F(HelpedDucks, MagnetsPullWater) { expectMagnetsPull(); }

TEST_F(HelpedDucks, MagnetsPullWaterWithoutTuningValues) {
    // The world is already loaded here, but the magnets don't exist yet, so activate() has to
    // manage without these rows.
    Tessaro::DatabaseManager::executeQuery(kGameDatabase, "DELETE FROM HintPowerupInfo");
    expectMagnetsPull();
}

TEST_F(HelpedDucks, AdaptersTakeAnyFluid) {
    world->powerups().activate(kAdapter);
    play(*world, 0.1f);
    // One drop at a time, with time to collect it before the next one comes.
    for (int i = 0; i < 3; ++i) {
        world->fluid().addParticle(kPoison, duck(0)->getWorldPosition2D());
        play(*world, 0.3f);
    }
    EXPECT_EQ(duck(0)->getCollected(), 3);
    EXPECT_EQ(duck(0)->getState(), StarSeed::Collecting);
}

}
}
