/*
 * A value type for points, directions and velocities in the plane, with componentwise operators
 * and the usual products. Nothing here keeps state, and results are returned by value.
 */
#pragma once

#include <cmath>

namespace Tessaro {

struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}

    constexpr Vector2& operator+=(Vector2 o) { return *this = {x + o.x, y + o.y}; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = {x - o.x, y - o.y}; }
    constexpr Vector2& operator*=(float s) { return *this = {x * s, y * s}; }
    constexpr bool operator==(const Vector2&) const = default;

    float length() const { return std::sqrt(x * x + y * y); }
    constexpr float lengthSquared() const { return x * x + y * y; }
    // The zero vector stays zero.
    Vector2 normalized() const {
        // Lengths up to 1e-8 count as zero, which avoids dividing by zero. (3, 4) has length 5 and
        // becomes (0.6, 0.8).
        float l = length();
        return l > 1e-8f ? Vector2(x / l, y / l) : Vector2();
    }
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }   // by component
constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
constexpr Vector2 operator*(float s, Vector2 a) { return {a.x * s, a.y * s}; }
constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }

constexpr float dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
// The sign tells on which side of a the vector b lies: (1, 0) and (0, 1) give 1, swapped they give
// -1. Parallel vectors give 0.
constexpr float cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
inline float distance(Vector2 a, Vector2 b) { return (b - a).length(); }
// `t` isn't clamped: between 0 and 10, 0.25 gives 2.5, but 1.5 gives 15, beyond b.
constexpr Vector2 lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }

}
