#pragma once

namespace Tessaro {

// Logs the condition's source text and ends the program.
[[noreturn]] void assertionFailed(const char* condition, const char* file, int line);

}

// For programming errors only. Handle and log bad files, user input and server replies instead.
#define TESSARO_ASSERT(condition)                                                                            \
    ((condition) ? static_cast<void>(0) : ::Tessaro::assertionFailed(#condition, __FILE__, __LINE__))
