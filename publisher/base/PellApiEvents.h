#pragma once

#include "publisher/base/PellMainQueue.h"

#include <functional>
#include <mutex>
#include <string>
#include <vector>

// An event for the game. The game gets it on its main thread. Events are kept until the library is ready, and
// until there is a listener or the game polls them.
struct PellEventBundle {
    std::string name;
    std::string jsonBundle;   // often empty
};

class PellApiEvents {
public:
    explicit PellApiEvents(PellMainQueue& main) : mMain(main) {}

    void broadcast(const std::string& name, const std::string& json = {});
    void setReady();   // sends "PELL_API_EVENT_READY", then all earlier events
    bool isReady();

    using Listener = std::function<void(const std::string& name, const std::string& json)>;
    void setListener(Listener listener);          // null: events are kept for pollBundles()
    std::vector<PellEventBundle> pollBundles();   // the events that no listener has got

private:
    void _deliver(PellEventBundle event);   // the caller holds the mutex

    PellMainQueue& mMain;
    std::mutex mMutex;
    bool mIsReady = false;
    Listener mListener;
    std::vector<PellEventBundle> mPreReady, mHeld;
};
