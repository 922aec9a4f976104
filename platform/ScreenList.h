#pragma once

#include "engine/ui/ScreenManager.h"

namespace Fluvo::ScreenList {

// The function that makes this screen, or null for an unknown id.
Tessaro::ScreenManager::ScreenMaker find(int screenId);

}
