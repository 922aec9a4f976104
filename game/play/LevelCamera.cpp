/*
 * Keeps the view of a level inside its bounds and moves, shakes and scrolls it. load() sets the
 * size, then fit() adapts it to the soil and sets the home position, on which later moves and
 * scrolling rely. Moves are queued as steps in mMoves, which drives mCamera, and mTarget remembers
 * the last step queued. update() advances both, and clears mTarget once the queue has run out.
 */
#include "game/play/LevelCamera.h"

#include "engine/core/ScreenMetrics.h"

#include <algorithm>

namespace Fluvo {

namespace {

// For a strong shake; others have half of these values.
constexpr float kShakeWidth = 0.35f, kShakeFrequency = 3, kShakeSeconds = 0.4f;

}

LevelCamera::LevelCamera() { mMoves.setCamera(&mCamera); }

void LevelCamera::load(const Tessaro::PropertyList& properties) {
    const Vector2 screen = Tessaro::screenMetrics().size;
    mHome = properties.getVector2("CameraPos", mHome);
    const float height = properties.getVector2("CameraSize", mSize).y;
    // Only the height is taken over; the width follows from the shape of the screen. A height of
    // 96 on a screen of 1000 x 2000 gives a width of 48.
    mSize = {height * screen.x / screen.y, height};
    mMoves.jumpTo(mHome, mSize);
    mMoves.setCamera(&mCamera);
}

void LevelCamera::fit(const AABB& soil, float foot) {
    mLevel = soil;
    mFoot = foot;
    // Both sides grow by the same factor, so the proportions stay those of the screen: 64 x 96
    // becomes 80 x 120 for soil that is 80 wide. Narrower soil leaves the size as it is.
    if (const float width = soil.size().x; mSize.x < width)
        mSize = mSize * (width / mSize.x);
    // This is negative if soil and sky fit into the view, and getScroll() then returns 0 without
    // dividing.
    mScrollRange = soil.size().y + kSky - mSize.y;
    mHome = {soil.centre().x, soil.min.y - foot + mSize.y / 2};
    stop();
    mMoves.jumpTo(mHome, mSize);
}

void LevelCamera::update(float dt) {
    mCamera.update(dt);
    mMoves.update(dt);
    if (!mTarget || isMoving())
        return;
    // A move may end slightly beside its target, so the view then jumps there.
    const Tessaro::Camera target = getNextView();
    mMoves.jumpTo(target.getPosition(), target.getSize());
    mTarget.reset();
}

Tessaro::Camera LevelCamera::getNextView() const {
    return mTarget ? Tessaro::Camera(mTarget->position, mSize * (mTarget->width / mSize.x)) : mCamera;
}

void LevelCamera::_go(const Tessaro::CameraSequence::Step& step) {
    mMoves.addStep(step);
    mTarget = step;
}

Vector2 LevelCamera::_placeFor(Vector2 place, float distance) const {
    const Vector2 half = mSize * (distance / 2);
    // The low edge is tested first, so it wins if the view is larger than the range. With a range
    // of 0 to 64 and a margin of 16, 5 becomes 16 and 60 becomes 48.
    const auto keepInside = [](float at, float low, float high, float margin) {
        return at - margin < low ? low + margin : at + margin > high ? high - margin : at;
    };
    // The space below the soil keeps its size on the screen.
    const float lowest = mLevel.min.y - mFoot * distance;
    return {keepInside(place.x, mLevel.min.x, mLevel.max.x, half.x),
            distance == 1 ? lowest + half.y : keepInside(place.y, lowest, mLevel.max.y, half.y)};
}

void LevelCamera::moveTo(Vector2 place, float distance, float seconds) {
    stop();
    _go({.position = _placeFor(place, distance), .width = mSize.x * distance, .duration = seconds});
}

void LevelCamera::moveVia(Vector2 first, float stay, Vector2 place, float distance, float seconds) {
    moveTo(first, distance, seconds);
    // This step replaces the target that moveTo() has set, so the final jump in update() leads to
    // the second place.
    _go({.position = _placeFor(place, distance),
         .width = mSize.x * distance,
         .duration = seconds,
         .delay = stay});
}

void LevelCamera::visit(Vector2 place, float distance, float stay, float secondsBack) {
    stop();
    mMoves.jumpTo(_placeFor(place, distance), mSize * distance);
    _go({.position = mHome, .width = mSize.x, .duration = secondsBack, .delay = stay});
}

void LevelCamera::shake(bool strongly, float gameSpeed) {
    if (isMoving())
        return;
    mMoves.finish(true);
    mMoves.stop();
    const float strength = strongly ? 1 : 0.5f;
    // The game speed cancels out in frequency times duration, so a shake has the same number of
    // swings at any speed.
    mCamera.shake(kShakeWidth * strength, kShakeFrequency * strength / gameSpeed,
                  kShakeSeconds * strength * gameSpeed);
}

void LevelCamera::hurry() { mCamera.finishCommands(false); }

void LevelCamera::stop() {
    mMoves.stop();
    mTarget.reset();
}

float LevelCamera::getScroll() const {
    const float lowest = mLevel.min.y - mFoot + mSize.y / 2;
    return mScrollRange > 0 ? std::clamp((mCamera.getPosition().y - lowest) / mScrollRange, 0.0f, 1.0f) : 0;
}

void LevelCamera::scrollTo(float share) {
    mCamera.finishCommands(true);
    // The share isn't clamped here, so callers must keep it between 0 and 1.
    mCamera.setPosition({mCamera.getPosition().x, mLevel.min.y - mFoot + mSize.y / 2 + mScrollRange * share});
}

AABB LevelCamera::getView() const {
    const Vector2 half = mCamera.getSize() / 2;
    return AABB(mCamera.getPosition() - half, mCamera.getPosition() + half);
}

}
