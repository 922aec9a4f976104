#include "engine/ui/ScreenTransition.h"

#include <algorithm>
#include <vector>

namespace Tessaro {

void ScreenTransition::start(const PropertyList& parameters, float duration) {
    mDuration = duration;
    mPauseLength = parameters.getFloat("pauseLength");
}

ScreenTransition::State ScreenTransition::update(float dt) {
    mElapsed += dt;
    if (mUncovering)
        return mElapsed >= mDuration + mPauseLength ? kFinished : kUncovering;
    if (mWasCovered) {
        mUncovering = true;
        return kCovered;
    }
    mWasCovered = mElapsed >= mDuration / 2;   // seen covered once before anything changes underneath
    return kCovering;
}

float ScreenTransition::getCoverage() const {
    float half = mDuration / 2;
    if (half <= 0)
        return 1;
    float passed = mUncovering ? mDuration + mPauseLength - mElapsed : mElapsed;
    return std::clamp(passed / half, 0.0f, 1.0f);
}

namespace {

std::vector<TransitionLoader>& loaders() {
    static std::vector<TransitionLoader> sLoaders;
    return sLoaders;
}

std::unique_ptr<ScreenTransition> createEngineTransition(int type) {
    if (type < ScreenTransition::kWipe || type > ScreenTransition::kWidgetSlide)
        return nullptr;
    return std::make_unique<ScreenTransition>();
}

}

std::unique_ptr<ScreenTransition> createTransition(int type) {
    if (auto transition = createEngineTransition(type))
        return transition;
    for (TransitionLoader loader : loaders())
        if (auto transition = loader(type))
            return transition;
    return nullptr;
}

void addTransitionLoader(TransitionLoader loader) { loaders().push_back(loader); }

}
