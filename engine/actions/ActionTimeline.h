#pragma once

#include "engine/actions/ActionContainer.h"

#include <memory>

namespace Tessaro {

// Several tracks that run at the same time. Each track runs its actions one after another. A timeline never
// finishes: its owner steps it once a frame and may add actions at any time.
//
//     mTimeline.add<Action_Delay>(0, 0.5f);
//     mTimeline.add<Action_Callback>(0, [this] { _close(); });
class ActionTimeline : public IAction {
public:
    explicit ActionTimeline(int trackCount);

    int addTrack();   // returns the new track's id; the first one is 0
    void addActionToTrack(int trackID, SharedPtr<IAction> action);
    template <class Action, class... Arguments> void add(int trackID, Arguments&&... arguments) {
        addActionToTrack(trackID, std::make_shared<Action>(std::forward<Arguments>(arguments)...));
    }
    int getActionUnitsForTrack(int trackID) const;   // number of actions left; 0: idle
    void clearTrack(int trackID);                    // drops the actions that haven't finished
    void clearAllTracks();

    bool step(float dt) override;

private:
    std::vector<std::unique_ptr<ActionSequence>> mTracks;
};

}
