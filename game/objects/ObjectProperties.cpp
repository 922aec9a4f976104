// Reads the properties of objects. Values that aren't in a list stay as they are, so the properties in a
// level override the defaults in the definition.

#include "game/objects/InteractiveObject.h"
#include "game/objects/PropertyReading.h"

namespace Fluvo {

// Each present value is passed as its own default, so a second call with the level's list changes
// only the keys in that list. mProperties is the exception: it holds the latest list alone.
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
    mIsPowerup = p.getBool("IsPowerup", mIsPowerup);
    // The key has the opposite sense of the field. Both negations are needed so that a missing key
    // gives back mPulses unchanged.
    mPulses = !p.getInt("NoPulse", !mPulses);

    mDrive.readProperties(p, *this);
    if (p.getInt("IgnoreVacuum") == 1)
        mWind.drop(mShapes);
    else if (mWind.readProperties(p))
        mWind.build(mShapes, getWorldPosition2D());
    _readTimers(p);
    // Without the key the motor isn't touched, so a later list can't switch off by accident what
    // an earlier one started.
    if (p.keyExists("MotorOn"))
        setMotorOn(p.getInt("MotorOn") != 0);
    _readPumps(p);
    for (int index : readNumbers(p, "TouchSprites"))
        mTouchSprites.insert(index);
}

// Reads Timer0, Timer1 and so on up to the first gap: with 0, 1 and 3 present, only two are read.
// A list with any timers replaces the old ones as a whole.
void InteractiveObject::_readTimers(const PropertyList& p) {
    std::vector<Timer> timers;
    for (int i = 0; p.keyExists(numbered("Timer", i)); ++i) {
        const Vector2 timer = p.getVector2(numbered("Timer", i));
        timers.push_back({timer.x > 0.5f, timer.y});
    }
    if (timers.empty())
        return;
    mTimers = std::move(timers);
    // The new list may be shorter than the old one: position 3 in a list of 2 becomes 1. The
    // return above keeps this from dividing by zero.
    mTimer %= mTimers.size();
    mIsOn = mTimers[mTimer].isOn;
}

// The number in the other keys is the position in PumpIndices, not the sprite's index. If the list
// holds 4 and 7, PumpOffset1 belongs to sprite 7.
void InteractiveObject::_readPumps(const PropertyList& p) {
    const std::vector<int> indices = readNumbers(p, "PumpIndices");
    for (int i = 0; i < int(indices.size()); ++i) {
        const bool isBehind = p.getInt(numbered("PumpIsBG", i)) == 1;
        mSprites.addPump(*this, isBehind ? ObjectSprites::Background : ObjectSprites::Foreground,
                         indices[std::size_t(i)], p.getVector2(numbered("PumpOffset", i)));
    }
}

}
