#pragma once

#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/files/LoadStatus.h"
#include "engine/scene/Node.h"
#include "game/data/Kinds.h"
#include "game/objects/ObjectDrive.h"
#include "game/objects/ObjectShapes.h"
#include "game/objects/ObjectSprites.h"
#include "game/objects/ObjectType.h"
#include "game/objects/Wind.h"

#include <set>
#include <string>
#include <vector>

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::SharedPtr;

class FluidSimulation;
class LevelServices;
struct ObjectDefinition;
struct Prospects;

// An object in a level. It has sprites, polygons that fluid and fingers touch, and perhaps a motor. This
// class is used as it is for stones, planks and doors; other kinds of objects derive from it. The world owns
// the objects, updates and draws them, and passes touches and fluid to them.
class InteractiveObject : public Tessaro::Node {
public:
    InteractiveObject(Vector2 position, Vector2 scale, float angle = 0)
        : InteractiveObject(ObjectType::Plain, position, scale, angle) {}
    InteractiveObject(ObjectType type, Vector2 position, Vector2 scale, float angle = 0);
    ~InteractiveObject() override;

    ObjectType getType() const { return mType; }
    void setLevel(LevelServices* level) { mLevel = level; }   // null in editors and tests

    // Reads the definition, then the properties from the level, which override its defaults. An object may be
    // loaded again, to get the look of another friend.
    Tessaro::LoadStatus loadFromFile(const std::string& path, const PropertyList& levelProperties);
    // Values that aren't in the list stay as they are.
    virtual void loadProperties(const PropertyList& properties);
    const PropertyList& getProperties() const { return mProperties; }
    const std::string& getDefinitionFile() const { return mDefinitionFile; }

    virtual void update(float dt);   // one fixed step

    // drawWind() draws behind the friend's room, draw() behind the fluids, and drawLayer() in front of them.
    // The last two draw one of ObjectSprites::kLayers layers. drawOverlay() draws what is in front of all
    // objects.
    void drawWind(Tessaro::SpriteBatch& batch) const;
    virtual void draw(Tessaro::SpriteBatch& batch, int layer);
    virtual void drawLayer(Tessaro::SpriteBatch& batch, int layer);
    virtual void drawOverlay(Tessaro::SpriteBatch&) {}

    // Called for a particle inside a polygon. True: the object takes the particle, and the caller removes it.
    virtual bool handleParticle(FluidSimulation& fluid, int particle, int shape);

    virtual void touchDown(Vector2 position);
    virtual void touchMoved(Vector2 position, Vector2 previous);
    virtual void touchUp(Vector2 position);
    // The finger has left the object, but is still down.
    virtual void touchLeft(Vector2 position) { touchUp(position); }
    // True if a finger that has moved to this place still touches the object.
    virtual bool keepsFinger(Vector2) const { return mIsDraggable; }
    virtual float getTouchRadius() const { return 4.5f; }   // distance at which a finger still touches it
    void stopSinking();   // a board that sinks when no finger holds it stays where it is

    virtual void connect(InteractiveObject&) {}   // called if the level file connects two objects
    virtual void setMotorOn(bool on);   // called by switches; each call with true needs one with false
    // Called before another object is destroyed. Overrides must drop all pointers to it.
    virtual void objectRemoved(InteractiveObject&) {}

    // Called after an explosion. `isHit` is false if the object is too far away to be damaged. A bomb
    // explodes in both cases.
    virtual void blasted(bool isHit);

    virtual void addProspects(Prospects& prospects) const;   // adds what it can still do for the fluids

    bool isMute() const { return mIsMute; }
    void requestRemoval() { mRemoveRequested = true; }
    bool isRemovalRequested() const { return mRemoveRequested; }

    ObjectShapes& shapes() { return mShapes; }
    const ObjectShapes& shapes() const { return mShapes; }
    const ObjectSprites& sprites() const { return mSprites; }
    Wind& wind() { return mWind; }
    const Wind& wind() const { return mWind; }
    virtual void refreshShapes(bool force);
    bool overlaps(const InteractiveObject& other) const;

