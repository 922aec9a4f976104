#pragma once

#include "engine/scene/Tween.h"

#include <string>

namespace Tessaro {

// The easing that a script names, such as "cubic"; "quadratic" if it names none. With kIn, the movement ends
// slowly; with kOut, it starts slowly. Tween.h lists the exceptions.
class Easing {
public:
    enum Direction { kOut = -1, kIn = 1 };

    Easing(const std::string& tweenType, Direction direction)
        : mFunction(Tween::getEaseFunction(tweenType.empty() ? "quadratic" : tweenType, direction)) {}

    float operator()(float t) const { return t >= 1 ? 1 : mFunction(t, 0, 1, 1); }

private:
    Tween::EaseFunction mFunction;
};

}
