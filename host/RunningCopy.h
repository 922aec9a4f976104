#pragma once

#include <string>

namespace Host {

// Players may run two copies of a game at once. Each copy keeps one of these while it runs. If a copy is
// killed, the system takes it back.
class RunningCopy {
public:
    explicit RunningCopy(const std::string& file);   // an empty file, which is the same for all copies
    ~RunningCopy();
    RunningCopy(const RunningCopy&) = delete;

    bool wasAlone() const { return mWasAlone; }   // whether no other copy was running when this one started

private:
    int mFile;
    bool mWasAlone;
};

}
