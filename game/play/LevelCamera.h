#pragma once

#include "engine/core/AABB.h"
#include "engine/core/PropertyList.h"
#include "engine/scene/Camera.h"
#include "engine/scene/CameraSequence.h"

#include <optional>

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

// What is seen of a level: all of it across. Of a high one it is a part, and the player can scroll. Above
// the ground there is sky.
class LevelCamera {
public:
    static constexpr float kSky = 17.8f;   // world units of it, above the soil

    LevelCamera();

    void load(const Tessaro::PropertyList& properties);   // "CameraPos", "CameraSize"
    // Of a level that was set up; the view goes home, and leaves so much below the soil.
    void fit(const AABB& soil, float foot = 0);
    void update(float dt);

    // Looks at a place and stays there, never beyond the level. From its full distance, which is 1, it sees
    // the bottom, where friends live.
    void moveTo(Vector2 place, float distance, float seconds);
    void beginAt(Vector2 place) { moveTo(place, kFirstDistance, kFirstSeconds); }
    // Is there at once, stays, and goes home.
    void visit(Vector2 place, float distance, float stay, float secondsBack);
    void shake(bool strongly, float gameSpeed = 1);   // unless it is on its way
    void hurry();                                     // a tap: whatever it does, it does faster
    void stop();
    bool isMoving() const { return mMoves.isBusy(); }

    bool canScroll() const { return mScrollRange >= kLeastScroll; }
    float getScroll() const;   // 0 at the bottom, 1 at the top
    void scrollTo(float share);

    Tessaro::Camera& camera() { return mCamera; }
    const Tessaro::Camera& camera() const { return mCamera; }
    Vector2 getFullSize() const { return mSize; }
    AABB getView() const;
    const AABB& getLevel() const { return mLevel; }   // its soil

private:
    static constexpr float kLeastScroll = 5;
    static constexpr float kFirstDistance = 0.9f, kFirstSeconds = 0.1f;

    void _go(const Tessaro::CameraSequence::Step& step);
    Vector2 _placeFor(Vector2 place, float distance) const;

    Vector2 mHome;
    Vector2 mSize = {64, 96};
    Tessaro::Camera mCamera{mHome, mSize};
    Tessaro::CameraSequence mMoves;
    std::optional<Tessaro::CameraSequence::Step> mTarget;   // on the way there
    AABB mLevel;
    float mFoot = 0;
    float mScrollRange = 0;
};

}
