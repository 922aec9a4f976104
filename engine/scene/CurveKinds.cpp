/*
 * Calculates the values between two keys for four kinds of curves, and reads the key attributes
 * that only some of them have. Each evaluateSegment works on just the two keys around the
 * position. Hermite and linear curves use plain formulas, tweened ones call the easing of the
 * earlier key, and Bezier curves first solve a cubic equation to turn the time into a place on the
 * curve.
 */
#include "engine/scene/CurveKinds.h"

#include "engine/core/Trigonometry.h"
#include "engine/files/Xml.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace Tessaro {

float HermiteCurve::evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const {
    if (from.step)
        return t >= 1 ? to.value : from.value;
    float t2 = t * t, t3 = t2 * t;
    // The tangents aren't multiplied by the distance between the keys. With both at 0, the way
    // from 0 to 10 has reached 1.5625 at t = 0.25.
    return from.value * (1 - 3 * t2 + 2 * t3) + to.value * (3 * t2 - 2 * t3) +
           from.tangentOut * (t - 2 * t2 + t3) + to.tangentIn * (t3 - t2);
}

float LinearCurve::evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const {
    return from.value + (to.value - from.value) * t;
}

void LinearCurve::finishKeys() {
    if (mKeys.size() < 2)
        return;
    for (std::size_t i = 0; i + 1 < mKeys.size(); ++i) {
        CurveKey &from = mKeys[i], &to = mKeys[i + 1];
        // The division relies on rising positions. tangentIn gets the opposite sign: slopes of 3
        // and then -1 give the key between them -3 and -1.
        from.tangentOut = (to.value - from.value) / (to.position - from.position);
        to.tangentIn = -from.tangentOut;
    }
    // The outer sides have no neighbour, so they continue the slope of the first and the last
    // segment.
    mKeys.front().tangentIn = -mKeys.front().tangentOut;
    mKeys.back().tangentOut = -mKeys.back().tangentIn;
}

float TweenedLinearCurve::evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const {
    float way = to.position - from.position;
    // The easing gets the time since the key, the start value, the change and the duration. It is
    // null by default and must be set before this call.
    return from.ease(t * way, from.value, to.value - from.value, way);
}

CurveKey TweenedLinearCurve::readKey(const XMLNodeIterator& element) const {
    CurveKey key = Curve::readKey(element);
    // Fractions are cut off, so -0.7 becomes 0, which means no direction.
    int direction = int(std::clamp(element.getAttribute("tweenValue").asFloat(), -9.f, 9.f));
    key.ease = Tween::getEaseFunction(element.getAttribute("tween").asString(), direction);
    return key;
}

CurveKey BezierCurve::readKey(const XMLNodeIterator& element) const {
    CurveKey key = Curve::readKey(element);
    key.handleLeft = element.getAttribute("handle_left").asVector2();
    key.handleRight = element.getAttribute("handle_right").asVector2();
    return key;
}

namespace {

// False for NaN, too, so the square root of a negative number in solveCubic just counts as no
// solution.
bool within(float root) { return root >= 0 && root <= 1; }

std::optional<float> firstWithin(std::initializer_list<float> roots) {
    for (float root : roots)
        if (within(root))
            return root;
    return {};
}

// std::pow gives NaN for a negative base with such an exponent, so the sign is put back
// afterwards.
float cubeRoot(float v) { return std::copysign(std::pow(std::fabs(v), 1 / 3.f), v); }

// The solution of a·s³ + b·s² + c·s + d = 0 between 0 and 1, if there is one.
std::optional<float> solveCubic(float a, float b, float c, float d) {
    // Handles at one and two thirds of the way make a and b 0, and the solution is then t itself.
    if (std::fabs(a) < 1e-5f) {
        if (std::fabs(b) < 1e-5f)
            return firstWithin({-d / c});
        float root = std::sqrt(c * c - 4 * b * d);
        return firstWithin({(root - c) / (2 * b), -(root + c) / (2 * b)});
    }
    if (d == 0)
        return 0;
    b /= a, c /= a, d /= a;
    float q = (3 * c - b * b) / 9, r = (9 * b * c - 27 * d - 2 * b * b * b) / 54, third = b / 3;
    float discriminant = q * q * q + r * r;
    if (discriminant > 0) {
        float root = std::sqrt(discriminant);
        return firstWithin({cubeRoot(r + root) + cubeRoot(r - root) - third});
    }
    if (std::fabs(discriminant) < 1e-5f) {
        float m = cubeRoot(r);
        return firstWithin({2 * m - third, -m - third});
    }
    // q is negative here, and there are three real roots. For the positions 0, 0, 1, 1 and t =
    // 0.5, they are 0.5, 1.366 and -0.366, and only the first is within the range.
    float k = 2 * std::sqrt(-q), angle = std::acos(r / (std::fabs(q) * std::sqrt(-q))) / 3;
    return firstWithin({k * std::cos(angle + 4 * kPi / 3) - third, k * std::cos(angle) - third,
                        k * std::cos(angle + 2 * kPi / 3) - third});
}

}

float BezierCurve::evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const {
    if (t < 1e-5f)
        return from.value;
    if (t > 1 - 1e-5f)
        return to.value;
    float p0 = from.position, p1 = from.handleRight.x, p2 = to.handleLeft.x, p3 = to.position;
    // Here s is where the Bezier curve of the positions reaches t. The value then follows s in a
    // straight line, so the y of the handles isn't used.
    std::optional<float> s =
        solveCubic(p3 + 3 * p1 - (p0 + 3 * p2), 3 * p0 - 6 * p1 + 3 * p2, 3 * p1 - 3 * p0, (p0 - p3) * t);
    return s ? from.value + (to.value - from.value) * *s : from.value;
}

}
