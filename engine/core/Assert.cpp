#include "engine/core/Assert.h"

#include "engine/core/Logger.h"

#include <cstdlib>

namespace Tessaro {

namespace {

void logAndAbort(const char* condition, const char* file, int line) {
    Logger::printf("Tessaro", Logger::Fatal, "Assertion failed: %s (%s:%d)\n", condition, file, line);
    std::abort();
}

AssertHandler sHandler = logAndAbort;

}

AssertHandler setAssertHandler(AssertHandler handler) {
    AssertHandler previous = sHandler;
    sHandler = handler ? handler : logAndAbort;
    return previous;
}

void assertionFailed(const char* condition, const char* file, int line) { sHandler(condition, file, line); }

}