    bool isOn() const { return mIsOn; }
    bool isInteractive() const { return mIsInteractive; }
    bool collidesWithFluids() const { return mFluidsCollide; }
    bool letsWindThrough() const { return mLetsWindThrough; }
    bool clearsSoil() const { return mClearsSoil; }
    // True if the object can move, and blocks fluid.
    bool isGate() const { return mDrive.isBound() && mFluidsCollide; }
    bool isPowerup() const { return mIsPowerup; }
    bool pulses() const { return mPulses; }   // rings of light show that a switch has turned it on
    Vector2 getVelocity() const { return mVelocity; }
    const std::string& getParentName() const { return mParentName; }
    // For upside-down levels.
    void mirrorPath() { mDrive.mirrorPath(getWorldPosition2D()); }
    void setGravityDirection(Vector2 direction) { mGravityDirection = direction; }

    void startFlash() { mFlashTime = 0.5f; }
    void showAvoidSign(SharedPtr<Tessaro::Texture> sign) { mAvoidSign = std::move(sign); }
    void drawAvoidSign(Tessaro::SpriteBatch& batch) const;

protected:
    virtual void definitionRead(const ObjectDefinition&) {}   // called before any property is read
    virtual void definitionLoaded() {}   // called after everything is read; starts the idle animations

    // Moves a particle that is inside the polygon to its edge, and lets it slide along there.
    void applyContact(FluidSimulation& fluid, int particle, int shape) const;
    void playSound(int group, float volume = 1, float pitch = 1) const;   // unless the object is mute

    LevelServices* mLevel = nullptr;
    ObjectShapes mShapes;
    ObjectSprites mSprites;
    Wind mWind;
    Vector2 mVelocity;
    float mAngularVelocity = 0;
    Vector2 mGravityDirection = {0, -1};
    float mGravityScale = 0;
    bool mIsOn = true;
    bool mIsInteractive = false;
    bool mFluidsCollide = true;
    bool mLetsWindThrough = false;
    bool mIsMute = false;

    struct Timer {
        bool isOn;
        float duration;
    };
    Sprite* getGear() const { return mSprites[mGearIndex]; }
    bool isMotorOn() const { return mDrive.isSwitchedOn(); }   // see setMotorOn()
    const Timer* currentTimer() const { return mTimers.empty() ? nullptr : &mTimers[mTimer]; }

    // The area in which fluid can touch the object: its motor or a finger may move it there.
    AABB findReach() const;
    // For objects that turn fluid into another kind. If they move, they do so wherever they can get, and what
    // they make may come out at the upper end.
    void addConversion(Prospects& prospects, FluidType from, FluidType into) const;

private:
    struct Drag {
        bool isFingerDown = false;
        bool isAnchored = false;
        Vector2 grabOffset;
        Vector2 target;
    };

    void _readTimers(const PropertyList& properties);
    void _readPumps(const PropertyList& properties);

    void _runTimers(float dt);
    bool _runDrive(float dt);   // true: it can be heard
    void _holdBinding();
    void _strain(float dt);
    void _showGear();
    AABB _findSweptArea() const;
    float _findTopSpeed(const AABB& swept) const;
    void _addMovement(Prospects& prospects) const;
    Pose _pose() const { return {getWorldPosition2D(), getWorldAngle()}; }
    void _setPose(const Pose& pose);

    const ObjectType mType;
    std::string mDefinitionFile;
    std::string mParentName;
    PropertyList mProperties;
    bool mRemoveRequested = false;
    bool mClearsSoil = false;
    bool mIsPowerup = false;
    bool mPulses = true;

    bool mIsDraggable = false;
    Drag mDrag;
    float mMaxDragVelocity = 80;
    float mVelocityDamping = 0.99f;
    float mAngularDamping = 0.99f;
    std::set<int> mTouchSprites;
    float mStrainTime = 0;   // seconds left to tremble
    float mStrain = 0;       // radians

    ObjectDrive mDrive;
    int mGearIndex = -1;   // the sprite that turns while the drive runs; -1: none

    std::vector<Timer> mTimers;
    std::size_t mTimer = 0;
    float mTimerClock = 0;
    float mPumpClock = 0;

    Pose mPlaced;   // the pose for which the polygons were computed
    Vector2 mPlacedScale;
    Vector2 mPreviousPosition;
    SharedPtr<Tessaro::Texture> mAvoidSign;
    bool mAvoidSignOnShortEdge = false;
    float mFlashTime = 0;
};

}
