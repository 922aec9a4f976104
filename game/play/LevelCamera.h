#pragma once

#include "engine/core/AABB.h"
#include "engine/core/PropertyList.h"
#include "engine/scene/Camera.h"
#include "engine/scene/CameraSequence.h"

#include <optional>

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

// The view of a level, as wide as the level. If the level is higher than the view, the player can scroll.
// Above the ground, there is sky.
class LevelCamera {
public:
    static constexpr float kSky = 17.8f;   // height of the sky above the soil, in world units

    LevelCamera();

    void load(const Tessaro::PropertyList& properties);   // reads "CameraPos" and "CameraSize"
    // Call it for each new level. The view goes to its home position, and leaves `foot` units free below the
    // soil.
    void fit(const AABB& soil, float foot = 0);
    void update(float dt);

    // Moves the view to a place, but never beyond the level. `distance`: 1 shows the full width of the level,
    // 0.5 half of it. At 1, the view always shows the bottom of the level, where friends are.
    void moveTo(Vector2 place, float distance, float seconds);
    // The same, but shows `first` on the way, for `stay` seconds. Each of the two moves takes `seconds`.
    void moveVia(Vector2 first, float stay, Vector2 place, float distance, float seconds);
    void beginAt(Vector2 place) { moveTo(place, kFirstDistance, kFirstSeconds); }
    // Jumps to a place, stays there, and goes home.
    void visit(Vector2 place, float distance, float stay, float secondsBack);
    void shake(bool strongly, float gameSpeed = 1);   // ignored while the camera is moving
    void hurry();                                     // speeds up the current move
    void stop();
    bool isMoving() const { return mMoves.isBusy(); }
    Tessaro::Camera getNextView() const;   // at the end of the current move, or now if the view doesn't move

    bool canScroll() const { return mScrollRange >= kLeastScroll; }
    float getScroll() const;   // 0 at the bottom, 1 at the top
    void scrollTo(float share);

    Tessaro::Camera& camera() { return mCamera; }
    const Tessaro::Camera& camera() const { return mCamera; }
    Vector2 getFullSize() const { return mSize; }
    AABB getView() const;
    const AABB& getLevel() const { return mLevel; }   // the area of the soil

private:
    static constexpr float kLeastScroll = 5;
    static constexpr float kFirstDistance = 0.9f, kFirstSeconds = 0.1f;

    void _go(const Tessaro::CameraSequence::Step& step);
    Vector2 _placeFor(Vector2 place, float distance) const;

    Vector2 mHome;
    Vector2 mSize = {64, 96};
    Tessaro::Camera mCamera{mHome, mSize};
    Tessaro::CameraSequence mMoves;
    std::optional<Tessaro::CameraSequence::Step> mTarget;   // only set during a move
    AABB mLevel;
    float mFoot = 0;
    float mScrollRange = 0;
};

}
