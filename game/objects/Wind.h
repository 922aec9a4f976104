#pragma once

#include "engine/core/SharedPtr.h"
#include "game/objects/ObjectShapes.h"

#include <utility>
#include <vector>

namespace Tessaro {
class PropertyList;
class SpriteBatch;
}

namespace Fluvo {

class FluidSimulation;
class InteractiveObject;
class LevelServices;

// A fan-shaped wind in front of an object. It sucks fluid in or blows it away, up to the next obstacle. Its
// outline is the last polygon of the object.
class Wind {
public:
    // Returns true if the properties add a wind, or change an existing one.
    bool readProperties(const Tessaro::PropertyList& properties);

    void build(ObjectShapes& shapes, Vector2 place);   // adds the outline, or replaces it
    void drop(ObjectShapes& shapes);
    bool exists() const { return mShape >= 0; }
    int shape() const { return mShape; }
    float reach() const { return mReach; }
    float force() const { return mForce; }
    // Returns the start and the end of a line of wind. `share` goes from 0 on one side to 1 on the other.
    std::pair<Vector2, Vector2> ray(const ObjectShapes& shapes, float share) const;
    float secondsSinceSwitched() const { return mSinceSwitched; }

    bool isOn() const { return mIsOn; }
    void setOn(bool on);
    void settle() { mSinceSwitched = 2; }   // as if it had been switched long ago
    // True if the outline, which obstacles may have shortened, stays as it is in this step.
    bool keepsOutline() const { return mIsOn && mCastCountdown != 0; }

    void update(InteractiveObject& owner, const LevelServices* level, float dt);
    void push(FluidSimulation& fluid, int particle, const ObjectShapes& shapes) const;
    void push(Vector2 position, Vector2& previous, Vector2& force, const ObjectShapes& shapes) const;
    void draw(Tessaro::SpriteBatch& batch, const ObjectShapes& shapes, float reachInWorld) const;

private:
    Vector2 _centre(const Polygon& zone, float share) const;   // `share`: 0 gives mCentreB, 1 mCentreA
    float _turn() const;                                       // degrees between the two sides, up to 360
    void _drawWhirl(Tessaro::SpriteBatch& batch, Vector2 middle, float reach, float strength) const;

    int mShape = -1;
    bool mIsOn = false;
    bool mBlows = false;
    float mMinimumAngle = -45;   // degrees
    float mMaximumAngle = 45;
    float mBaseAngle = 0;
    float mReach = 8;
    float mForce = 20;
    float mMaximumForce = 50;
    float mFriction = 0.005f;
    float mCastOffset = 0;
    Vector2 mCentreA;   // the wind begins between these two points
    Vector2 mCentreB;
    int mCentres = 1;
    int mCastCountdown = 0;     // steps until it looks for obstacles again
    float mSinceSwitched = 2;   // seconds
    float mScroll = 0;          // seconds
};

}
