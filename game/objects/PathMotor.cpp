/*
 * Drives a pose along a path as a chain of moves and waits, each a blend from mFrom to mTo while
 * mProgress goes from 0 to 1. A wait belongs to the segment that follows it in the direction of
 * travel. When a part is complete, step() hands over to _advance(), or to _endOfPath() after the
 * last move. startAtNearestSegment() has to come before the first step, and `legs` needs an entry
 * for each segment.
 */
#include "game/objects/PathMotor.h"

#include "engine/core/Trigonometry.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr float kAtOnce = 1e6f;      // the rate of moves that take no time
constexpr float kSlowest = 0.001f;   // units a second; also for a speed of 0 in a level file

float rateOf(float duration) { return duration > 0 ? 1 / duration : kAtOnce; }

}

void PathMotor::startAtNearestSegment(const Path& path, Pose pose, Vector2 scale) {
    const PathSpot spot = path.nearest(pose.position);
    if (spot.segment < 0)
        return;
    mHasStarted = true;
    mSegment = spot.segment;
    if (mDirection > 0 && spot.segment == 0 && spot.t < 1e-4f && _leg().waitTime > 0)
        _wait(path, pose);
    else
        _move(path, pose, scale);
    // Set last, because _move() and _wait() reset it. Backwards the share is counted from the
    // other end: t 0.25 gives 0.75.
    mProgress = mDirection > 0 ? spot.t : 1 - spot.t;
}

PathMotor::Event PathMotor::step(const Path& path, Pose& pose, Vector2 scale, float dt) {
    mProgress = std::clamp(mProgress + mRate * dt, 0.0f, 1.0f);
    if (mProgress < 1) {
        pose = {lerp(mFrom.position, mTo.position, mProgress),
                mFrom.angle + (mTo.angle - mFrom.angle) * mProgress};
        return Event::Moving;
    }
    const int last = path.segmentCount() - 1;
    // Only the end of a move can end the path, since a wait still has its segment ahead of it.
    if (!mIsWaiting && mSegment == (mDirection > 0 ? last : 0))
        return _endOfPath(path, pose, scale);
    pose = mTo;
    // _turnRound() and _endOfPath() put the segment outside the path on purpose, to stop the motor
    // here. _advance() would clamp it back into the path.
    if (mSegment < 0 || mSegment > last)
        return Event::Stopped;
    _advance(path, pose, scale);
    return Event::Moving;
}

void PathMotor::breakDown() {
    if (!isBreakable || mIsBroken || !hasStarted())
        return;
    mIsBroken = true;
    for (Leg& leg : legs) {
        leg.moveSpeed *= brokenFactor;
        leg.turnSpeed *= brokenFactor;
        leg.waitTime /= brokenFactor;
    }
    // The current part was planned at the old speed, so its rate is raised separately. With a
    // factor of 2.5, a speed of 2 becomes 5 and a wait of 1 second becomes 0.4.
    _turnRound();
    mRate *= brokenFactor;
}

void PathMotor::run(bool forwards) {
    if (hasStarted() && !mIsBroken && forwards != (mDirection > 0))
        _turnRound();
}

void PathMotor::_turnRound() {
    mDirection = -mDirection;
    if (mIsWaiting)
        mSegment += mDirection;   // back along the previous segment; if there is none, step() stops
    // Swapping the ends and the progress together leaves the object where it is: 0.25 of the way
    // from A to B is 0.75 of the way from B to A.
    std::swap(mFrom, mTo);
    mProgress = 1 - mProgress;
}

PathMotor::Event PathMotor::_endOfPath(const Path& path, Pose& pose, Vector2 scale) {
    if (isPingPong) {
        // Steps off the path and turns, so that _advance() comes back to the same segment: from 2
        // to 3, then 2 again.
        mSegment += mDirection;
        mDirection = -mDirection;
        _advance(path, pose, scale);
        return Event::PathEnd;
    }
    if (isBreakable) {
        if (mSegment != 0 || _leg().waitTurn == 0 || _leg().waitTime <= 0)
            return Event::Stopped;
        // _wait() places the object where the segment begins, but this wait belongs at the end
        // that it has just reached.
        const Vector2 here = mTo.position;
        _wait(path, pose);
        mFrom.position = mTo.position = here;
        mSegment += mDirection;   // beyond the path, so step() stops after this wait
        return Event::PathEnd;
    }
    // Starts again from the first segment; _advance() turns -1 into 0. A motor that ends on
    // segment 0 is held there instead, and later steps come back here.
    if (mSegment != 0) {
        mSegment = -1;
        mDirection = 1;
        _advance(path, pose, scale);
        return Event::PathEnd;
    }
    const bool hadAWay = distance(mFrom.position, mTo.position) >= 1 ||
                         std::fabs(mTo.angle - mFrom.angle) >= 5 * Tessaro::kDegree;
    // Compared before the pose is put back. The arrival itself also counts if its last step was
    // longer than 0.01 units.
    const bool wasPushed = distance(pose.position, mTo.position) > 0.01f ||
                           std::fabs(pose.angle - mTo.angle) > 0.5f * Tessaro::kDegree;
    pose = mTo;
    return hadAWay && wasPushed ? Event::Hit : Event::Held;
}

void PathMotor::_advance(const Path& path, Pose pose, Vector2 scale) {
    if (mIsWaiting) {
        _move(path, pose, scale);
        return;
    }
    mSegment = std::clamp(mSegment + mDirection, 0, path.segmentCount() - 1);
    if (_leg().waitTime > 0)
        _wait(path, pose);
    else
        _move(path, pose, scale);
}

void PathMotor::_move(const Path& path, Pose pose, Vector2 scale) {
    const bool forward = mDirection > 0;
    mFrom = {forward ? path.start(mSegment) : path.end(mSegment), pose.angle};
    mTo.position = forward ? path.end(mSegment) : path.start(mSegment);
    // Dividing by the scale makes larger objects faster: 6 units at scale 2 and speed 1 take 3
    // seconds. A turnSpeed of 0.5 then adds 1.5 radians to the present angle.
    const float duration =
        ((mTo.position - mFrom.position) / scale).length() / std::max(_leg().moveSpeed, kSlowest);
    mTo.angle = pose.angle + _leg().turnSpeed * float(mDirection) * duration;
    mRate = rateOf(duration);
    mProgress = 0;
    mIsWaiting = false;
}

void PathMotor::_wait(const Path& path, Pose pose) {
    const Vector2 here = mDirection > 0 ? path.start(mSegment) : path.end(mSegment);
    mFrom = {here, pose.angle};
    mTo = {here, pose.angle + _leg().waitTurn * float(mDirection)};
    mRate = rateOf(_leg().waitTime);
    mProgress = 0;
    mIsWaiting = true;
}

}
