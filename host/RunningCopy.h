#pragma once

#include <string>

namespace Host {

// Tells whether another copy of the game was already running. Keep the instance while the game runs, so that
// later copies notice it. If the game is killed, the system removes it.
class RunningCopy {
public:
    explicit RunningCopy(const std::string& file);   // all copies name the same file, which stays empty
    ~RunningCopy();
    RunningCopy(const RunningCopy&) = delete;

    bool wasAlone() const { return mWasAlone; }   // whether no other copy was running when this one started

private:
    int mFile;
    bool mWasAlone;
};

}
