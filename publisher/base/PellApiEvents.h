#pragma once

#include "publisher/base/PellMainQueue.h"

#include <functional>
#include <mutex>
#include <string>
#include <vector>

// What the library tells the game, on its main thread. None is lost: until the library is ready, and until
// somebody listens or asks, they wait.
struct PellEventBundle {
    std::string name;
    std::string jsonBundle;   // often empty
};

class PellApiEvents {
public:
    explicit PellApiEvents(PellMainQueue& main) : mMain(main) {}

    void broadcast(const std::string& name, const std::string& json = {});
    void setReady();   // tells so, then what has waited
    bool isReady();

    using Listener = std::function<void(const std::string& name, const std::string& json)>;
    void setListener(Listener listener);          // null: events wait again
    std::vector<PellEventBundle> pollBundles();   // those that nobody has heard yet

private:
    void _deliver(PellEventBundle event);   // the mutex is held

    PellMainQueue& mMain;
    std::mutex mMutex;
    bool mIsReady = false;
    Listener mListener;
    std::vector<PellEventBundle> mPreReady, mHeld;
};
