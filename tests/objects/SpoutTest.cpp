#include "game/objects/ObjectKinds.h"
#include "game/objects/OpenSpout.h"
#include "game/objects/Particlinator.h"
#include "game/objects/Prospects.h"
#include "game/objects/Splitter.h"
#include "game/objects/TouchSpout.h"
#include "tests/objects/FakeLevel.h"
#include "tests/scene/GameFiles.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <set>

namespace Fluvo {
namespace {

struct SpoutTest : testing::Test {
    template <class Kind> std::unique_ptr<Kind> make(const PropertyList& properties = {}) {
        auto spout = std::make_unique<Kind>(Vector2(), Vector2(1, 1));
        spout->setLevel(&level);
        spout->loadProperties(properties);
        return spout;
    }
    void run(Spout& spout, int steps) {
        for (int i = 0; i < steps; ++i)
            spout.update(1 / 60.0f);
    }
    static bool holds(const Spout& spout, FluidType kind) {
        Prospects prospects;
        spout.addProspects(prospects);
        return std::ranges::any_of(prospects.supplies,
                                   [&](const Prospects::Supply& supply) { return supply.kind == kind; });
    }
    FakeLevel level;
};

TEST_F(SpoutTest, ALevelMayChangeTheTypeThatTheDefinitionNames) {
    Tessaro::gameFile("hot_tap.hs", "<InteractiveObject><DefaultProperties><Property name='SpoutType' "
                                    "value='TouchSpout'/></DefaultProperties></InteractiveObject>");
    const auto make = [](const PropertyList& ofLevel) {
        return makeObject("Spout", "/scene/hot_tap.hs", ofLevel, {}, {1, 1}, 0);
    };
    EXPECT_TRUE(dynamic_cast<TouchSpout*>(make({}).get()));
    EXPECT_TRUE(dynamic_cast<Particlinator*>(make({{"SpoutType", "particlinator"}}).get()));
    EXPECT_TRUE(dynamic_cast<Splitter*>(make({{"SpoutType", "misspelt"}}).get()));
}

TEST_F(SpoutTest, AnyKindCanSendOutParticlesForShow) {
    const std::string smoke = Tessaro::gameFile(
        "smoke.emitter", "<Emitter active='1' maxParticles='9'><Particles><ParticlesPerSecond min='60'/>"
                         "<LifeTime min='9'/></Particles></Emitter>");
    auto tap = make<OpenSpout>({{"ParticleEmitter", smoke}});
    run(*tap, 5);
    const auto* emitter = dynamic_cast<Tessaro::ParticleEmitter*>(tap->getFirstChild());
    ASSERT_TRUE(emitter);
    EXPECT_GT(emitter->getParticles().getLiveCount(), 0);
}

TEST_F(SpoutTest, PoursAsMuchAsItHolds) {
    auto endless = make<OpenSpout>({{"FluidType", "water"}, {"ParticlesPerSecond", 30}});
    run(*endless, 60);
    EXPECT_NEAR(level.simulation.count(kWater), 30, 1);
    auto ten = make<OpenSpout>({{"FluidType", "ooze"}, {"NumberParticles", 10}, {"ParticlesPerSecond", 60}});
    run(*ten, 60);
    EXPECT_EQ(level.simulation.count(kOoze), 10);
}

TEST_F(SpoutTest, NoTwoDropsLeaveOnExactlyOneLine) {
    auto tap = make<OpenSpout>({{"FluidType", "water"},
                                {"NumberParticles", 2},
                                {"ParticlesPerSecond", 60},
                                {"ExpulsionAngle", -90.0f}});
    run(*tap, 10);
    std::set<float> lines;
    level.simulation.forEach(kWater, [&](int drop) { lines.insert(level.simulation.position(drop).x); });
    EXPECT_EQ(lines.size(), 2u) << "drops on one line stand on each other for ever";
}

TEST_F(SpoutTest, SputtersBeforeItRunsDry) {
    auto tap = make<OpenSpout>({{"FluidType", "water"}, {"NumberParticles", 60}, {"ParticlesPerSecond", 60}});
    int pauses = 0, before = 0;
    for (int quiet = 0; level.simulation.count(kWater) < 60 && pauses < 100;) {
        run(*tap, 1);
        quiet = level.simulation.count(kWater) == before ? quiet + 1 : 0;
        pauses += quiet == 10;
        before = level.simulation.count(kWater);
    }
    EXPECT_EQ(pauses, 5);
    run(*tap, 60);
    EXPECT_EQ(level.simulation.count(kWater), 60);
}

TEST_F(SpoutTest, KnowsHowMuchCanStillComeOut) {
    auto endless = make<OpenSpout>({{"FluidType", "water"}});
    auto ten = make<OpenSpout>({{"FluidType", "water"}, {"NumberParticles", 10}, {"ParticlesPerSecond", 60}});
    EXPECT_EQ(endless->getSupply(), 1);
    EXPECT_EQ(ten->getSupply(), 1);
    while (level.simulation.count(kWater) < 5)
        run(*ten, 1);
    EXPECT_EQ(ten->getSupply(), 0.5f);
    while (level.simulation.getRoom(kWater) > 0)
        level.simulation.addParticleToKind(kWater, {}, {}, 0);
    EXPECT_EQ(endless->getSupply(), 0);
    EXPECT_EQ(ten->getSupply(), 0);
}

TEST_F(SpoutTest, LeavesRoomForTheShowerInAFullLevel) {
    auto tap = make<OpenSpout>({{"FluidType", "water"}, {"ParticlesPerSecond", 60}});
    for (int i = 0; i < 60 * 30; ++i) {
        run(*tap, 1);
        // Moves the water away from the tap, which pours on until the level is full.
        level.simulation.forEach(kWater, [&](int drop) { level.simulation.position(drop).y -= 20; });
    }
    const int room = level.simulation.getRoom(kWater);
    EXPECT_GT(room, 0);
    auto shower = make<OpenSpout>({{"ParticlesPerSecond", 60}});
    shower->setCharacterSpout();
    EXPECT_TRUE(shower->queueParticles(kWater, 5, 0));
    run(*shower, 30);
    EXPECT_EQ(level.simulation.getRoom(kWater), room - 5);
}

TEST_F(SpoutTest, ATouchSpoutPoursOnlyWhileItIsTouched) {
    auto tap = make<TouchSpout>({{"FluidType", "water"}, {"ParticlesPerSecond", 60}});
    run(*tap, 30);
    EXPECT_EQ(level.simulation.count(), 0);
    tap->touchDown({});
    run(*tap, 30);
    tap->touchUp({});
    run(*tap, 30);
    EXPECT_NEAR(level.simulation.count(kWater), 30, 1);

    auto cup = make<TouchSpout>({{"FluidType", "ooze"}, {"NumberParticles", 10}, {"ParticlesPerSecond", 60}});
    EXPECT_TRUE(holds(*cup, kOoze));
    cup->touchDown({});
    run(*cup, 30);
    EXPECT_EQ(level.simulation.count(kOoze), 10);
}

TEST_F(SpoutTest, SoilOverTheMouthBlocksIt) {
    auto spout = make<OpenSpout>({{"FluidType", "water"}, {"ParticlesPerSecond", 60}, {"Blockable", 1}});
    level.soilBelow = 5;
    run(*spout, 30);
    EXPECT_EQ(level.simulation.count(), 0);
    EXPECT_TRUE(holds(*spout, kWater));   // the player may dig it out
    level.soil = kRock;
    run(*spout, 1);
    EXPECT_FALSE(holds(*spout, kWater));   // it can't be dug out
    level.soilBelow = -5;
    run(*spout, 30);
    EXPECT_GT(level.simulation.count(), 20);
    EXPECT_TRUE(holds(*spout, kWater));
}

TEST_F(SpoutTest, StopsWhenTheSpaceAtItsMouthIsFull) {
    auto tap = make<OpenSpout>({{"FluidType", "water"}, {"ParticlesPerSecond", 60}});
    for (int i = 0; i < 25; ++i)
        level.simulation.addParticle(kWater, {float(i % 5) - 2, float(i / 5) - 2});
    level.simulation.update(1 / 60.0f);
    run(*tap, 30);
    EXPECT_EQ(level.simulation.count(kWater), 25);
    auto vent = make<OpenSpout>({{"FluidType", "steam"}, {"ParticlesPerSecond", 60}});
    run(*vent, 15);
    EXPECT_GT(level.simulation.count(kSteam), 10) << "water isn't in the way of steam";
    level.simulation.forEach(kWater, [&](int drop) { level.simulation.removeParticle(drop); });
    for (int i = 0; i < 25; ++i)
        level.simulation.addParticle(kSteam, {float(i % 5) - 2, float(i / 5) - 2});
    level.simulation.update(1 / 60.0f);
    run(*tap, 30);
    EXPECT_NEAR(level.simulation.count(kWater), 30, 1);
    for (int i = 0; i < 100; ++i)
        level.simulation.addParticle(kSteam, {float(i % 10) * 0.4f - 2, float(i / 10) * 0.4f - 2});
    level.simulation.update(1 / 60.0f);
    run(*tap, 30);
    EXPECT_NEAR(level.simulation.count(kWater), 30, 1) << "a closed pot over coals would burst";
}

TEST_F(SpoutTest, TakesNoMoreFromOthersWhenItsMouthIsBlocked) {
    auto end = make<OpenSpout>({{"ParticlesPerSecond", 60}});
    for (int i = 0; i < 36; ++i)
        level.simulation.addParticle(kWater, {float(i % 6) * 0.8f - 2, float(i / 6) * 0.8f - 2});
    level.simulation.update(1 / 60.0f);
    int taken = 0;
    for (int i = 0; i < 100; ++i) {
        taken += end->queueParticles(kWater, 1, 0);
        end->update(1 / 60.0f);
    }
    EXPECT_LT(taken, 30);
}

TEST_F(SpoutTest, ASplitterSharesDropsAndForgetsRemovedSpouts) {
    auto splitter = make<Splitter>();
    auto left = make<OpenSpout>({{"ParticlesPerSecond", 0}});
    auto right = make<OpenSpout>({{"ParticlesPerSecond", 0}});
    splitter->addSplitTarget(*left, 0.5f);
    splitter->addSplitTarget(*right, 0.5f);
    const auto feed = [&](int drops) {
        int taken = 0;
        for (int i = 0; i < drops; ++i) {
            const int drop = level.simulation.addParticle(kWater, {});
            taken += splitter->handleParticle(level.simulation, drop, 0);
            level.simulation.removeParticle(drop);
        }
        return taken;
    };
    EXPECT_EQ(feed(200), 200);
    EXPECT_FALSE(left->isEmpty());
    EXPECT_FALSE(right->isEmpty());
    splitter->objectRemoved(*right);
    right.reset();
    const int taken = feed(200);
    EXPECT_GT(taken, 60);
    EXPECT_LT(taken, 140);
}

TEST_F(SpoutTest, AGoalRefusesWhatTheFriendDoesNotWant) {
    auto shower = make<OpenSpout>({{"Goal", 1}});
    EXPECT_TRUE(shower->queueParticles(kWater, 1, 0));
    EXPECT_FALSE(shower->queueParticles(kPoison, 1, 0));
}

}
}
