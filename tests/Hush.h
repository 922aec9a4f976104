#pragma once

#include "engine/core/Logger.h"

// Keeps the log silent while it lives: for tests that hand over what is broken.
struct Hush {
    Hush() { Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Fatal); }
    ~Hush() { Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn); }
};
