#pragma once

#include <limits>

namespace Tessaro {

// The scroll position of a list, map, wheel or carousel along one axis. The position follows a finger, glides
// on after a flick, returns from beyond an end, and moves with the mouse wheel or an animation (`play`). The
// movement doesn't depend on the frame rate.
//
//     void dragged(const FingerInfo& finger) override { mScroll.follow(stepAlong(finger), speedAlong(finger)); }
//     bool update(WidgetUpdateRecord&, float dt) override { mScroll.update(dt, isHeld()); ... }
class Scroller {
public:
    enum Easing { kLinear, kEaseOut, kEaseBoth };
    struct Play {
        float from = 0;
        float to = 0;
        float seconds = 0;   // for one movement from `from` to `to`, or back
        Easing easing = kEaseOut;
        int ways = 1;      // number of movements; 2: there and back
        float delay = 0;   // seconds before the first movement
        float rest = 0;    // seconds after each movement
    };

    void follow(float step, float newSpeed);   // moves with a finger; ignored during an animation
    void stop();                               // for a finger that goes down; doesn't stop an animation
    void update(float dt, bool isHeld);        // isHeld: a finger holds the widget

    void play(const Play& play);
    bool isPlaying() const { return mPlay.ways > 0; }   // an animation or the mouse wheel moves it
    // Scrolls smoothly by `way`. Calls during this movement add up. During an animation, this does nothing
    // and returns false.
    bool turnWheel(float way);

    void setEnds(float newLower, float newUpper);
    bool isOutside() const { return position < lower || position > upper; }
    // Moves towards `target` by `share` of the distance per 1/60 second. Once the distance is `near` or less,
    // the position becomes `target`.
    void settle(float target, float dt, float share, float near);

    float position = 0;
    float speed = 0;   // per second
    float lower = -std::numeric_limits<float>::infinity();
    float upper = std::numeric_limits<float>::infinity();
    float overscroll = std::numeric_limits<float>::infinity();   // how far the position may be beyond an end
    float give = 0.5f;    // beyond an end, the position moves by this share of the finger's movement
    float glide = 0.9f;   // the share of the speed that is left after 1/60 second
    float slowest = 4;    // below this speed it stops

private:
    void _play(float dt);
    void _limit();

    Play mPlay{.ways = 0};
    float mTime = 0;   // seconds since the current movement began; negative during the delay
    bool mIsWheel = false;
};

}
