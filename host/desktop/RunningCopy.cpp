#include "host/RunningCopy.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

namespace Host {

// A copy that can lock the file for itself is alone. It then shares the lock with later copies. The system
// changes the lock in one step, so that two copies can't both be alone.
RunningCopy::RunningCopy(const std::string& file)
    : mFile(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    struct flock lock {};
    lock.l_type = F_WRLCK;
    const bool isLocked = fcntl(mFile, F_OFD_SETLK, &lock) == 0;
    mWasAlone =
        isLocked || (errno != EAGAIN && errno != EACCES);   // other errors: nothing can be locked here
    lock.l_type = F_RDLCK;
    fcntl(mFile, F_OFD_SETLKW, &lock);
}

RunningCopy::~RunningCopy() { close(mFile); }

}
