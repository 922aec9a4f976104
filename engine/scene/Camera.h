#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {

// The visible part of the world: its centre and its size in world units; y points up. Moves, zooms and shakes
// run at the same time. If several moves run, the one that was added last determines the position.
class Camera {
public:
    Camera(Vector2 position = {}, Vector2 size = {1, 1}) : mPosition(position), mSize(size) {}

    Vector2 getPosition() const { return mPosition; }
    Vector2 getSize() const { return mSize; }
    // These only work while the camera is idle; otherwise, they return false.
    bool setPosition(Vector2 position);
    bool setSize(Vector2 size);
    bool moveBy(Vector2 offset);

    void moveTo(Vector2 target, float seconds);   // starts and ends slowly
    void moveToLinear(Vector2 target, float seconds);
    void zoomToWidth(float width, float seconds);                  // keeps the screen's aspect ratio
    void shake(float amplitude, float frequency, float seconds);   // vertically, ending where it began

    void update(float dt);
    // Ends all moves, zooms and shakes. With `atOnce`, they jump to their end, but linear moves stop where
    // they are. Otherwise, they run four times as fast.
    void finishCommands(bool atOnce);
    void clearCommands();
    bool isIdle() const { return mCommands.empty(); }
    bool isMoving() const;   // false if it only shakes

    Vector2 worldToScreen(Vector2 point) const;   // in pixels; y points down
    Vector2 worldSizeToScreen(Vector2 size) const;
    Vector2 screenToWorld(Vector2 pixel) const;

    // Everything that is drawn at z = 0 from now on appears as this camera sees it. Also sets the blend mode
    // for pictures.
    void applyProjection(bool flipY = false) const;

private:
    enum Kind { kMove, kLinearMove, kZoom, kShake };
    struct Command {
        Kind kind;
        Vector2 start;   // for a shake: amplitude and frequency
        Vector2 target;
        float duration;
        float elapsed = 0;
    };
    float _run(Command& command, float dt);   // returns the vertical step of a shake; otherwise 0

    Vector2 mPosition;
    Vector2 mSize;
    std::vector<Command> mCommands;
    float mSpeed = 1;
    Vector2 mRest;   // where the last shake began
};

}
