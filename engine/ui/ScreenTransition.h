#pragma once

#include "engine/core/PropertyList.h"

#include <memory>

namespace Tessaro {

// Covers the view while the stack of screens changes underneath, then uncovers it. This base keeps the time;
// a kind draws what covers.
class ScreenTransition {
public:
    enum Type { kWipe, kFade, kBlock, kSlide, kIris, kWidgetSlide, kOrb };
    enum State { kStarted, kCovering, kCovered, kUncovering, kFinished };   // covered for exactly one frame

    virtual ~ScreenTransition() = default;

    virtual void start(const PropertyList& parameters, float duration);
    virtual State update(float dt);
    virtual void draw() {}

protected:
    // How much is covered, 0 to 1: it rises in the first half, rests for the pause and falls in the second.
    float getCoverage() const;
    bool isUncovering() const { return mUncovering; }

    float mElapsed = 0;
    float mDuration = 0;
    float mPauseLength = 0;

private:
    bool mWasCovered = false;
    bool mUncovering = false;
};

// Null for a type that nobody makes. The engine makes types 0 to 5; a loader is asked for the others.
using TransitionLoader = std::unique_ptr<ScreenTransition> (*)(int type);
std::unique_ptr<ScreenTransition> createTransition(int type);
void addTransitionLoader(TransitionLoader loader);

}
