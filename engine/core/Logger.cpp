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

const char* Logger::severityToString(int severity) {
    static const char* const names[] = {"VERBOSE", "DEBUG", "INFO", "WARN", "ERROR", "FATAL", "PROFILE"};
    bool known = severity >= Verbose && severity <= Profile;
    TESSARO_ASSERT(known && "Unknown severity");
    return known ? names[severity] : "UNKNOWN";
}

void Logger::setMinimumSeverity(int severity) { sMinimumSeverity = severity; }

}
