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
        int ways = 1;      // to and fro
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
    // Moves to a resting place by this share of the way in a sixtieth of a second, and lands on it when near.
    void settle(float target, float dt, float share, float near);

    float position = 0;
    float speed = 0;   // per second
    float lower = -std::numeric_limits<float>::infinity();
    float upper = std::numeric_limits<float>::infinity();
    float overscroll = std::numeric_limits<float>::infinity();   // how far it may go beyond an end
    float give = 0.5f;    // how much of a finger's way it follows there
    float glide = 0.9f;   // the part of its speed that it keeps in a sixtieth of a second
    float slowest = 4;    // below this speed it stops

private:
    void _play(float dt);
    void _limit();

    Play mPlay{.ways = 0};
    float mTime = 0;   // since the beginning of this way
    bool mIsWheel = false;
};

}
