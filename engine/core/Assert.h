#pragma once

namespace Tessaro {

// Called with the failed condition as it stands in the source. The handler of the program logs and
// aborts; a test may install one that throws.
using AssertHandler = void (*)(const char* condition, const char* file, int line);

AssertHandler setAssertHandler(AssertHandler handler);   // returns the previous one
void assertionFailed(const char* condition, const char* file, int line);

}

// For programming errors only: what a file, a player or a service can get wrong is answered and logged.
#define TESSARO_ASSERT(condition)                                                                            \
    ((condition) ? static_cast<void>(0) : ::Tessaro::assertionFailed(#condition, __FILE__, __LINE__))
