/*
 * Finds closest points and crossings of segments and the forces of damped springs, from the
 * arguments alone. springForce works out the axis and the length, then leaves the rest to
 * springForceAlongAxis.
 */
#include "engine/core/VectorTools.h"

namespace Tessaro::VectorTools {

Vector2 closestPointOnSegment(Vector2 a, Vector2 b, Vector2 point, float& t) {
    Vector2 d = b - a;
    float length = d.length();
    if (length > 1e-8f)
        d = d / length;
    // The distance along the segment, since d now has length 1. With a = (0, 0), b = (10, 0) and
    // point (4, 3), s is 4 and t becomes 0.4. If a equals b, s is 0 and a is returned before the
    // division by the length.
    float s = dot(d, point - a);
    if (!(s > 0)) {
        t = 0;
        return a;
    }
    if (length <= s) {
        t = 1;
        return b;
    }
    t = s / length;
    return a + d * s;
}

bool segmentIntersection(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, Vector2& point, float& tA,
                         float& tB) {
    point = {};
    tA = tB = 0;
    Vector2 d1 = a2 - a1, d2 = b2 - b1, w = a1 - b1;
    float denominator = cross(d1, d2);
    // The cross product also shrinks with the lengths, so very short segments count as parallel
    // too.
    if (std::fabs(denominator) < 1e-6f)
        return false;
    tA = (w.y * d2.x - w.x * d2.y) / denominator;
    tB = (w.y * d1.x - d1.y * w.x) / denominator;
    if (tA < 0 || tA > 1 || tB < 0 || tB > 1)
        return false;
    point = a1 + d1 * tA;
    return true;
}

Vector2 springForce(Vector2 p, Vector2 vp, Vector2 q, Vector2 vq, float restLength, float stiffness,
                    float damping) {
    Vector2 d = p - q;
    float length = d.length();
    Vector2 axis = length > 1e-4f ? d / length : Vector2();
    return springForceAlongAxis(axis, vp, vq, length, restLength, stiffness, damping);
}

Vector2 springForceAlongAxis(Vector2 axis, Vector2 vp, Vector2 vq, float length, float restLength,
                             float stiffness, float damping) {
    // `axis` must have length 1 and point from q to p. Stretched from 2 to 3 with stiffness 10,
    // the spring pulls p towards q with a force of 10. Only velocity along the axis is damped.
    return axis * (-stiffness * (length - restLength) - damping * dot(vp - vq, axis));
}

}
