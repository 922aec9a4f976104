#pragma once

#include "game/objects/Path.h"

#include <vector>

namespace Fluvo {

struct Pose {
    Vector2 position;
    float angle = 0;
};

// Moves an object along its path, and lets it wait at those points that have a wait time.
class PathMotor {
public:
    // What the motor does on a segment, and at the point where it begins.
    struct Leg {
        float moveSpeed = 1;   // units a second, multiplied by the object's scale
        float turnSpeed = 0;   // radians a second
        float waitTime = 0;
        float waitTurn = 0;   // radians that it turns while it waits
    };
    // Hit: the object was pushed away from the end of its path, and is back there.
    enum class Event { Moving, PathEnd, Stopped, Held, Hit };

    // Starts where the object is. Does nothing if the path has no segments.
    void startAtNearestSegment(const Path& path, Pose pose, Vector2 scale);
    bool hasStarted() const { return mHasStarted; }
    void startAgain() { mHasStarted = false; }   // in the next step, where the object is then
    Event step(const Path& path, Pose& pose, Vector2 scale, float dt);
    void run(bool forwards);   // continues from where it is
    void breakDown();          // a breakable motor goes back at higher speed; works only once

    std::vector<Leg> legs = std::vector<Leg>(1);   // one more than the path has points
    bool isPingPong = false;                       // turns round at the ends
    bool isBreakable = false;                      // stops at the end; can break down
    float brokenFactor = 2.5f;                     // how much faster it runs once it is broken

private:
    void _turnRound();
    void _move(const Path& path, Pose pose, Vector2 scale);
    void _wait(const Path& path, Pose pose);
    void _advance(const Path& path, Pose pose, Vector2 scale);
    Event _endOfPath(const Path& path, Pose& pose, Vector2 scale);
    const Leg& _leg() const { return legs[std::size_t(mSegment)]; }

    bool mHasStarted = false;
    int mSegment = 0;
    int mDirection = 1;
    bool mIsWaiting = false;
    bool mIsBroken = false;
    float mProgress = 0;   // of the move or wait, 0 to 1
    float mRate = 1;       // progress a second
    Pose mFrom;
    Pose mTo;
};

}
