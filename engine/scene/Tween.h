#pragma once

#include <string>

namespace Tessaro::Tween {

// Returns the value at time `t` of a change from `b` to `b + c` that takes the time `d`.
using EaseFunction = float (*)(float t, float b, float c, float d);

// The names are "quadratic", "cubic", "quartic" and "quintic", the same four after "dual ", "bounce" and
// "simple bounce". If `direction` is negative, the first four start slowly, their "dual" forms are slow at
// both ends, and "bounce" bounces. If it is positive, the first four end slowly, their "dual" forms are slow
// in the middle, and "bounce" is linear. With direction 0 or an unknown name, the change is linear.
EaseFunction getEaseFunction(const std::string& name, int direction);

// The function's number in files, from 0 (linear) to 20.
int getEaseFunctionId(EaseFunction function);
EaseFunction getEaseFunctionForId(int id);

}
