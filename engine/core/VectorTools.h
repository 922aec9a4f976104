#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro::VectorTools {

// `t` tells how far from a to b the result is, from 0 to 1.
Vector2 closestPointOnSegment(Vector2 a, Vector2 b, Vector2 point, float& t);

// Segments that touch at an end point intersect; parallel segments never do.
bool segmentIntersection(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, Vector2& point, float& tA,
                         float& tB);

// The force that a damped spring between p and q exerts on p. `vp` and `vq` are the velocities of p and q.
Vector2 springForce(Vector2 p, Vector2 vp, Vector2 q, Vector2 vq, float restLength, float stiffness,
                    float damping);
Vector2 springForceAlongAxis(Vector2 axis, Vector2 vp, Vector2 vq, float length, float restLength,
                             float stiffness, float damping);

}
