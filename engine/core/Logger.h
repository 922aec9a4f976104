#pragma once

namespace Tessaro {

// The one way to tell a developer something: a tag that names the module, a severity, a printf format.
// A line reads "[tag] SEVERITY:text"; the format brings its own line break.
class Logger {
public:
    enum Severity { Verbose, Debug, Info, Warn, Error, Fatal, Profile };   // Profile is never printed

    static void printf(const char* tag, int severity, const char* format, ...)
        __attribute__((format(printf, 3, 4)));
    static const char* severityToString(int severity);
    static void setMinimumSeverity(int severity);
};

}
