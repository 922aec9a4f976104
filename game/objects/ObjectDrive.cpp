/*
 * Moves an object by itself and holds it on its path or pin. readProperties() sets up the binding,
 * the motor and the reaction to switches, and may be called again with another list, which changes
 * only what it contains. setOn() counts the switches and turns their state into mIsRunning, the
 * factor of the rotor or the direction of the motor. run() then makes one step with the rotor if
 * it has a speed, otherwise with the motor. hold() corrects a pose that something else has
 * changed.
 */
#include "game/objects/ObjectDrive.h"

#include "engine/core/PropertyList.h"
#include "engine/core/Trigonometry.h"
#include "engine/scene/Node.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Fluvo {

using Tessaro::PropertyList;

namespace {

Pose poseOf(const Tessaro::Node& object) { return {object.getWorldPosition2D(), object.getWorldAngle()}; }

// "Key" sets all legs of a motor, "Key0", "Key1"... single ones.
void readLegs(const PropertyList& properties, const char* key, float factor,
              std::vector<PathMotor::Leg>& legs, float PathMotor::Leg::*field) {
    // The common value comes first, so that numbered ones can override it: with three legs,
    // "MotorMoveSpeed" 10 and "MotorMoveSpeed0" 20 give 20, 10, 10.
    if (properties.keyExists(key))
        for (PathMotor::Leg& leg : legs)
            leg.*field = properties.getFloat(key) * factor;
    // Stops at the first gap: without "Key0", a "Key1" has no effect.
    for (std::size_t i = 0; i < legs.size() && properties.keyExists(numbered(key, int(i))); ++i)
        legs[i].*field = properties.getFloat(numbered(key, int(i))) * factor;
}

}

// The binding must be read first, since the motor gets its number of legs from the path.
void ObjectDrive::readProperties(const PropertyList& p, const Tessaro::Node& object) {
    _readBinding(p, object);
    _readMotor(p, object);
    _readSwitchBehavior(p);
}

void ObjectDrive::_readBinding(const PropertyList& p, const Tessaro::Node& object) {
    const Vector2 here = object.getWorldPosition2D();
    if (p.keyExists("PinOffset")) {
        mBinding = Binding::Pin;
        mPin.point = here + p.getVector2("PinOffset") * object.getLocalScale2D();
        // The arm leads from the pin to the object. At (10, 5) with scale 1, an offset of (3, 0)
        // puts the pin at (13, 5) and makes the arm (-3, 0).
        mPin.arm = here - mPin.point;
        mPin.angleOffset = object.getLocalAngle();
        mPin.minimum = p.getFloat("PinMinAngle", -90) * Tessaro::kDegree;
        mPin.maximum = p.getFloat("PinMaxAngle", 90) * Tessaro::kDegree;
    }
    if (p.keyExists("PathPos0")) {
        mBinding = Binding::Path;
        // Points are relative to the object unless the path is global; both kinds are scaled. At
        // (10, 5) with scale 2, (1, 0) becomes (12, 5), or (2, 0) if global.
        const Vector2 base = p.getInt("PathIsGlobal") ? Vector2() : here;
        // A list with "PathPos0" replaces the whole path. If it also has a pin, the path wins.
        mPath.points.clear();
        for (int i = 0; p.keyExists(numbered("PathPos", i)); ++i)
            mPath.points.push_back(base + p.getVector2(numbered("PathPos", i)) * object.getWorldScale2D());
    }
    mPath.isClosed = p.getInt("PathIsClosed", mPath.isClosed);
}

