/*
 * Passes events on in two stages. Until setReady() they wait in mPreReady, and after that
 * _deliver() posts them to the main queue or, without a listener, adds them to mHeld. The other
 * methods lock the mutex and then call _deliver(), which must not lock it again.
 */
#include "publisher/base/PellApiEvents.h"

#include "publisher/base/PellLog.h"

#include <utility>

void PellApiEvents::broadcast(const std::string& name, const std::string& json) {
    const std::lock_guard lock(mMutex);
    if (mIsReady)
        return _deliver({name, json});
    PellLog::debug("Queuing pre-ready event %@", name);
    mPreReady.push_back({name, json});
}

void PellApiEvents::setReady() {
    const std::lock_guard lock(mMutex);
    mIsReady = true;
    _deliver({"PELL_API_EVENT_READY", {}});
    for (PellEventBundle& event : std::exchange(mPreReady, {}))
        _deliver(std::move(event));
}

bool PellApiEvents::isReady() {
    const std::lock_guard lock(mMutex);
    return mIsReady;
}

void PellApiEvents::setListener(Listener listener) {
    const std::lock_guard lock(mMutex);
    mListener = std::move(listener);
    if (mListener)
        for (PellEventBundle& event : std::exchange(mHeld, {}))
            _deliver(std::move(event));
}

std::vector<PellEventBundle> PellApiEvents::pollBundles() {
    const std::lock_guard lock(mMutex);
    return std::exchange(mHeld, {});
}

void PellApiEvents::_deliver(PellEventBundle event) {
    if (!mListener) {
        PellLog::debug("Holding event for listenter or poll: %@", event.name);
        mHeld.push_back(std::move(event));
        return;
    }
    PellLog::debug("Broadcasting event %@", event.name);
    // The task has its own copy of the listener, so an event that is already posted still goes to
    // the old listener after setListener() has replaced it.
    mMain.post([listener = mListener, event = std::move(event)] { listener(event.name, event.jsonBundle); });
}
