#pragma once

#include <string>

namespace Tessaro {

// What an animation tells whoever listens. The codes stand in files, too.
struct AnimationEvent {
    enum Code { kBegan = 1, kPaused = 2, kStopped = 4, kLooped = 8, kFinished = 16, kMarker = 32 };

    std::string animation;
    int code;
    int value = -1;   // of a marker
};

}
