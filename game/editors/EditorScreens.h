#pragma once

#include "engine/ui/ScreenManager.h"

// Returns the function that makes a screen of this folder, or null for an unknown id.
namespace Fluvo::EditorScreens {

Tessaro::ScreenManager::ScreenMaker find(int screenId);

}
