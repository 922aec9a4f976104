#pragma once

#include <string>

namespace Tessaro {

// An event that an animation reports.
struct AnimationEvent {
    enum Code { kBegan = 1, kPaused = 2, kStopped = 4, kLooped = 8, kFinished = 16, kMarker = 32 };

    std::string animation;
    int code;
    int value = -1;   // the marker's value
};

}
