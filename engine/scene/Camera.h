#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {

// The part of the world that is seen: its centre and its size in world units, y up. Moves, zooms and shakes
// are queued and all run at once; of several moves the last one wins.
class Camera {
public:
    Camera(Vector2 position = {}, Vector2 size = {1, 1}) : mPosition(position), mSize(size) {}

    Vector2 getPosition() const { return mPosition; }
    Vector2 getSize() const { return mSize; }
    // Only an idle camera can be set. They tell whether it was.
    bool setPosition(Vector2 position);
    bool setSize(Vector2 size);
    bool moveBy(Vector2 offset);

    void moveTo(Vector2 target, float seconds);   // starts and ends softly
    void moveToLinear(Vector2 target, float seconds);
    void zoomToWidth(float width, float seconds);                  // keeps the shape of the screen
    void shake(float amplitude, float frequency, float seconds);   // up and down, and back to rest

    void update(float dt);
    // Either at once, or four times as fast as before.
    void finishCommands(bool atOnce);
    void clearCommands();
    bool isIdle() const { return mCommands.empty(); }
    bool isMoving() const;   // a shake alone is no movement

    Vector2 worldToScreen(Vector2 point) const;   // pixels, y down
    Vector2 worldSizeToScreen(Vector2 size) const;
    Vector2 screenToWorld(Vector2 pixel) const;

    // From now on what is drawn at z = 0 is seen as this camera sees it, with the blending of pictures.
    void applyProjection(bool flipY = false) const;

private:
    enum Kind { kMove, kLinearMove, kZoom, kShake };
    struct Command {
        Kind kind;
        Vector2 start;   // of a shake: amplitude and frequency
        Vector2 target;
        float duration;
        float elapsed = 0;
    };
    float _run(Command& command, float dt);   // gives the offset of a shake

    Vector2 mPosition;
    Vector2 mSize;
    std::vector<Command> mCommands;
    float mSpeed = 1;
    Vector2 mRest;   // where the last shake began
};

}
