/*
 * Checks how a StarSeed takes drops, fills up, spoils, moves and disappears. Each test builds a
 * Pond, which ties one duck to a FakeLevel, then pours single drops and lets time pass in steps of
 * a sixtieth of a second. Results are read from the duck itself and from what the level has
 * counted. The order of pouring and running matters, because the duck refuses some drops until
 * enough time has passed.
 */
#include "game/objects/StarSeed.h"

#include "tests/objects/FakeLevel.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Fluvo {
namespace {

struct Pond {
    explicit Pond(const PropertyList& properties = {}) {
        duck.setLevel(&level);
        duck.loadProperties(properties);
        // Half a second passes before the test begins, so times in the tests count from after
        // this.
        run(0.5f);
    }
    void run(float seconds) {
        // Adding 0.5 rounds to the nearest step: 0.2 s gives int(12.5), so 12 updates, and an
        // error in the float can't lose one.
        for (int i = 0; i < int(seconds * 60 + 0.5f); ++i)
            duck.update(1 / 60.0f);
    }
    // The drop is removed whether the duck took it or not, so no pour leaves one behind for the
    // next.
    bool pour(FluidType kind, float temperature = 0) {
        const int drop = level.simulation.addParticleToKind(kind, {}, {}, temperature);
        const bool isTaken = duck.handleParticle(level.simulation, drop, 0);
        level.simulation.removeParticle(drop);
        return isTaken;
    }
    FakeLevel level;
    StarSeed duck{{0, 0}, {1, 1}};
};

TEST(StarSeed, FiveDropsFillItAndItDisappears) {
    Pond pond;
    for (int i = 0; i < 5; ++i) {
        EXPECT_TRUE(pond.pour(kWater));
        EXPECT_FALSE(pond.pour(kWater)) << "right after a drop";
        // The shorter wait after the fifth drop stops while the duck is full but not yet due for
        // removal; the 0.2 s further down bring that about.
        pond.run(i < 4 ? 0.2f : 0.1f);
    }
    EXPECT_EQ(pond.level.full, 1);
    EXPECT_FALSE(pond.pour(kPoison));
    EXPECT_FALSE(pond.duck.isRemovalRequested());
    pond.run(0.2f);
    EXPECT_TRUE(pond.duck.isRemovalRequested());
}

TEST(StarSeed, ADuckWithWindCanBeFilled) {
    Pond pond({{"VacuumMaxD", 10.0f}, {"VacuumOn", 1}, {"NumParticlesToHatch", 1}});
    EXPECT_TRUE(pond.pour(kWater));
    pond.run(0.1f);
    EXPECT_EQ(pond.level.full, 1);
    EXPECT_FALSE(pond.duck.wind().exists());
}

TEST(StarSeed, AMotorMovesItAlongItsPath) {
    Pond pond({{"PathPos0", Vector2(0, 0)}, {"PathPos1", Vector2(10, 0)}, {"MotorMoveSpeed", 4.0f}});
    EXPECT_EQ(pond.duck.getWorldPosition2D().x, 0);
    pond.duck.setMotorOn(true);
    pond.run(1);
    EXPECT_NEAR(pond.duck.getWorldPosition2D().x, 4, 0.1f);
}

TEST(StarSeed, TakesTheRightFluidAndIsSpoiledByOthers) {
    // A drop that spoils the duck is used up as well, so isTaken is true there; steam alone is
    // neither taken nor harmful.
    const struct {
        const char* name;
        PropertyList duck;
        FluidType fluid;
        float temperature;
        bool isTaken, isSpoiled;
    } cases[] = {
        {"steam has no effect", {}, kSteam, 0, false, false},
        {"poison spoils it", {}, kPoison, 0, true, true},
        {"Grumbo's duck wants poison", {{"AllowedFluid", "ContaminatedWater"}}, kPoison, 0, true, false},
        {"a hot duck wants no cold water", {{"FluidTemperature", "hot"}}, kWater, 0, true, true},
        {"but it wants hot water", {{"FluidTemperature", "hot"}}, kWater, 4, true, false},
        {"a duck whose turn it isn't is spoiled", {{"AllowCollect", 0}}, kWater, 0, true, true},
    };
    for (const auto& c : cases) {
        Pond pond(c.duck);
        EXPECT_EQ(pond.pour(c.fluid, c.temperature), c.isTaken) << c.name;
        EXPECT_EQ(pond.duck.getState() == StarSeed::IsSpoiled, c.isSpoiled) << c.name;
        EXPECT_EQ(pond.level.spoiled, int(c.isSpoiled)) << c.name;
    }
}

TEST(StarSeed, ASpongeTakesDropsAtOnceAndCountsThemLater) {
    Pond pond({{"IsSponge", 1}});
    for (int i = 0; i < 5; ++i)
        EXPECT_TRUE(pond.pour(kWater));
    // Five drops went in without any time between them, so the sixth is refused although only one
    // has been counted so far.
    EXPECT_FALSE(pond.pour(kWater));
    EXPECT_EQ(pond.duck.getCollected(), 1);
    pond.run(1);
    EXPECT_EQ(pond.level.full, 1);
}

TEST(StarSeed, ATravellerVanishesAndAppearsElsewhere) {
    Pond pond;
    pond.duck.travel().start({{0, 0}, 1});
    pond.duck.travel().addPlace({{10, 0}, 1});
    pond.duck.loadProperties({{"StarType", "teleport"}});
    // The stay at each place is 1 s, so the checks at 0.9, 1.1 and 2.1 s find the first, the
    // second and again the first place.
    pond.run(0.9f);
    EXPECT_EQ(pond.duck.getWorldPosition2D(), Vector2(0, 0));
    pond.run(0.2f);
    EXPECT_EQ(pond.duck.getWorldPosition2D(), Vector2(10, 0));
    pond.run(1);
    EXPECT_EQ(pond.duck.getWorldPosition2D(), Vector2(0, 0));
    const auto& events = pond.level.duckEvents;
    EXPECT_EQ(std::count(events.begin(), events.end(), DuckEvent::Returned), 2);
    EXPECT_GT(std::count(events.begin(), events.end(), DuckEvent::Sparkle), 10);
    pond.duck.setAcceptsParticles(false);   // as at the start of a level
    // At about 7.1 s a duck that still travelled would be at the second place, so standing at the
    // first shows that it has stopped.
    pond.run(5);
    EXPECT_EQ(pond.duck.getWorldPosition2D(), Vector2(0, 0));
}

}
}
