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
    Vector2 previousPosition;   // in the previous frame
    Vector2 start;              // where it went down
    Vector2 velocity;           // pixels per second; 0 once it rests
    Widget* holder = nullptr;

    Vector2 movement() const { return position - previousPosition; }
    void measureVelocity(float seconds);   // call once per frame; `seconds`: length of the frame

private:
    // Sums of distances and times in which the latest movements count most. The time of a movement is the
    // time since the previous movement, because a touch panel may report less often than the screen is drawn.
    Vector2 mRecentWay;
    float mRecentSeconds = 0;
    float mStillSeconds = 0;   // since the last movement
};

}
