// Reads the properties of objects. Values that aren't in a list stay as they are, so the properties in a
// level override the defaults in the definition.

#include "engine/core/Trigonometry.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/PropertyReading.h"

namespace Fluvo {

namespace {

// "Key" sets all legs of a motor, "Key0", "Key1"... single ones.
void readLegs(const PropertyList& properties, const char* key, float factor,
              std::vector<PathMotor::Leg>& legs, float PathMotor::Leg::*field) {
    if (properties.keyExists(key))
        for (PathMotor::Leg& leg : legs)
            leg.*field = properties.getFloat(key) * factor;
    for (std::size_t i = 0; i < legs.size() && properties.keyExists(numbered(key, int(i))); ++i)
        legs[i].*field = properties.getFloat(numbered(key, int(i))) * factor;
}

}

void InteractiveObject::loadProperties(const PropertyList& p) {
    mProperties = p;
    mParentName = p.getString("Parent", mParentName);
    mIsInteractive = p.getInt("Interactive", mIsInteractive);
    mVelocityDamping = p.getFloat("VelDamping", mVelocityDamping);
    mAngularDamping = p.getFloat("OmegaDamping", mAngularDamping);
    mMaxDragVelocity = p.getFloat("MaxDragVelocity", mMaxDragVelocity);
    mIsDraggable = p.getInt("Draggable", mIsDraggable);
    mIsMute = p.getInt("Mute", mIsMute);
    mGravityScale = p.getFloat("GravityScale", mGravityScale);
    mFluidsCollide = p.getInt("FluidsCollide", mFluidsCollide);
    mAvoidSignOnShortEdge = p.getBool("UseShortEdgeForAvoidItSign", mAvoidSignOnShortEdge);
    mGearIndex = p.getInt("GearIndex", mGearIndex);
    mClearsSoil = p.getInt("ClearMaterialGrid", mClearsSoil);
    mWindCollision = p.getInt("WindCollision", mWindCollision) == 1;
    mIsPowerup = p.getBool("IsPowerup", mIsPowerup);
    mPulses = !p.getInt("NoPulse", !mPulses);

    _readBinding(p);
    _readMotor(p);
    _readSwitchBehavior(p);
    if (p.getInt("IgnoreVacuum") == 1)
        mWind.drop(mShapes);
    else if (mWind.readProperties(p))
        mWind.build(mShapes, getWorldPosition2D());
    _readTimers(p);
    if (p.keyExists("MotorOn"))
        setMotorOn(p.getInt("MotorOn") != 0);
    _readPumps(p);
    for (int index : readNumbers(p, "TouchSprites"))
        mTouchSprites.insert(index);
}

void InteractiveObject::_readBinding(const PropertyList& p) {
    if (p.keyExists("PinOffset")) {
        mBinding = Binding::Pin;
        mPin.point = getWorldPosition2D() + p.getVector2("PinOffset") * getLocalScale2D();
        mPin.arm = getWorldPosition2D() - mPin.point;
        mPin.angleOffset = getLocalAngle();
        mPin.minimum = p.getFloat("PinMinAngle", -90) * Tessaro::kDegree;
        mPin.maximum = p.getFloat("PinMaxAngle", 90) * Tessaro::kDegree;
    }
    if (p.keyExists("PathPos0")) {
        mBinding = Binding::Path;
        const Vector2 base = p.getInt("PathIsGlobal") ? Vector2() : getWorldPosition2D();
        mPath.points.clear();
        for (int i = 0; p.keyExists(numbered("PathPos", i)); ++i)
            mPath.points.push_back(base + p.getVector2(numbered("PathPos", i)) * getWorldScale2D());
    }
    mPath.isClosed = p.getInt("PathIsClosed", mPath.isClosed);
}

void InteractiveObject::_readMotor(const PropertyList& p) {
    const PathMotor::Leg last = mMotor.legs.back();
    mMotor.legs.resize(mPath.points.size() + 1, last);   // legs that the definition has set keep their values
    readLegs(p, "MotorMoveSpeed", 1, mMotor.legs, &PathMotor::Leg::moveSpeed);
    readLegs(p, "MotorWaitTime", 1, mMotor.legs, &PathMotor::Leg::waitTime);
    readLegs(p, "MotorTurnSpeed", Tessaro::kDegree, mMotor.legs, &PathMotor::Leg::turnSpeed);
    readLegs(p, "MotorWaitTurn", Tessaro::kDegree, mMotor.legs, &PathMotor::Leg::waitTurn);
    mMotor.brokenFactor = p.getFloat("BrokenMotorSpeedMultiplier", 2.5f);
    // "MotorPingPong" and "MotorBreakable" exclude each other: the one that is read last counts.
    if (p.keyExists("MotorPingPong")) {
        mMotor.isPingPong = p.getInt("MotorPingPong");
        mMotor.isBreakable = mMotor.isBreakable && !mMotor.isPingPong;
    }
    if (p.keyExists("MotorBreakable")) {
        mMotor.isBreakable = p.getInt("MotorBreakable");
        mMotor.isPingPong = mMotor.isPingPong && !mMotor.isBreakable;
    }
    if (mIsMotorRunning && !p.keyExists("SwitchBehavior") && !p.keyExists("DegreesPerSecond"))
        mMotor.startAtNearestSegment(mPath, _pose(), getLocalScale2D());
}

void InteractiveObject::_readSwitchBehavior(const PropertyList& p) {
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
        mRotor.reach = p.getFloat("MaxRelativeAngle") * Tessaro::kDegree * (mRotor.speed < 0 ? -1.0f : 1.0f);
        mRotor.factor = -1;
    } else {
        return;
    }
    mIsMotorRunning = true;
}

void InteractiveObject::_readTimers(const PropertyList& p) {
    for (int i = 0; p.keyExists(numbered("Timer", i)); ++i) {
        const Vector2 timer = p.getVector2(numbered("Timer", i));
        if (mTimers.empty())
            mIsOn = timer.x > 0.5f;
        mTimers.push_back({timer.x > 0.5f, timer.y});
    }
}

void InteractiveObject::_readPumps(const PropertyList& p) {
    const std::vector<int> indices = readNumbers(p, "PumpIndices");
    for (int i = 0; i < int(indices.size()); ++i) {
        const bool isBehind = p.getInt(numbered("PumpIsBG", i)) == 1;
        mSprites.addPump(*this, isBehind ? ObjectSprites::Background : ObjectSprites::Foreground,
                         indices[std::size_t(i)], p.getVector2(numbered("PumpOffset", i)));
    }
}

}
