#include "engine/core/Trigonometry.h"

#include <cmath>

namespace Tessaro {

namespace {

constexpr double kHalfPi = 1.57079632679489661923;
constexpr float kMeaningless = 1e9f;   // from here on, neighbouring floats are more than a full turn apart

// Taylor series, accurate to float precision for angles up to pi/4.
double sineNear0(double x) {
    double q = x * x;
    return x * (1 - q / 6 * (1 - q / 20 * (1 - q / 42 * (1 - q / 72 * (1 - q / 110)))));
}

double cosineNear0(double x) {
    double q = x * x;
    return 1 - q / 2 * (1 - q / 12 * (1 - q / 30 * (1 - q / 56 * (1 - q / 90 * (1 - q / 132)))));
}

float sineOfQuarters(double radians, int shift) {
    double quarters = std::floor(radians / kHalfPi + 0.5);
    double rest = radians - quarters * kHalfPi;
    switch ((static_cast<long long>(quarters) + shift) & 3) {
    case 0:
        return static_cast<float>(sineNear0(rest));
    case 1:
        return static_cast<float>(cosineNear0(rest));
    case 2:
        return static_cast<float>(-sineNear0(rest));
    default:
        return static_cast<float>(-cosineNear0(rest));
    }
}

// Expects t from 0 to 1. Halving the angle first makes the series converge quickly.
double arcTangent(double t) {
    double h = t / (1 + std::sqrt(1 + t * t));
    double q = h * h;
    double sum = 0;
    for (int n = 21; n >= 1; n -= 2)
        sum = 1.0 / n - q * sum;
    return 2 * h * sum;
}

}

float sine(float radians) { return std::fabs(radians) < kMeaningless ? sineOfQuarters(radians, 0) : 0; }

float cosine(float radians) { return std::fabs(radians) < kMeaningless ? sineOfQuarters(radians, 1) : 1; }

float angleOf(float x, float y) {
    double ax = std::fabs(x), ay = std::fabs(y);
    if (ax == 0 && ay == 0)
        return 0;
    double angle = ay <= ax ? arcTangent(ay / ax) : kHalfPi - arcTangent(ax / ay);
    if (x < 0)
        angle = 2 * kHalfPi - angle;
    return static_cast<float>(y < 0 ? -angle : angle);
}

}
