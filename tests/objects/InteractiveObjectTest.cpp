/*
 * Runs a bare object without a level and checks how its properties move it, turn it, blow and push
 * fluid. The constructor takes the properties of the object's definition; a later loadProperties()
 * stands for those of the level, which are laid over them. Time passes only in run(), in fixed
 * steps, so places follow from speed times seconds. The tolerances leave room for a few steps, as
 * a motor may lose part of one at a corner or a stop.
 */
#include "game/objects/InteractiveObject.h"

#include "game/ground/FluidSimulation.h"

#include <gtest/gtest.h>

#include <utility>

namespace Fluvo {
namespace {

constexpr float kStep = 1 / 60.0f;

// A square from -1 to 1, which becomes shape 0. The shapes are refreshed after the properties are
// loaded, so wind that these define has its shape from the start.
struct Plain : InteractiveObject {
    explicit Plain(const PropertyList& properties = {}, Vector2 position = {})
        : InteractiveObject(ObjectType::Plain, position, {1, 1}) {
        shapes().add({{-1, 1}, {1, 1}, {1, -1}, {-1, -1}});
        loadProperties(properties);
        refreshShapes(true);
    }
    void run(float seconds) {
        // The half rounds to the nearest number of steps. Without it, 0.5 seconds could become 29
        // steps instead of 30 through the error of the division.
        for (int i = 0; i < int(seconds / kStep + 0.5f); ++i)
            update(kStep);
    }
};

TEST(InteractiveObject, FluidSlidesAlongItsEdges) {
    Plain block;
    FluidSimulation fluid(Tessaro::AABB({-20, -20}, {20, 20}));
    // The last argument is the place before: the drop came from (0.3, 1.2) and moved by (0.2,
    // -0.3) through the upper edge.
    const int drop = fluid.addParticleToKind(kWater, {0.5f, 0.9f}, {0.3f, 1.2f});
    ASSERT_EQ(block.shapes().findContaining(fluid.position(drop)), 0);
    EXPECT_FALSE(block.handleParticle(fluid, drop, 0));
    // It is put back on the edge at y = 1. Its sideways 0.2 stays, and of the downward 0.3 a
    // twentieth comes back upward.
    EXPECT_NEAR(fluid.position(drop).y, 1, 1e-5);
    EXPECT_NEAR(fluid.position(drop).x - fluid.previous(drop).x, 0.2f, 1e-5);
    EXPECT_NEAR(fluid.position(drop).y - fluid.previous(drop).y, 0.05f * 0.3f, 1e-5);
}

TEST(InteractiveObject, APingPongMotorFollowsThePathAndReturns) {
    Plain lift({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(0, 2)},
                {"PathPos2", Vector2(2, 2)},
                {"MotorMoveSpeed", 2.0f},
                {"MotorPingPong", 1},
                {"MotorOn", 1}});
    // At speed 2, each half second covers one unit. The path is four units long, so the lift turns
    // after the fourth station and again at the eighth.
    const Vector2 stations[] = {{0, 1}, {0, 2}, {1, 2}, {2, 2}, {1, 2}, {0, 2}, {0, 1}, {0, 0}, {0, 1}};
    for (Vector2 station : stations) {
        lift.run(0.5f);
        EXPECT_LT(distance(lift.getWorldPosition2D(), station), 0.2f) << station.x << " " << station.y;
    }
}

TEST(InteractiveObject, AnExplosionMakesAMotorRunBackFaster) {
    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 2.0f},
                {"MotorBreakable", 1},
                {"MotorOn", 1}});
    gate.run(2);
    // This blast doesn't break the motor, which goes on from 4 to 5.
    gate.blasted(false);
    gate.run(0.5f);
    EXPECT_NEAR(gate.getWorldPosition2D().x, 5, 0.1f);
    // Half a second back from 5 to 2.5 is speed 5, so a broken motor runs 2.5 times as fast by
    // default. The second blast must not multiply it again.
    gate.blasted(true);
    gate.blasted(true);
    gate.run(0.5f);
    EXPECT_NEAR(gate.getWorldPosition2D().x, 2.5f, 0.1f);
    // Would reach -2.5 at that speed, but the path ends at 0.
    gate.run(1);
    EXPECT_NEAR(gate.getWorldPosition2D().x, 0, 0.1f);
}

