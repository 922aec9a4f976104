#pragma once

#include "content/baker/friends/Friend.h"

#include <string>
#include <vector>

namespace Baker {

// As in SVG: x' = a·x + c·y + e, y' = b·x + d·y + f.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    // Applies a pose about a pivot.
    static Matrix of(const Pose& pose, double pivotX, double pivotY);

    Matrix operator*(const Matrix& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,     a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.e + c * o.f + e, b * o.e + d * o.f + f};
    }
    Matrix inverse() const {
        const double k = 1 / (a * d - b * c);
        return {d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
    }
    bool operator==(const Matrix&) const = default;
};

Pose poseAt(const std::vector<PoseKey>& keys, double time);
Pose between(const Pose& from, const Pose& to, double share, int easing);

// A friend at one moment of a movement.
class Moment {
public:
    // Only the parts in `seen`, and those attached to them, are visible. Parts in `seen` are visible even if
    // the drawing hides them.
    Moment(const Friend& whose, const Movement& movement, const std::vector<std::string>& seen, double time)
        : mFriend(whose), mMovement(movement), mSeen(seen), mTime(time) {}

    Matrix placeOf(const Part& part) const;   // in the drawing
    bool isSeen(const Part& part) const;

private:
    const Friend& mFriend;
    const Movement& mMovement;
    const std::vector<std::string>& mSeen;
    const double mTime;
};

}
