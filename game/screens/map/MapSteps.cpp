/*
 * Keeps the waiting steps in an array indexed by their kind, so the order of StepKind is the order
 * of showing. update() ends a step whose time is up and may begin the next in the same call.
 */
#include "game/screens/map/MapSteps.h"

#include "engine/actions/ActionTimeline.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

namespace {
constexpr int kTrack = 0;
}

void MapSteps::add(StepKind kind, MapStep step) {
    mSteps[kind] = std::move(step);
    // A replaced step that was running counts as waiting again and begins anew.
    if (mCurrent == kind)
        mCurrent = -1;
}

void MapSteps::end(StepKind kind) {
    mSteps[kind].reset();
    if (mCurrent == kind)
        mCurrent = -1;
}

bool MapSteps::isRunning() const {
    return std::any_of(mSteps.begin(), mSteps.end(), [](const auto& step) { return step.has_value(); });
}

void MapSteps::update(float dt, bool isMapAtRest) {
    if (mCurrent >= 0) {
        MapStep& step = *mSteps[mCurrent];
        if (step.seconds == kUntilEnded)
            return;
        step.seconds -= dt;
        if (step.seconds > 0)
            return;
        end(StepKind(mCurrent));
    }
    const auto next =
        std::find_if(mSteps.begin(), mSteps.end(), [](const auto& step) { return step.has_value(); });
    // The first waiting step decides: if it isn't quiet, a quiet one behind it waits as well until
    // the map rests.
    if (next == mSteps.end() || !(isMapAtRest || (*next)->isQuiet))
        return;
    mCurrent = int(next - mSteps.begin());
    if ((*next)->action)
        mTimeline.addActionToTrack(kTrack, (*next)->action);
    if (const auto begins = std::exchange((*next)->begins, nullptr))   // the function may end its own step
        begins();
}

}
