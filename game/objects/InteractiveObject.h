#pragma once

#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/files/FileManager.h"
#include "engine/scene/Node.h"
#include "game/data/Kinds.h"
#include "game/objects/ObjectMotion.h"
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

// Everything that is placed in a level: what it looks like, where fluid and fingers meet it, how it moves.
// The plain object is a stone, a plank, a door on a motor; the other kinds build on it and override what
// differs. The world owns the objects, steps and draws them, and hands them fingers and fluid.
class InteractiveObject : public Tessaro::Node {
public:
    InteractiveObject(Vector2 position, Vector2 scale, float angle = 0)
        : InteractiveObject(ObjectType::Plain, position, scale, angle) {}
    InteractiveObject(ObjectType type, Vector2 position, Vector2 scale, float angle = 0);
    ~InteractiveObject() override;

    ObjectType getType() const { return mType; }
    void setLevel(LevelServices* level) { mLevel = level; }   // null in editors and tests

    // Reads the definition, then lets the level's own properties override its defaults. An object may be
    // loaded anew: friends give their things another look.
    Tessaro::LoadStatus loadFromFile(const std::string& path, const PropertyList& levelProperties);
    virtual void loadProperties(const PropertyList& properties);   // what isn't named stays as it is
    const PropertyList& getProperties() const { return mProperties; }
    const std::string& getDefinitionFile() const { return mDefinitionFile; }

    virtual void update(float dt);   // one fixed step

    // Behind the fluids: `draw` for layer 0. In front of them: `drawLayer` for layers 0 to 2, then
    // `drawOverlay`.
    virtual void draw(Tessaro::SpriteBatch& batch, int layer);
    virtual void drawLayer(Tessaro::SpriteBatch& batch, int layer);
    virtual void drawOverlay(Tessaro::SpriteBatch&) {}

    // A particle is inside one of the polygons. True: the object takes it, and it is gone.
    virtual bool handleParticle(FluidSimulation& fluid, int particle, int shape);

    virtual void touchDown(Vector2 position);
    virtual void touchMoved(Vector2 position, Vector2 previous);
    virtual void touchUp(Vector2 position);
    virtual void touchLeft(Vector2 position) { touchUp(position); }    // the finger is down, and elsewhere
    virtual bool keepsFinger(Vector2) const { return mIsDraggable; }   // that has left it for there
    virtual float getTouchRadius() const { return 4.5f; }   // how far beside it a finger still counts

    virtual void connect(InteractiveObject&) {}         // the level's file names another that belongs to it
    virtual void setMotorOn(bool on);                   // asked by switches; each on wants an off
    virtual void objectRemoved(InteractiveObject&) {}   // forget it: it is about to die

    // An explosion: right at it, or else only near enough to set off another one.
    virtual void blasted(bool isHit);

    virtual void addProspects(Prospects& prospects) const;   // what it can still do for the level's fluids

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
    bool collidesWithWind() const { return mWindCollision; }
    bool clearsSoil() const { return mClearsSoil; }
    // It moves, and holds fluid up.
    bool isGate() const { return mBinding != Binding::None && mFluidsCollide; }
    bool isPowerup() const { return mIsPowerup; }
    bool pulses() const { return mPulses; }   // with the switch that it belongs to
    Vector2 getVelocity() const { return mVelocity; }
    const std::string& getParentName() const { return mParentName; }
    // For levels that stand on their head.
    void mirrorPath();
    void setGravityDirection(Vector2 direction) { mGravityDirection = direction; }

    void startFlash() { mFlashTime = 0.5f; }
    void showAvoidSign(SharedPtr<Tessaro::Texture> sign) { mAvoidSign = std::move(sign); }
    void drawAvoidSign(Tessaro::SpriteBatch& batch) const;

protected:
    virtual void definitionRead(const ObjectDefinition&) {}   // before any property
    virtual void definitionLoaded() {}                        // all there: start the idle animations

    // Fluid that runs into the polygon slides along its edge.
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
    bool mIsMotorRunning = false;

    struct Timer {
        bool isOn;
        float duration;
    };
    Sprite* getGear() const { return mSprites[mGearIndex]; }
    const Timer* currentTimer() const { return mTimers.empty() ? nullptr : &mTimers[mTimer]; }

private:
    enum class Binding { None, Path, Pin };
    enum class SwitchBehavior { Motor, Pause, ReverseDirection, Gravity };
    struct Drag {
        bool isFingerDown = false;
        bool isAnchored = false;
        Vector2 grabOffset;
        Vector2 target;
    };

    void _readBinding(const PropertyList& properties);
    void _readMotor(const PropertyList& properties);
    void _readSwitchBehavior(const PropertyList& properties);
    void _readTimers(const PropertyList& properties);
    void _readPumps(const PropertyList& properties);

    void _runTimers(float dt);
    bool _runMotor(float dt);   // true: one hears it run
    void _holdBinding();
    void _strain(float dt);
    void _showGear();
    bool _isTurnedOff() const;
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
    bool mWindCollision = false;
    bool mIsPowerup = false;
    bool mPulses = true;

    bool mIsDraggable = false;
    Drag mDrag;
    float mMaxDragVelocity = 80;
    float mVelocityDamping = 0.99f;
    float mAngularDamping = 0.99f;
    std::set<int> mTouchSprites;
    float mStrainTime = 0;   // a finger pulls it where it can't go
    float mStrain = 0;       // radians

    Binding mBinding = Binding::None;
    Pin mPin;
    Path mPath;
    PathMotor mMotor;
    Rotor mRotor;
    bool mIsTurning = false;   // by it, in the last step
    SwitchBehavior mSwitchBehavior = SwitchBehavior::Motor;
    int mSwitchedOn = 0;   // requests to switch on that were not taken back
    int mGearIndex = -1;   // of the sprite that turns while the motor runs
    float mRestAngle;      // where gravity lets it hang

    std::vector<Timer> mTimers;
    std::size_t mTimer = 0;
    float mTimerClock = 0;
    float mPumpClock = 0;

    Pose mPlaced;   // where the polygons were computed for
    Vector2 mPlacedScale;
    Vector2 mPreviousPosition;
    SharedPtr<Tessaro::Texture> mAvoidSign;
    bool mAvoidSignOnShortEdge = false;
    float mFlashTime = 0;
};

}
