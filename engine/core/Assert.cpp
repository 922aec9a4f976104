#include "engine/core/Assert.h"

#include "engine/core/Logger.h"

#include <cstdlib>

namespace Tessaro {

void assertionFailed(const char* condition, const char* file, int line) {
    Logger::printf("Tessaro", Logger::Fatal, "Assertion failed: %s (%s:%d)\n", condition, file, line);
    std::abort();
}

}
