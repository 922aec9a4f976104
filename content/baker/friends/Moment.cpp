/*
 * Works out where a part of a friend is at one time of a movement, and whether it can be seen. For
 * the place, the two keys around the time are mixed into one pose, the pose becomes a matrix, and
 * the matrices of the parents are multiplied in front of it. Visibility climbs the same chain of
 * parents, so a part can't be seen if its parent isn't, unless it was asked for by name.
 */
#include "content/baker/friends/Moment.h"

#include <algorithm>
#include <cmath>

namespace Baker {

namespace {

double eased(double t, int easing) {
    if (easing == 0)
        return t;
    // The quotient by 4 gives the power and the remainder the direction: 6 has 6 / 4 + 2 = 3 and 6
    // % 4 = 2, which is cubic out.
    const int power = easing / 4 + 2;   // quadratic, cubic, quartic
    const auto in = [power](double u) { return std::pow(u, power); };
    switch (easing % 4) {
    case 1:
        return in(t);
    case 2:
        return 1 - in(1 - t);
    default:
        return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
    }
}

}

// Needs at least two keys, in order of time. The search stops at the last key and `between` clamps
// the share, so a time after the end gives the last pose.
Pose poseAt(const std::vector<PoseKey>& keys, double time) {
    std::size_t next = 1;
    while (next + 1 < keys.size() && keys[next].time < time)
        ++next;
    const PoseKey &from = keys[next - 1], &to = keys[next];
    return between(from.pose, to.pose, (time - from.time) / (to.time - from.time), from.easing);
}

Pose between(const Pose& from, const Pose& to, double share, int easing) {
    const double t = eased(std::clamp(share, 0., 1.), easing);
    const auto mix = [t](double a, double b) { return a + (b - a) * t; };
    return {mix(from.degrees, to.degrees), mix(from.x, to.x), mix(from.y, to.y), mix(from.scaleX, to.scaleX),
            mix(from.scaleY, to.scaleY)};
}

Matrix Matrix::of(const Pose& pose, double x, double y) {
    const double angle = pose.degrees * 3.14159265358979 / 180;
    const double cosine = std::cos(angle), sine = std::sin(angle);
    // Works from right to left: the pivot goes to the origin, then come scale, turn and the way
    // back with the shift. With a pivot at 10 and a scale of 2, x = 12 becomes 2, 4 and then 14.
    return Matrix{1, 0, 0, 1, x + pose.x, y + pose.y} * Matrix{cosine, sine, -sine, cosine, 0, 0} *
           Matrix{pose.scaleX, 0, 0, pose.scaleY, 0, 0} * Matrix{1, 0, 0, 1, -x, -y};
}

Matrix Moment::placeOf(const Part& part) const {
    const auto keys = mMovement.parts.find(part.name);
    Pose pose = keys == mMovement.parts.end() ? Pose() : poseAt(keys->second, mTime);
    // Keys hold only the difference from the drawing, so the part's own rotation and shift are
    // added to them.
    pose.degrees += part.degrees;
    pose.x += part.shiftX;
    pose.y += part.shiftY;
    const Matrix own = Matrix::of(pose, part.pivotX, part.pivotY);
    const Part* parent = mFriend.find(part.parent);
    return parent ? placeOf(*parent) * own : own;
}

bool Moment::isSeen(const Part& part) const {
    if (std::count(mSeen.begin(), mSeen.end(), part.name))
        return true;
    const std::vector<std::string>* shown = nullptr;
    for (const Shown& change : mMovement.shown)
        if (change.time <= mTime)
            shown = &change.parts;
    // Movements from readMoves have a change at 0, so `shown` is set for any time from 0 on.
    const bool isShown = std::count(shown->begin(), shown->end(), part.name) != 0;
    // While "eyes-wide" is shown, "eyes" must not be seen too.
    const bool givesWay = std::any_of(shown->begin(), shown->end(), [&](const std::string& name) {
        const Part* other = mFriend.find(name);
        return other && mFriend.placeOf(*other) == &part;
    });
    const Part* parent = mFriend.find(part.parent);
    return parent && (isShown || !part.hidden) && !givesWay && isSeen(*parent);
}

}
