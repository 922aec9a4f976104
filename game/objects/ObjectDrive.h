#pragma once

#include "engine/core/AABB.h"
#include "game/objects/ObjectMotion.h"

namespace Tessaro {
class Node;
class PropertyList;
}

namespace Fluvo {

using Tessaro::AABB;

// What moves an object by itself: a motor that drives it along a path, or a rotor that turns it. The path, or
// a pin, also holds the object when something else pushes it.
class ObjectDrive {
public:
    // Off: there is nothing that could move the object. Moves: it is on its path. Hits: it was pushed away
    // from the end of its path, and is back there. FallsShut: it has turned as far as it can.
    enum class Event { Off, Rests, Turns, Moves, Hits, FallsShut };

    explicit ObjectDrive(float restAngle) : mRestAngle(restAngle) {}

    void readProperties(const Tessaro::PropertyList& properties, const Tessaro::Node& object);
    // Called by switches; each call with true needs one with false. `canFall`: gravity may have moved the
    // object.
    void setOn(bool on, const Tessaro::Node& object, bool canFall);
    Event run(Pose& pose, Vector2 scale, float dt);
    void hold(Pose& pose, Vector2& velocity) const;
    void breakDown() { mMotor.breakDown(); }
    void mirrorPath(Vector2 centre);   // also its pin

    bool isRunning() const { return mIsRunning; }
    bool isTurnedOff() const;                               // only a switch can start it
    bool isSwitchedOn() const { return mSwitchedOn > 0; }   // by at least one switch
    bool isBound() const { return mBinding != Binding::None; }
    bool hasPath() const { return mBinding == Binding::Path; }
    bool isFlap() const { return mSwitchBehavior == SwitchBehavior::Gravity; }

    // The area that the object can get to; invalid if it can't move.
    AABB findSweptArea(Vector2 position, const AABB& body, bool isDraggable) const;
    float getTurnSpeed() const { return mRotor.speed; }   // radians a second
    float getMoveSpeed() const;                           // the highest on its path; units a second, unscaled

private:
    enum class Binding { None, Path, Pin };
    enum class SwitchBehavior { Motor, Pause, ReverseDirection, Gravity };

    void _readBinding(const Tessaro::PropertyList& properties, const Tessaro::Node& object);
    void _readMotor(const Tessaro::PropertyList& properties, const Tessaro::Node& object);
    void _readSwitchBehavior(const Tessaro::PropertyList& properties);

    Binding mBinding = Binding::None;
    Pin mPin;
    Path mPath;
    PathMotor mMotor;
    Rotor mRotor;
    bool mIsRunning = false;
    bool mIsTurning = false;   // mRotor turned the object in the last step
    SwitchBehavior mSwitchBehavior = SwitchBehavior::Motor;
    int mSwitchedOn = 0;   // number of switches that are on
    float mRestAngle;      // the angle at which the object was placed
};

}