void ObjectDrive::_readMotor(const PropertyList& p, const Tessaro::Node& object) {
    // New legs copy the last one. There is one leg more than points, so the list is never empty
    // after this, and back() works in the next reading.
    const PathMotor::Leg last = mMotor.legs.back();
    mMotor.legs.resize(mPath.points.size() + 1, last);   // legs that the definition has set keep their values
    readLegs(p, "MotorMoveSpeed", 1, mMotor.legs, &PathMotor::Leg::moveSpeed);
    readLegs(p, "MotorWaitTime", 1, mMotor.legs, &PathMotor::Leg::waitTime);
    readLegs(p, "MotorTurnSpeed", Tessaro::kDegree, mMotor.legs, &PathMotor::Leg::turnSpeed);
    readLegs(p, "MotorWaitTurn", Tessaro::kDegree, mMotor.legs, &PathMotor::Leg::waitTurn);
    mMotor.brokenFactor = p.getFloat("BrokenMotorSpeedMultiplier", mMotor.brokenFactor);
    // "MotorPingPong" and "MotorBreakable" exclude each other: the one that is read last counts.
    if (p.keyExists("MotorPingPong")) {
        mMotor.isPingPong = p.getInt("MotorPingPong");
        mMotor.isBreakable = mMotor.isBreakable && !mMotor.isPingPong;
    }
    // If a list sets both to 1, the motor ends up breakable and without ping-pong. A 0 leaves the
    // other flag alone.
    if (p.keyExists("MotorBreakable")) {
        mMotor.isBreakable = p.getInt("MotorBreakable");
        mMotor.isPingPong = mMotor.isPingPong && !mMotor.isBreakable;
    }
    if (mIsRunning && !p.keyExists("SwitchBehavior") && !p.keyExists("DegreesPerSecond"))
        mMotor.startAtNearestSegment(mPath, poseOf(object), object.getWorldScale2D());
}

void ObjectDrive::_readSwitchBehavior(const PropertyList& p) {
    // Any speed but 0 makes run() use the rotor instead of the path.
    if (p.keyExists("DegreesPerSecond"))
        mRotor.speed = p.getFloat("DegreesPerSecond") * Tessaro::kDegree;
    mRotor.backwards = p.getFloat("BackwardsSpeedMultiplier", mRotor.backwards);
    const std::string behavior = p.getString("SwitchBehavior");
    if (behavior == "Pause") {
        mSwitchBehavior = SwitchBehavior::Pause;
    } else if (behavior == "ReverseDirection") {
        mSwitchBehavior = SwitchBehavior::ReverseDirection;
    } else if (behavior == "Gravity") {
        mSwitchBehavior = SwitchBehavior::Gravity;
        mRotor.isLimited = true;
        mRotor.reference = mRestAngle;
        // A flap starts in its switched-off state; setOn() makes the factor 1.
        mRotor.factor = -1;
    }
    if (isFlap()) {   // the level may change the angle or the speed that the definition has set
        if (p.keyExists("MaxRelativeAngle"))
            mRotor.reach = p.getFloat("MaxRelativeAngle") * Tessaro::kDegree;
        // The reach takes the sign of the speed: 90 degrees at -45 degrees a second become -90.
        mRotor.reach = std::copysign(mRotor.reach, mRotor.speed);
    }
    // These behaviors run without a switch. A list that names no behavior must not restart a drive
    // that a switch has paused.
    if (!behavior.empty() && mSwitchBehavior != SwitchBehavior::Motor)
        mIsRunning = true;
}

void ObjectDrive::setOn(bool on, const Tessaro::Node& object, bool canFall) {
    // Levels with "MotorOn" 0 turn the object off although no switch was on.
    mSwitchedOn = std::max(mSwitchedOn + (on ? 1 : -1), 0);
    // Only the last release counts: with two switches on, the first release leaves 1 and returns
    // below, the second gives 0 and takes effect.
    const bool isReleased = !on && mSwitchedOn < 1;
    if (!on && !isReleased)
        return;
    switch (mSwitchBehavior) {
    case SwitchBehavior::Pause:
        mRotor.factor = on ? 0.0f : 1.0f;
        mIsRunning = !on;
        break;
    case SwitchBehavior::Gravity:
    case SwitchBehavior::ReverseDirection:
        // On gives 1 for a flap but -1 for a reversing rotor; off gives the opposite.
        mRotor.factor = on == isFlap() ? 1.0f : -1.0f;
        break;
    case SwitchBehavior::Motor:
        // A gate that is open while its button is pressed goes back when the button is released.
        const bool returns = mMotor.isBreakable && !mMotor.isPingPong && mRotor.speed == 0;
        if (returns)
            mMotor.run(on);
        // After a release, a returning gate has to keep running to get back, but only if it has
        // ever started.
        const bool runs = on || (returns && mMotor.hasStarted());
        if (runs && !mIsRunning && canFall)
            mMotor.startAtNearestSegment(mPath, poseOf(object), object.getWorldScale2D());
        mIsRunning = runs;
        break;
    }
}

