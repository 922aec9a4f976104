#pragma once

#include <string>

namespace Tessaro::Tween {

// Returns the value at time `t` of a change from `b` to `b + c` that takes the time `d`.
using EaseFunction = float (*)(float t, float b, float c, float d);

// The names are "quadratic", "cubic", "quartic" and "quintic", the same four after "dual ", "bounce" and
// "simple bounce". The first four start slowly with a direction below 0, and end slowly above 0. Their "dual"
// forms are slow at both ends below 0, and slow in the middle above 0. "bounce" only bounces below 0. With
// direction 0 or an unknown name, the change is linear.
EaseFunction getEaseFunction(const std::string& name, int direction);

// The function's number in files, from 0 (linear) to 20.
int getEaseFunctionId(EaseFunction function);
EaseFunction getEaseFunctionForId(int id);

}