TEST(InteractiveObject, AGateGoesBackWhenItsButtonIsReleased) {
    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 2.0f},
                {"MotorBreakable", 1}});
    gate.loadProperties({{"Mute", 1}});   // doesn't set the speed, which stays as it is
    gate.setMotorOn(true);
    gate.run(2);
    EXPECT_NEAR(gate.getWorldPosition2D().x, 4, 0.1f);
    gate.setMotorOn(false);
    // Needs 2 of the 3 seconds for the way back from 4.
    gate.run(3);
    EXPECT_NEAR(gate.getWorldPosition2D().x, 0, 0.1f);
}

TEST(InteractiveObject, AGateThatWaitsGoesBackFromWhereItIs) {
    // The speed and the wait come from the definition, the path from the level, and they must work
    // together.
    Plain gate({{"MotorMoveSpeed", 2.0f}, {"MotorWaitTime", 1.0f}, {"MotorBreakable", 1}});
    gate.loadProperties({{"PathPos0", Vector2(0, 0)},
                         {"PathPos1", Vector2(4, 0)},
                         {"PathPos2", Vector2(8, 0)},
                         {"MotorOn", 0}});
    const struct {
        bool on;
        float seconds, place;
    } kPresses[] = {{false, 2, 0},     // it was never opened
                    {true, 0.5f, 0},   // waits at the start
                    {false, 2, 0},     // can't go further back
                    {true, 2, 2},      // moves after its wait
                    {true, 1.5f, 4},   // waits again
                    {false, 2, 1},     // goes back from there
                    {true, 5, 8}};     // goes on to the end
    bool isPressed = false;
    for (const auto& press : kPresses) {
        // Calls setMotorOn() only when the button changes, as a held button doesn't press again.
        // The first row therefore makes no call.
        if (press.on != std::exchange(isPressed, press.on))
            gate.setMotorOn(press.on);
        gate.run(press.seconds);
        EXPECT_NEAR(gate.getWorldPosition2D().x, press.place, 0.1f) << press.on << press.seconds;
    }
}

TEST(InteractiveObject, AGateThatTurnsWhileItWaitsStaysWhereItArrives) {
    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 10.0f},
                {"MotorWaitTime", 0.5f},
                {"MotorWaitTurn", 90.0f},
                {"MotorBreakable", 1}});
    // Repeated, because a small shift from turning would add up over the presses. Four seconds are
    // enough for the way, which takes one, and for the waits at both ends.
    for (int press = 0; press < 3; ++press) {
        gate.setMotorOn(true);
        gate.run(4);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 10, 0.2f) << press;
        gate.setMotorOn(false);
        gate.run(4);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 0, 0.2f) << press;
    }
}

TEST(InteractiveObject, AMotorWithoutSpeedStandsStill) {
    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 0.0f},
                {"MotorOn", 1}});
    gate.run(4);
    // Also fails if a division by the speed made the place not a number, since that is near
    // nothing.
    EXPECT_NEAR(gate.getWorldPosition2D().x, 0, 0.1f);
    EXPECT_NEAR(gate.getWorldAngle(), 0, 0.1f);
}

TEST(InteractiveObject, AHeavyGateOpensAndClosesAsOftenAsItsButtonIsPressed) {
    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 2.0f},
                {"MotorBreakable", 1},
                {"GravityScale", 0.5f}});
    // The weight must not change the speed: 2 seconds make 4 units both up and down the path. The
    // longer runs would go past the ends, at 12 and -2, and must stop there. The rounds after the
    // first show that reaching an end doesn't use up the motor.
    for (int press = 0; press < 3; ++press) {
        gate.setMotorOn(true);
        gate.run(2);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 4, 0.1f) << press;
        gate.run(4);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 10, 0.1f) << press;
        gate.setMotorOn(false);
        gate.run(2);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 6, 0.1f) << press;
        gate.run(4);
        EXPECT_NEAR(gate.getWorldPosition2D().x, 0, 0.1f) << press;
    }
}

TEST(InteractiveObject, TheLevelReplacesOnlyWhatItNames) {
    // A timer holds a state and its seconds. The definition starts with 5 seconds on, the level
    // with 1 second off and 1 second on.
    Plain fan({{"VacuumOn", 1}, {"Timer0", Vector2(1, 5)}, {"Timer1", Vector2(0, 5)}});
    fan.loadProperties({{"Timer0", Vector2(0, 1)}, {"Timer1", Vector2(1, 1)}});
    // Looks at 0.5, 1.5 and 2.5 seconds, in the middle of each phase; the third shows that the
    // timers start over.
    for (const bool isOn : {false, true, false}) {
        fan.run(0.5f);
        EXPECT_EQ(fan.wind().isOn(), isOn);
        fan.run(0.5f);
    }

    Plain gate({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"MotorMoveSpeed", 2.0f},
                {"MotorBreakable", 1},
                {"BrokenMotorSpeedMultiplier", 4.0f},
                {"MotorOn", 1}});
    // Names neither speed nor multiplier, so both must stay.
    gate.loadProperties({{"Mute", 1}});
    gate.run(4);
    gate.blasted(true);
    gate.run(0.5f);
    // The gate was at 8 and ran back half a second at 2 * 4 = 8. With the default multiplier it
    // would be at 5.5, outside the tolerance.
    EXPECT_NEAR(gate.getWorldPosition2D().x, 4, 0.2f);
}

