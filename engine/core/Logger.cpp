#include "engine/core/Logger.h"

#include "engine/core/Assert.h"

#include <cstdarg>
#include <cstdio>

namespace Tessaro {

namespace {

int sMinimumSeverity = Logger::Verbose;

}

void Logger::printf(const char* tag, int severity, const char* format, ...) {
    if (severity == Profile || severity < sMinimumSeverity)
        return;
    std::fprintf(stderr, "[%s] %s:", tag, severityToString(severity));
    va_list arguments;
    va_start(arguments, format);
    std::vfprintf(stderr, format, arguments);
    va_end(arguments);
}

const char* Logger::severityToString(int idx) {
    static const char* const names[] = {"VERBOSE", "DEBUG", "INFO", "WARN", "ERROR", "FATAL", "PROFILE"};
    TESSARO_ASSERT(0 <= idx && idx <= 6 && "Unknown severity");
    return names[idx];
}

void Logger::setMinimumSeverity(int severity) { sMinimumSeverity = severity; }

}
