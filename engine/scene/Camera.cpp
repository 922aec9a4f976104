/*
 * Keeps moves, zooms and shakes as commands that update() runs side by side, and converts between
 * world units and pixels. Moves and zooms compute absolute values from their start and target,
 * while shakes only return steps, which update() adds afterwards. Running commands would overwrite
 * a position or size set from outside, so the setters refuse to work until the list is empty.
 */
#include "engine/scene/Camera.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"

#include "engine/render/Projection.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

float shakeAt(float progress, float frequency) {
    // A whole number of waves fits between progress 0 and 1: a frequency of 3.7 gives 3 for the
    // sine and 4 for the cosine. Both ends thus have the same value, and the steps of a shake add
    // up to 0.
    float turns = std::trunc(frequency) * kPi;
    float v = 2 * progress + 0.5f;
    return sine(v * turns) + cosine(v * (turns + kPi));
}

}

bool Camera::setPosition(Vector2 position) {
    if (!isIdle())
        return false;
    mPosition = position;
    return true;
}

bool Camera::setSize(Vector2 size) {
    if (!isIdle())
        return false;
    mSize = size;
    return true;
}

bool Camera::moveBy(Vector2 offset) { return setPosition(mPosition + offset); }

void Camera::moveTo(Vector2 target, float seconds) {
    mCommands.push_back({kMove, mPosition, target, seconds});
}

void Camera::moveToLinear(Vector2 target, float seconds) {
    mCommands.push_back({kLinearMove, mPosition, target, seconds});
}

void Camera::zoomToWidth(float width, float seconds) {
    Vector2 screen = screenMetrics().size;
    // The height follows from the screen: a width of 16 on 1920 by 1080 pixels gives 9.
    mCommands.push_back({kZoom, mSize, {width, width * screen.y / screen.x}, seconds});
}

void Camera::shake(float amplitude, float frequency, float seconds) {
    mRest = mPosition;
    mCommands.push_back({kShake, {amplitude, frequency}, {}, seconds});
}

float Camera::_run(Command& command, float dt) {
    float before = command.elapsed;
    command.elapsed += mSpeed * dt;
    float t = command.duration > 0 ? command.elapsed / command.duration : 1;
    // Half a cosine wave: a quarter of the time covers about 15% of the way, half of the time
    // covers half. Without a duration, the first step goes straight to the target.
    float eased = command.duration > 0 ? 0.5f - 0.5f * cosine(kPi * t) : 1;
    switch (command.kind) {
    case kMove:
        mPosition = lerp(command.start, command.target, eased);
        return 0;
    case kLinearMove:
        mPosition = lerp(command.start, command.target, t);
        return 0;
    case kZoom:
        mSize = lerp(command.start, command.target, eased);
        return 0;
    case kShake:
        break;
    }
    // The last step must not pass the end, so that the offsets of a shake add up to 0.
    float from = command.duration > 0 ? std::min(before / command.duration, 1.f) : 1;
    return command.start.x * (shakeAt(std::min(t, 1.f), command.start.y) - shakeAt(from, command.start.y));
}

void Camera::update(float dt) {
    float offset = 0;
    for (std::size_t i = 0; i < mCommands.size();) {
        offset += _run(mCommands[i], dt);
        // Erasing moves the next command to index i, so i only grows if the command stays.
        if (mCommands[i].elapsed > mCommands[i].duration || mCommands[i].duration <= 0)
            mCommands.erase(mCommands.begin() + i);
        else
            ++i;
    }
    // Added after the loop, because a move sets mPosition outright and would wipe out a step that
    // was added before it.
    mPosition.y += offset;
    if (mCommands.empty())
        mSpeed = 1;
}

void Camera::finishCommands(bool atOnce) {
    if (!atOnce) {
        // This also applies to commands that are added before the list runs empty; update() then
        // sets the speed back to 1.
        mSpeed = 4;
        return;
    }
    for (const Command& command : mCommands) {
        if (command.kind == kMove)
            mPosition = command.target;
        else if (command.kind == kZoom)
            mSize = command.target;
        else if (command.kind == kShake)
            mPosition = mRest;
    }
    clearCommands();
}

void Camera::clearCommands() {
    mCommands.clear();
    mSpeed = 1;
}

bool Camera::isMoving() const {
    return std::any_of(mCommands.begin(), mCommands.end(), [](const Command& c) { return c.kind != kShake; });
}

Vector2 Camera::worldToScreen(Vector2 point) const {
    // Measures from the top left corner, with y pointing down. With the centre at (0, 0), a size
    // of (20, 10) and a screen of 800 by 400, the point (5, 2.5) is (15, 2.5) from the corner,
    // which is pixel (600, 100).
    Vector2 fromCorner = {point.x - (mPosition.x - mSize.x * 0.5f), mPosition.y + mSize.y * 0.5f - point.y};
    return worldSizeToScreen(fromCorner);
}

Vector2 Camera::worldSizeToScreen(Vector2 size) const { return size / mSize * screenMetrics().size; }

Vector2 Camera::screenToWorld(Vector2 pixel) const {
    Vector2 fromCorner = pixel / screenMetrics().size * mSize;
    return {mPosition.x - mSize.x * 0.5f + fromCorner.x, mPosition.y + mSize.y * 0.5f - fromCorner.y};
}

void Camera::applyProjection(bool flipY) const {
    useWorldProjection(mPosition, {mSize.x, flipY ? -mSize.y : mSize.y});
}

}
