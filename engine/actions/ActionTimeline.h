#pragma once

#include "engine/actions/ActionContainer.h"

#include <memory>

namespace Tessaro {

// Tracks that run side by side; on each, one action follows another. It never finishes by itself: its owner
// steps it once a frame and adds to it as it goes.
//
//     mTimeline.add<Action_Delay>(0, 0.5f);
//     mTimeline.add<Action_Callback>(0, [this] { _close(); });
class ActionTimeline : public IAction {
public:
    explicit ActionTimeline(int trackCount);

    int addTrack();   // the new track's id, counted from 0
    void addActionToTrack(int trackID, SharedPtr<IAction> action);
    template <class Action, class... Arguments> void add(int trackID, Arguments&&... arguments) {
        addActionToTrack(trackID, std::make_shared<Action>(std::forward<Arguments>(arguments)...));
    }
    int getActionUnitsForTrack(int trackID) const;   // 0: the track is idle
    void clearTrack(int trackID);                    // what was still to run never does
    void clearAllTracks();

    bool step(float dt) override;

private:
    std::vector<std::unique_ptr<ActionSequence>> mTracks;
};

}
