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

// The steps that may be shown when a map opens, in this order.
enum StepKind {
    kIntroStep,
    kDuckFlightStep,   // new ducks fly to the counter, and water runs to the next level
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
    kMoonRisesStep,
    kExpertModeStep,
    kRatingStep,
    kNextScreenStep,
    kRemoveEnergyStep,
    kGoNextStep,
    kStepKindCount
};

constexpr float kUntilEnded = -1;

struct MapStep {
    float seconds = kUntilEnded;   // until the next step; kUntilEnded: until end() is called
    bool isQuiet = false;          // the step may begin while the map is still moving
    Tessaro::SharedPtr<Tessaro::IAction> action = {};   // null: no animation
    std::function<void()> begins = {};
};

// Runs one step at a time, and holds at most one of each kind. While there are steps, the map ignores
// touches.
class MapSteps {
public:
    explicit MapSteps(Tessaro::ActionTimeline& timeline) : mTimeline(timeline) {}

    void add(StepKind kind, MapStep step);                               // replaces a step of the same kind
    void end(StepKind kind);                                             // even if it hasn't begun
    bool has(StepKind kind) const { return mSteps[kind].has_value(); }   // waiting or running
    bool isRunning() const;
    void update(float dt, bool isMapAtRest = true);

private:
    Tessaro::ActionTimeline& mTimeline;
    std::array<std::optional<MapStep>, kStepKindCount> mSteps;
    int mCurrent = -1;   // the running step; -1: none
};

}