TEST(InteractiveObject, WindInTheLevelReplacesThatInTheDefinition) {
    Plain fan({{"VacuumMaxD", 10.0f}, {"VacuumMinAngle", -10.0f}, {"VacuumMaxAngle", 10.0f}});
    // Straight up is 90 degrees, outside the wind of the definition.
    EXPECT_LT(fan.shapes().findContaining({0, 5}), 0);
    fan.loadProperties({{"VacuumMinAngle", 80.0f}, {"VacuumMaxAngle", 100.0f}});
    // The new angles need new shapes. The count stays 2, the square and the wind, so the old wind
    // is replaced and not kept beside the new one.
    fan.refreshShapes(true);
    EXPECT_EQ(fan.shapes().count(), 2);
    EXPECT_EQ(fan.shapes().findContaining({0, 5}), fan.wind().shape());
}

TEST(InteractiveObject, ATrapdoorOpensAsFarAsTheLevelSays) {
    // The definition turns the other way and further, so each value that isn't replaced would show
    // in the angle.
    Plain flap({{"SwitchBehavior", "Gravity"}, {"DegreesPerSecond", 200.0f}, {"MaxRelativeAngle", 90.0f}});
    flap.loadProperties({{"DegreesPerSecond", -90.0f}, {"MaxRelativeAngle", 60.0f}});
    flap.setMotorOn(true);
    flap.run(2);
    // -60 degrees: the limit has no sign and applies in the direction of the speed. It is reached
    // after two thirds of a second.
    EXPECT_NEAR(flap.getWorldAngle(), -1.0472f, 0.01f);
    flap.setMotorOn(false);
    flap.run(2);
    EXPECT_NEAR(flap.getWorldAngle(), 0, 0.01f);
}

TEST(InteractiveObject, WaitsForBothSwitchesThatPauseIt) {
    // With "Pause", a switch that is on stops the motor, so MotorOn 0 means that the wheel turns.
    Plain wheel({{"DegreesPerSecond", 90.0f}, {"SwitchBehavior", "Pause"}, {"MotorOn", 0}});
    wheel.run(1);
    EXPECT_NEAR(wheel.getWorldAngle(), 1.5708f, 0.01f);
    // Two buttons are pressed and one is released, so the wheel must still stand at 90 degrees.
    // Only the second release lets it turn on to 180.
    wheel.setMotorOn(true);
    wheel.setMotorOn(true);
    wheel.setMotorOn(false);
    wheel.run(1);
    EXPECT_NEAR(wheel.getWorldAngle(), 1.5708f, 0.01f);
    wheel.setMotorOn(false);
    wheel.run(1);
    EXPECT_NEAR(wheel.getWorldAngle(), 3.1416f, 0.01f);
}

TEST(InteractiveObject, StaysPausedWhenTheLevelChangesItsSpeed) {
    Plain lift({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(10, 0)},
                {"SwitchBehavior", "Pause"},
                {"MotorOn", 1}});
    // Setting a speed must not start the motor, which is paused from the beginning by MotorOn 1.
    lift.loadProperties({{"MotorMoveSpeed", 3.0f}});
    lift.run(1);
    EXPECT_NEAR(lift.getWorldPosition2D().x, 0, 0.01f);
    lift.setMotorOn(false);
    lift.run(1);
    // The speed of the level counts once the pause ends: 3 units in a second.
    EXPECT_NEAR(lift.getWorldPosition2D().x, 3, 0.1f);
}

