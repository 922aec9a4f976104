#pragma once

#include "engine/core/Logger.h"

// Turns off the log while it exists, for tests with broken input.
struct Hush {
    Hush() { Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Fatal); }
    ~Hush() { Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn); }
};
