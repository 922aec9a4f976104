#pragma once

namespace Tessaro {

constexpr float kPi = 3.14159265358979f;
constexpr float kDegree = kPi / 180;   // in radians

// The C library's results differ in the last digit between machines. Code that moves fluid, soil or objects
// uses these functions, so that a level plays the same everywhere.
float sine(float radians);
float cosine(float radians);
float angleOf(float x, float y);   // the angle of the vector (x, y), from -pi to pi; 0 for the zero vector

}