TEST(InteractiveObject, MovesInTheSameWayWhenCarried) {
    Plain raft({}, {5, 5}), cog({{"DegreesPerSecond", 90.0f}, {"MotorOn", 1}}, {5, 5});
    Plain lift({{"PathPos0", Vector2(0, 0)}, {"PathPos1", Vector2(9, 0)}, {"MotorOn", 1}}, {7, 5});
    raft.setLocalAngle(1);
    raft.setLocalScale(Vector2(0.5f, 0.5f));
    for (Plain* load : {&cog, &lift}) {
        // Taken before the load becomes a child, as its place is then read in the raft's turned
        // and halved frame.
        const Vector2 place = raft.worldToLocal(load->getWorldPosition2D());
        raft.addChild(load);
        load->setLocalPosition(place);
        // Makes up for the raft's half, so the load has its own size again.
        load->setLocalScale(Vector2(2, 2));
        load->run(1);
    }
    // The raft's turn of 1 is added to the cog's own quarter turn.
    EXPECT_NEAR(cog.getWorldAngle(), 1 + 1.5708f, 0.01f);
    EXPECT_LT(distance(cog.getWorldPosition2D(), {5, 5}), 0.01f);
    // The lift moves one unit along the x axis of the world, from 7 to 8. Neither the angle nor
    // the scale of the raft changes its path.
    EXPECT_LT(distance(lift.getWorldPosition2D(), {8, 5}), 0.05f);
}

TEST(InteractiveObject, FollowsTheFingerOnATurnedRaft) {
    Plain raft, load({{"Draggable", 1}});
    // A quarter turn: if the finger's place were used in the raft's frame, the load would go off
    // at a right angle.
    raft.setLocalAngle(1.5708f);
    raft.addChild(&load);
    load.touchDown({0, 0});
    load.touchMoved({0, 0}, {0, 0});
    load.touchMoved({6, 2}, {0, 0});
    load.run(1);
    EXPECT_LT(distance(load.getWorldPosition2D(), {6, 2}), 0.1f);
}

TEST(InteractiveObject, AHeavyLiftRunsTheOtherWayInUpsideDownLevels) {
    Plain lift({{"PathPos0", Vector2(0, 0)},
                {"PathPos1", Vector2(0, 9)},
                {"MotorMoveSpeed", 4.0f},
                {"GravityScale", 1.0f},
                {"MotorOn", 1}});
    // The end of the path moves from 9 to -9, so a second at speed 4 leads to -4 in spite of the
    // weight.
    lift.mirrorPath();
    lift.run(1);
    EXPECT_NEAR(lift.getWorldPosition2D().y, -4, 0.1f);
}

TEST(InteractiveObject, SwingsOnAPinWithinItsLimits) {
    for (const float up : {1.0f, -1.0f}) {   // also in upside-down levels
        Plain lamp({{"PinOffset", Vector2(0, 3)},
                    {"PinMinAngle", -30.0f},
                    {"PinMaxAngle", 30.0f},
                    {"Draggable", 1}});
        if (up < 0)
            lamp.mirrorPath();
        lamp.touchDown({0, 0});
        lamp.touchMoved({0, 0}, {0, 0});
        // Far to the side at the height of the pin, which would pull the lamp to 90 degrees if it
        // had no limit.
        lamp.touchMoved(Vector2(50, 3) * up, {0, 0});
        lamp.run(1);
        // 30 degrees. The centre hangs 3 from the pin, so it moves sideways by 3 * sin(30°) = 1.5.
        // Upside down, the pin is below and the finger on the other side, which gives the same
        // angle but the opposite x.
        EXPECT_NEAR(lamp.getWorldAngle(), 0.5236f, 0.001f) << up;
        EXPECT_NEAR(lamp.getWorldPosition2D().x, 1.5f * up, 0.001f) << up;
    }
}

TEST(InteractiveObject, SucksFluidInUntilItIsSwitchedOff) {
    Plain fan({{"VacuumMaxD", 10.0f}, {"VacuumOn", 1}});
    // The square and the area of the wind.
    ASSERT_EQ(fan.shapes().count(), 2);
    FluidSimulation fluid(Tessaro::AABB({-20, -20}, {20, 20}));
    // Both places are the same, so the drop is at rest and any force on it comes from the wind.
    const int drop = fluid.addParticleToKind(kWater, {5, 0}, {5, 0});
    ASSERT_EQ(fan.shapes().findContaining({5, 0}), fan.wind().shape());
    fan.handleParticle(fluid, drop, fan.wind().shape());
    EXPECT_LT(fluid.force(drop).x, -10);
    // Cleared, so that the last check sees only what the fan does after it is off.
    fluid.force(drop) = {};
    fan.setMotorOn(true);
    fan.setMotorOn(true);
    fan.setMotorOn(false);
    EXPECT_TRUE(fan.wind().isOn()) << "its other button is still pressed";
    fan.setMotorOn(false);
    fan.handleParticle(fluid, drop, fan.wind().shape());
    EXPECT_EQ(fluid.force(drop), Vector2());
}

}
}
