#pragma once

#include <limits>

namespace Tessaro {

// Moves lists, maps, wheels and carousels along one axis: under a finger, on after a flick, back from beyond
// an end, with the mouse wheel, or as the program wants. It looks the same at any number of frames a second.
//
//     void dragged(const FingerInfo& finger) override { mScroll.follow(stepAlong(finger), speedAlong(finger)); }
//     bool update(WidgetUpdateRecord&, float dt) override { mScroll.update(dt, isHeld()); ... }
class Scroller {
public:
    enum Easing { kLinear, kEaseOut, kEaseBoth };
    struct Play {
        float from = 0;
        float to = 0;
        float seconds = 0;   // for each way
        Easing easing = kEaseOut;
        int ways = 1;      // 2: there and back
        float delay = 0;   // seconds before the first way
        float rest = 0;    // seconds after each way
    };

    void follow(float step, float newSpeed);   // a finger; ignored while the program scrolls
    void stop();                               // when a finger goes down; doesn't stop the program
    void update(float dt, bool isHeld);        // isHeld: by a finger

    void play(const Play& play);
    bool isPlaying() const { return mPlay.ways > 0; }   // also with the mouse wheel
    // Scrolls smoothly by `way`, and further if called again meanwhile. Returns false while the program
    // scrolls.
    bool turnWheel(float way);

    void setEnds(float newLower, float newUpper);
    bool isOutside() const { return position < lower || position > upper; }
    // Moves towards `target` by this share of the distance per 1/60 second, and stops there when it is as
    // near as `near`.
    void settle(float target, float dt, float share, float near);

    float position = 0;
    float speed = 0;   // per second
    float lower = -std::numeric_limits<float>::infinity();
    float upper = std::numeric_limits<float>::infinity();
    float overscroll = std::numeric_limits<float>::infinity();   // how far it may go beyond an end
    float give = 0.5f;    // the share of a finger's movement that it follows there
    float glide = 0.9f;   // the share of its speed that is left after 1/60 second
    float slowest = 4;    // below this speed it stops

private:
    void _play(float dt);
    void _limit();

    Play mPlay{.ways = 0};
    float mTime = 0;   // seconds since the beginning of this way
    bool mIsWheel = false;
};

}
