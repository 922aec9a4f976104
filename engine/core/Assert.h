#pragma once

namespace Tessaro {

// Logs the failed condition as it stands in the source, and ends the program.
[[noreturn]] void assertionFailed(const char* condition, const char* file, int line);

}

// For programming errors only: what a file, a player or a service can get wrong is answered and logged.
#define TESSARO_ASSERT(condition)                                                                            \
    ((condition) ? static_cast<void>(0) : ::Tessaro::assertionFailed(#condition, __FILE__, __LINE__))
