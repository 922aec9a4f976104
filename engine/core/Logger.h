#pragma once

namespace Tessaro {

// Writes "[tag] SEVERITY:text" to stderr. The tag names the module. The format must end with a line break.
class Logger {
public:
    enum Severity { Verbose, Debug, Info, Warn, Error, Fatal, Profile };   // Profile is never printed

    static void printf(const char* tag, int severity, const char* format, ...)
        __attribute__((format(printf, 3, 4)));
    static const char* severityToString(int severity);
    static void setMinimumSeverity(int severity);
};

}
