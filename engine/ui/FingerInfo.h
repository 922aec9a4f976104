#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

class Widget;

// A finger on the screen, and the widget that holds it.
struct FingerInfo {
    enum State { kNew, kMoved, kUp, kStill };

    int id = 0;
    State state = kNew;
    Vector2 position;
    Vector2 previousPosition;   // in the frame before
    Widget* holder = nullptr;

    Vector2 movement() const { return position - previousPosition; }
};

constexpr int kNoFinger = -1;

}
