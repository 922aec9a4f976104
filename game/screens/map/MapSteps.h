#pragma once

#include "engine/core/SharedPtr.h"

#include <array>
#include <functional>
#include <optional>

namespace Tessaro {
class ActionTimeline;
class IAction;
}

namespace Fluvo {

// What may have to be shown when a map opens, in the order in which it is.
enum StepKind {
    kIntroStep,
    kDuckFlightStep,   // ducks won fly to the counter, and water runs to the next level
    kDecorationStep,
    kLocationCompleteStep,
    kScrollToGateStep,
    kGateOpensStep,
    kGatePopupStep,
    kScrollFromGateStep,
    kAchievementStep,
    kNodeRevealStep,
    kScrollToUnlockStep,
    kUnlockStep,
    kMysteryDuckStep,
    kScrollFromUnlockStep,
    kExpertModeStep,
    kRatingStep,
    kNextScreenStep,
    kRemoveEnergyStep,
    kGoNextStep,
    kStepKindCount
};

constexpr float kUntilEnded = -1;

struct MapStep {
    float seconds = kUntilEnded;                        // that it lasts; its action may run on
    bool isQuiet = false;                               // there is nothing to watch: the map may still move
    Tessaro::SharedPtr<Tessaro::IAction> action = {};   // none: only time passes
    std::function<void()> begins = {};
};

// One step runs at a time, and each kind once. Meanwhile the map takes no finger.
class MapSteps {
public:
    explicit MapSteps(Tessaro::ActionTimeline& timeline) : mTimeline(timeline) {}

    void add(StepKind kind, MapStep step);                               // in place of one of that kind
    void end(StepKind kind);                                             // also one that hasn't begun
    bool has(StepKind kind) const { return mSteps[kind].has_value(); }   // still to come, or running
    bool isRunning() const;
    void update(float dt, bool isMapAtRest = true);

private:
    Tessaro::ActionTimeline& mTimeline;
    std::array<std::optional<MapStep>, kStepKindCount> mSteps;
    int mCurrent = -1;   // the one that has begun
};

}
