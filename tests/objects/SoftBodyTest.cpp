#include "game/objects/FluidBalloon.h"

#include "game/objects/OpenSpout.h"
#include "tests/objects/FakeLevel.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace Fluvo {
namespace {

constexpr float kStep = 1 / 60.0f;

struct Pool : FakeLevel {
    void balloonPopped(FluidBalloon& balloon, int why) override {
        reason = why;
        balloon.releaseContents(simulation);
    }
    int reason = -1;
};

template <class Body> struct Soft : Body {
    explicit Soft(const PropertyList& properties = {}) : Body({0, 0}, {2, 2}) {
        Polygon ring;
        for (int i = 0; i < 12; ++i)
            ring.push_back({std::cos(-float(i) * 0.5236f), std::sin(-float(i) * 0.5236f)});
        this->shapes().add(ring);
        this->loadProperties(properties);
        this->refreshShapes(true);
        this->definitionLoaded();
    }
    void run(float seconds) {
        for (int i = 0; i < int(seconds / kStep + 0.5f); ++i) {
            this->update(kStep);
            this->refreshShapes(false);
        }
    }
};

TEST(SoftBody, FallsAndKeepsItsShape) {
    Soft<SoftBody> body;
    body.run(0.5f);
    EXPECT_LT(body.getWorldPosition2D().y, -0.8f);
    EXPECT_NEAR(body.shapes().bounds().size().x, 4, 0.2f);
    EXPECT_NEAR(body.getWorldAngle(), 0, 0.05f);
}

TEST(SoftBody, KeepsItsShapeWithAnyStiffness) {
    for (const char* stiffness :
         {"ShapeMatchingK", "ShapeMatchingDamping", "EdgeSpringK", "EdgeSpringDamping"}) {
        Soft<SoftBody> body({{stiffness, 1e6f}, {"InternalSpring0", "0 6 1000000 1"}});
        body.masses()[0].position.x += 0.5f;
        body.run(3);
        EXPECT_NEAR(body.shapes().bounds().size().x, 4, 0.2f) << stiffness;
    }
}

TEST(SoftBody, GivesWayToFluid) {
    Soft<SoftBody> body;
    FluidSimulation fluid(AABB({-20, -20}, {20, 20}));
    const int drop = fluid.addParticleToKind(kWater, {1.8f, 0.1f}, {2.2f, 0.1f});
    EXPECT_FALSE(body.handleParticle(fluid, drop, 0));
    EXPECT_GT(fluid.position(drop).x, 1.85f);
    EXPECT_LT(body.masses()[0].position.x, body.masses()[0].previous.x);
}

TEST(FluidBalloon, FillsOnASpoutAndPopsWhenTappedAgain) {
    Pool level;
    OpenSpout spout({0, 0}, {1, 1});
    spout.setLevel(&level);
    spout.loadProperties({{"FluidType", "water"}, {"ParticlesPerSecond", 60}});
    Soft<FluidBalloon> balloon;
    balloon.setLevel(&level);
    balloon.attachToSpout(&spout);
    for (int i = 0; i < 30; ++i)
        spout.update(kStep);
    EXPECT_NEAR(balloon.countOfKind(kWater), 30, 1);
    EXPECT_EQ(level.simulation.count(), 0);
    const auto tap = [&] {
        balloon.touchDown({});
        balloon.touchUp({});
    };
    tap();
    EXPECT_EQ(level.reason, -1);
    tap();
    EXPECT_EQ(level.reason, FluidBalloon::Tapped);
    EXPECT_NEAR(level.simulation.count(kWater), 30, 1);
    EXPECT_TRUE(balloon.isRemovalRequested());
}

TEST(FluidBalloon, ComesToRestOnASpoutButFliesOnWhenFree) {
    OpenSpout tap({0, 0}, {1, 1});
    tap.loadProperties({{"OffsetToMouth", Vector2(0, -3)}, {"ExpulsionAngle", -90.0f}});
    Soft<FluidBalloon> hanging, flying({{"GravityScale", 0.0f}});
    hanging.attachToSpout(&tap);
    hanging.run(1);
    const Vector2 rest = hanging.getWorldPosition2D();
    EXPECT_NEAR(rest.x, 0, 0.05f);
    for (Soft<FluidBalloon>* balloon : {&hanging, &flying})
        for (SoftBody::Mass& mass : balloon->masses())
            mass.previous.x -= 5 * kStep;
    float widest = 0;
    for (int i = 0; i < 60; ++i) {
        hanging.run(kStep);
        widest = std::max(widest, std::fabs(hanging.getWorldPosition2D().x));
    }
    EXPECT_GT(widest, 0.5f);
    hanging.run(5);
    EXPECT_LT(distance(hanging.getWorldPosition2D(), rest), 0.15f * widest);
    flying.run(6);
    EXPECT_GT(flying.getWorldPosition2D().x, 25);
}

TEST(FluidBalloon, PoisonSpoilsItsContentsAndOozePopsIt) {
    Pool level;
    Soft<FluidBalloon> balloon({{"InitialParticles", "water 10 mud 2"}});
    balloon.setLevel(&level);
    balloon.addContents(kPoison, 1, 0);
    EXPECT_EQ(balloon.countOfKind(kPoison), 13);
    balloon.addContents(kOoze, 1, 0);
    EXPECT_EQ(level.reason, FluidBalloon::Ooze);
}

TEST(FluidBalloon, NeverReleasesDropsThroughWalls) {
    Pool level;
    level.soilBelow = -1;
    Soft<FluidBalloon> balloon({{"MaxParticles", 200}, {"InitialParticles", "water 110"}});
    balloon.setLevel(&level);
    balloon.pop(FluidBalloon::Tapped);
    std::vector<Vector2> drops;
    level.simulation.forEach([&](int drop) { drops.push_back(level.simulation.position(drop)); });
    ASSERT_EQ(drops.size(), 110u);
    for (const Vector2 drop : drops) {
        EXPECT_GE(drop.y, level.soilBelow);
        const auto isPressed = [drop](Vector2 other) { return distance(drop, other) < 1; };
        EXPECT_EQ(std::count_if(drops.begin(), drops.end(), isPressed), 1) << "another drop is too near";
    }
}

TEST(FluidBalloon, OutlivesItsSpout) {
    Soft<FluidBalloon> balloon;
    auto spout = std::make_unique<OpenSpout>(Vector2(), Vector2(1, 1));
    balloon.attachToSpout(spout.get());
    balloon.objectRemoved(*spout);
    spout.reset();
    balloon.run(0.1f);
}

}
}
