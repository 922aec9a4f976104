#pragma once

#include "game/objects/Path.h"

#include <vector>

namespace Fluvo {

struct Pose {
    Vector2 position;
    float angle = 0;
};

// Drives an object along its path: a move along each segment, a wait at the points that ask for one.
class PathMotor {
public:
    // What the motor does on a segment, and at the point where it begins.
    struct Leg {
        float moveSpeed = 1;   // units a second, before the object's scale
        float turnSpeed = 0;   // radians a second
        float waitTime = 0;
        float waitTurn = 0;   // radians in all
    };
    enum class Event { Moving, PathEnd, Stopped, Held, Hit };   // Hit: held, and somebody had pushed it away

    void setLegCount(int points) { legs.assign(std::size_t(points) + 1, {}); }

    // Begins where the object stands. Nothing happens on a path without segments.
    void startAtNearestSegment(const Path& path, Pose pose, Vector2 scale);
    bool hasStarted() const { return mHasStarted; }
    Event step(const Path& path, Pose& pose, Vector2 scale, float dt);
    void run(bool forwards);   // from where it is
    void breakDown();          // a breakable one turns round, once, and races back

    std::vector<Leg> legs;       // one more than the path has points
    bool isPingPong = false;     // turns round at the ends
    bool isBreakable = false;    // stops at the end, for good
    float brokenFactor = 2.5f;   // how much faster it runs once it is broken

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
    bool mIsLastWait = false;
    bool mIsBroken = false;
    float mProgress = 0;   // of the move or wait, 0 to 1
    float mRate = 1;       // progress a second
    Pose mFrom;
    Pose mTo;
};

}
