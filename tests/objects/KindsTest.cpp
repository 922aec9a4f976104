#include "game/objects/Algae.h"
#include "game/objects/Bomb.h"
#include "game/objects/Fan.h"
#include "game/objects/IcyHot.h"
#include "game/objects/Switch.h"
#include "game/objects/Toadstool.h"

#include "tests/objects/FakeLevel.h"

#include <gtest/gtest.h>

#include <memory>

namespace Fluvo {
namespace {

constexpr float kStep = 1 / 60.0f;

struct Told : FakeLevel {
    void switched(Switch&, bool on) override { on ? ++switchedOn : ++switchedOff; }
    void bombLit(Bomb&) override { ++lit; }
    void algaeEaten(Algae&, GridCell cell, bool byOoze) override {
        eaten.push_back(cell);
        eatenByOoze = byOoze;
    }
    void windTurned(InteractiveObject&, bool on) override { wind = on; }
    int switchedOn = 0, switchedOff = 0, lit = 0;
    std::vector<GridCell> eaten;
    bool eatenByOoze = false, wind = false;
};

struct KindsTest : testing::Test {
    template <class Kind> std::unique_ptr<Kind> make(const PropertyList& properties = {}) {
        auto object = std::make_unique<Kind>(Vector2(), Vector2(1, 1));
        object->setLevel(&level);
        object->shapes().add({{-1, 1}, {1, 1}, {1, -1}, {-1, -1}});
        object->loadProperties(properties);
        object->refreshShapes(true);
        return object;
    }
    bool pour(InteractiveObject& object, FluidType kind) {
        const int drop = level.simulation.addParticleToKind(kind, {0, 0.5f}, {0, 0.6f});
        const bool isTaken = object.handleParticle(level.simulation, drop, 0);
        if (isTaken)
            level.simulation.removeParticle(drop);
        return isTaken;
    }
    void run(InteractiveObject& object, float seconds) {
        for (int i = 0; i < int(seconds / kStep + 0.5f); ++i)
            object.update(kStep);
    }
    Told level;
};

TEST_F(KindsTest, AFlipSwitchStaysOnAndForgetsRemovedObjects) {
    auto flip = make<Switch>({{"SpoutCollisionIndex", 0}});
    auto door = make<InteractiveObject>();
    flip->connect(*door);
    EXPECT_TRUE(pour(*flip, kWater));
    EXPECT_FALSE(pour(*flip, kWater));
    run(*flip, 2);
    EXPECT_TRUE(flip->isSwitchedOn());
    EXPECT_EQ(level.switchedOn, 1);
    flip->objectRemoved(*door);
    door.reset();
    flip->setOn(false);
    EXPECT_EQ(level.switchedOff, 1);
}

TEST_F(KindsTest, AMomentarySwitchGoesOffWithoutMoreDrops) {
    auto button =
        make<Switch>({{"SpoutCollisionIndex", 0}, {"SwitchType", "momentary"}, {"MomentaryTimeout", 0.5f}});
    EXPECT_FALSE(pour(*button, kWater));
    EXPECT_TRUE(button->isSwitchedOn());
    run(*button, 1);
    EXPECT_FALSE(button->isSwitchedOn());
}

TEST_F(KindsTest, AButtonMayMoveOutwardsWhenPressed) {
    struct PictureSwitch : Switch {
        using Switch::Switch;
        Sprite& picture =
            mSprites.add(*this, std::make_unique<Sprite>("", Vector2(2.5f, 0)), ObjectSprites::Foreground, 0);
    };
    auto button = make<PictureSwitch>({{"SpoutCollisionIndex", 0},
                                       {"SwitchType", "momentary"},
                                       {"Button0", 0},
                                       {"ButtonIn", 3.0f},
                                       {"ButtonOut", 2.0f}});
    run(*button, 0.4f);
    EXPECT_EQ(button->picture.getLocalPosition2D().x, 2);
    pour(*button, kWater);
    run(*button, 0.4f);
    EXPECT_EQ(button->picture.getLocalPosition2D().x, 3);
}

TEST_F(KindsTest, AButtonMayNeedSeveralDropsAndCountsEachOnce) {
    auto button =
        make<Switch>({{"SpoutCollisionIndex", 0}, {"SwitchType", "momentary"}, {"DropsToPress", 2}});
    const int drop = level.simulation.addParticle(kWater, {});
    for (int step = 0; step < 3; ++step)
        button->handleParticle(level.simulation, drop, 0);
    EXPECT_FALSE(button->isSwitchedOn());
    pour(*button, kWater);
    EXPECT_TRUE(button->isSwitchedOn());
}

TEST_F(KindsTest, ASwitchThatStartsOnAlsoTurnsOnLaterConnections) {
    auto flip = make<Switch>({{"StartOn", 1}});
    auto wheel = make<InteractiveObject>({{"DegreesPerSecond", 90.0f}});
    flip->connect(*wheel);
    run(*wheel, 1);
    EXPECT_NEAR(wheel->getWorldAngle(), 1.5708f, 0.01f);
}

TEST_F(KindsTest, ASwitchThatStartsOffReportsNothing) {
    make<Switch>({{"StartOn", 0}});
    EXPECT_EQ(level.switchedOn + level.switchedOff, 0);
}

TEST_F(KindsTest, ALevelMayTurnOffASwitchThatIsOnInItsDefinition) {
    auto flip = make<Switch>({{"StartOn", 1}});
    flip->loadProperties({{"MomentaryTimeout", 1.0f}});
    EXPECT_TRUE(flip->isSwitchedOn());
    flip->loadProperties({{"StartOn", 0}});
    EXPECT_FALSE(flip->isSwitchedOn());
}

TEST_F(KindsTest, AToadstoolPoisonsOnlyDropsThatStillExist) {
    auto toadstool = make<Toadstool>();
    pour(*toadstool, kWater);
    pour(*toadstool, kWater);
    int first = kNoParticle;
    level.simulation.forEach(kWater, [&](int drop) { first = first == kNoParticle ? drop : first; });
    level.simulation.removeParticle(first);
    run(*toadstool, kStep);
    EXPECT_EQ(level.simulation.count(kWater), 0);
    EXPECT_EQ(level.simulation.count(kPoison), 1);
}

TEST_F(KindsTest, PoisonRemovesAlgaeCellByCellAndOozeAllAtOnce) {
    auto moss = make<Algae>({{"AlgaeCount", 3}});
    EXPECT_TRUE(moss->addCell({1, 1}));
    EXPECT_TRUE(moss->addCell({2, 1}));
    EXPECT_FALSE(moss->addCell({3, 1}));
    EXPECT_FALSE(moss->addCell({4, 1}));
    EXPECT_FALSE(pour(*moss, kWater));
    EXPECT_TRUE(pour(*moss, kPoison));
    ASSERT_EQ(level.eaten.size(), 1u);
    EXPECT_EQ(level.eaten[0], (GridCell{3, 1}));
    EXPECT_TRUE(pour(*moss, kOoze));
    EXPECT_EQ(level.eaten.size(), 3u);
}

TEST_F(KindsTest, OneDropLightsABomb) {
    auto bomb = make<Bomb>();
    run(*bomb, 0.2f);
    EXPECT_TRUE(pour(*bomb, kWater));
    EXPECT_FALSE(pour(*bomb, kWater));
    bomb->explode(true);
    EXPECT_EQ(level.lit, 1);
}

TEST_F(KindsTest, AFanFollowsItsControllerUntilThatIsRemoved) {
    auto fan = make<Fan>();
    auto lever = make<InteractiveObject>({{"VacuumMaxD", 5.0f}});
    fan->connect(*lever);
    lever->setMotorOn(true);
    run(*fan, kStep);
    EXPECT_TRUE(level.wind);
    fan->objectRemoved(*lever);
    lever.reset();
    run(*fan, kStep);
    EXPECT_FALSE(level.wind);
}

TEST_F(KindsTest, AFanThatStartsOffStandsStill) {
    struct LoadedFan : Fan {
        using Fan::definitionLoaded;
        using Fan::Fan;
    };
    auto fan = make<LoadedFan>({{"VacuumMaxD", 5.0f}, {"MotorOn", 0}});
    fan->definitionLoaded();
    EXPECT_GE(fan->wind().secondsSinceSwitched(), 2);   // neither its blades nor its wind fade out
}

TEST_F(KindsTest, AnIcicleMayNeedMoreSteamForADrop) {
    IcyHot icicle(ObjectType::IcyHot, {}, {1, 1});
    icicle.setLevel(&level);
    icicle.loadProperties({{"ParticlesPerSecond", 60}, {"FluidType", "water"}, {"SteamForADrop", 2}});
    for (int i = 0; i < 5; ++i)
        pour(icicle, kSteam);
    run(icicle, 1);
    EXPECT_EQ(level.simulation.count(kWater), 2);
}

TEST_F(KindsTest, AnIcicleTakesNoSteamWhenTheSpaceBelowItIsFull) {
    IcyHot icicle(ObjectType::IcyHot, {}, {1, 1});
    icicle.setLevel(&level);
    icicle.shapes().add({{-1, 1}, {1, 1}, {1, -1}, {-1, -1}});
    icicle.loadProperties({{"ParticlesPerSecond", 60}, {"FluidType", "water"}});
    icicle.refreshShapes(true);
    for (int i = 0; i < 25; ++i)
        level.simulation.addParticle(kWater, {float(i % 5) - 2, float(i / 5) - 2});
    level.simulation.update(kStep);
    int taken = 0;
    for (int i = 0; i < 100; ++i) {
        taken += pour(icicle, kSteam);
        run(icicle, 1);
    }
    EXPECT_LT(taken, 30);
    EXPECT_EQ(level.simulation.count(kWater), 25);
}

TEST_F(KindsTest, AnIcicleTurnsSteamIntoDrops) {
    IcyHot icicle(ObjectType::IcyHot, {}, {1, 1});
    icicle.setLevel(&level);
    icicle.loadProperties({{"ParticlesPerSecond", 60}, {"FluidType", "water"}});
    for (int i = 0; i < 5; ++i)
        EXPECT_TRUE(pour(icicle, kSteam));
    run(icicle, 1);
    EXPECT_EQ(level.simulation.count(kSteam), 0);
    EXPECT_EQ(level.simulation.count(kWater), 5);

    while (level.simulation.getRoom(kWater) > 0)   // also when there is no room for water from taps
        level.simulation.addParticle(kWater, {0, -20});
    const int before = level.simulation.count(kWater);
    EXPECT_TRUE(pour(icicle, kSteam));
    run(icicle, 1);
    EXPECT_EQ(level.simulation.count(kWater), before + 1);
}

}
}
