#pragma once

#include "engine/ui/ScreenManager.h"

// All screens of this room, as ScreenManager::addScreenLoader wants them.
namespace Fluvo::EditorScreens {

Tessaro::ScreenManager::ScreenMaker find(int screenId);

}
