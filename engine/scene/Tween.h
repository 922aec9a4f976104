#pragma once

#include <string>

namespace Tessaro::Tween {

// The value at time `t` of a change that starts at `b`, adds `c` and takes the time `d`.
using EaseFunction = float (*)(float t, float b, float c, float d);

// "quadratic", "cubic", "quartic", "quintic", each also as "dual ...", "bounce" and "simple bounce". With a
// direction below 0, the change starts slowly; above 0, it ends slowly; "dual" ones do both. With 0 or an
// unknown name, it is linear.
EaseFunction getEaseFunction(const std::string& name, int direction);

// The function's number in files, from 0 (linear) to 20.
int getEaseFunctionId(EaseFunction function);
EaseFunction getEaseFunctionForId(int id);

}
