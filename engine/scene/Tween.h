#pragma once

#include <string>

namespace Tessaro::Tween {

// The value at `t` of a change that starts at `b`, goes `c` further and takes `d`.
using EaseFunction = float (*)(float t, float b, float c, float d);

// "quadratic", "cubic", "quartic", "quintic", each also as "dual ...", "bounce" and "simple bounce". A
// direction below 0 starts softly, above 0 ends softly; dual forms do both. 0, or an unknown name, is linear.
EaseFunction getEaseFunction(const std::string& name, int direction);

// The numbers under which files keep them, 0 (linear) to 20.
int getEaseFunctionId(EaseFunction function);
EaseFunction getEaseFunctionForId(int id);

}
