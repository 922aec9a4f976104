#pragma once

#include "engine/ui/ScreenManager.h"

namespace Fluvo::ScreenList {

// Who makes the screen of that id; null for those that nobody makes.
Tessaro::ScreenManager::ScreenMaker find(int screenId);

}
