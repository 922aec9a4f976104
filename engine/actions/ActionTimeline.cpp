/*
 * Keeps one sequence per track and steps them all with the same frame time. Actions are appended
 * to a track by its index; step() runs each track once, then empties a track that is idle and
 * finished, so later actions are added to an empty sequence.
 */
#include "engine/actions/ActionTimeline.h"

#include "engine/core/Assert.h"

namespace Tessaro {

ActionTimeline::ActionTimeline(int trackCount) {
    for (int i = 0; i < trackCount; i++)
        addTrack();
}

int ActionTimeline::addTrack() {
    mTracks.push_back(std::make_unique<ActionSequence>());
    // Ids are indexes into mTracks. Tracks are never removed, so an id stays valid as long as the
    // timeline exists.
    return static_cast<int>(mTracks.size()) - 1;
}

void ActionTimeline::addActionToTrack(int trackID, SharedPtr<IAction> action) {
    TESSARO_ASSERT(trackID >= 0);
    TESSARO_ASSERT(trackID < static_cast<int>(mTracks.size()));
    mTracks[trackID]->addAction(std::move(action));
}

int ActionTimeline::getActionUnitsForTrack(int trackID) const {
    TESSARO_ASSERT(trackID >= 0);
    TESSARO_ASSERT(trackID < static_cast<int>(mTracks.size()));
    return mTracks[trackID]->getActionUnits();
}

void ActionTimeline::clearTrack(int trackID) { mTracks[std::size_t(trackID)]->clear(); }

void ActionTimeline::clearAllTracks() {
    for (auto& track : mTracks)
        track->clear();
}

bool ActionTimeline::step(float dt) {
    // Counting by index keeps the loop valid if an action calls addTrack() while it runs, which
    // may reallocate mTracks.
    for (std::size_t i = 0; i < mTracks.size(); i++) {
        bool idle = mTracks[i]->execute(dt);
        mTracks[i]->afterStep(dt);
        if (idle && mTracks[i]->isFinished())
            mTracks[i]->clear();   // a track never restarts, so it needn't keep finished actions
    }
    return false;
}

}
