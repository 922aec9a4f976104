// Tests tell what goes wrong, and nothing else.

#include "engine/core/Logger.h"

namespace {

const bool sQuiet = (Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn), true);

}
