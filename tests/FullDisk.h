#pragma once

#include <sys/resource.h>

#include <csignal>

// While an instance exists, no file can grow, as on a full disk.
class FullDisk {
public:
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &mBefore);
        const rlimit nothing{0, mBefore.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &mBefore);
        std::signal(SIGXFSZ, mAction);
    }

private:
    rlimit mBefore{};
    void (*mAction)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