// A flap keeps running when it is off, so only its factor tells.
bool ObjectDrive::isTurnedOff() const { return isFlap() ? mRotor.factor < 0 : !mIsRunning; }

ObjectDrive::Event ObjectDrive::run(Pose& pose, Vector2 scale, float dt) {
    if (!mIsRunning)
        return Event::Off;
    if (mRotor.speed != 0) {
        const bool isFree = mRotor.turn(pose.angle, dt);
        // The exchange yields the state of the step before, so FallsShut is reported once: Turns,
        // FallsShut, then Rests.
        const bool hasTurned = std::exchange(mIsTurning, isFree && mRotor.factor != 0);
        return isFree ? Event::Turns : hasTurned ? Event::FallsShut : Event::Rests;
    }
    if (!mMotor.hasStarted())
        mMotor.startAtNearestSegment(mPath, pose, scale);
    if (!mMotor.hasStarted())
        return Event::Off;
    const PathMotor::Event event = mMotor.step(mPath, pose, scale, dt);
    // This step still counts as Rests; the next ones give Off until the drive is started again.
    if (event == PathMotor::Event::Stopped)
        mIsRunning = false;
    return event == PathMotor::Event::Hit      ? Event::Hits
           : event == PathMotor::Event::Moving ? Event::Moves
                                               : Event::Rests;
}

void ObjectDrive::hold(Pose& pose, Vector2& velocity) const {
    if (mBinding == Binding::Pin)
        mPin.hold(pose, velocity);
    else if (mBinding == Binding::Path)
        holdOnPath(mPath, pose, velocity);
}

// Turns path and pin by 180 degrees around the centre: with centre (10, 5), the point (12, 5) goes
// to (8, 5). The motor starts again because its progress belonged to the old points.
void ObjectDrive::mirrorPath(Vector2 centre) {
    for (Vector2& point : mPath.points)
        point = centre * 2 - point;
    mMotor.startAgain();
    mPin.point = centre * 2 - mPin.point;
    mPin.arm = -mPin.arm;
}

AABB ObjectDrive::findSweptArea(Vector2 position, const AABB& body, bool isDraggable) const {
    constexpr float kAnywhere = 1000;
    const auto around = [](const AABB& box, float reach) {
        return AABB(box.min - Vector2(reach, reach), box.max + Vector2(reach, reach));
    };
    if (mRotor.speed != 0)
        return around({position, position},
                      std::max(distance(position, body.min), distance(position, body.max)));
    // On a path, the body is placed at each point, and the box around all of them also covers the
    // ways between. On a pin, a finger can move the object at most to the opposite side of the
    // circle, two arms away.
    AABB area;
    if (mBinding == Binding::Path)
        for (const Vector2 point : mPath.points) {
            area.expandToInclude(body.min + point - position);
            area.expandToInclude(body.max + point - position);
        }
    else if (isDraggable)
        area = around(body, mBinding == Binding::Pin ? 2 * mPin.arm.length() : kAnywhere);
    return area;
}

float ObjectDrive::getMoveSpeed() const {
    float speed = 0;
    // Looks at all legs, not just the current one: 10, 25 and 0 give 25.
    for (const PathMotor::Leg& leg : mMotor.legs)
        speed = std::max(speed, leg.moveSpeed);
    return speed;
}

}
