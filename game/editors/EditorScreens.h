#pragma once

#include "engine/ui/ScreenManager.h"

#include <functional>

// Returns the function that makes a screen of this folder, or null for an unknown id.
namespace Fluvo::EditorScreens {

Tessaro::ScreenManager::ScreenMaker find(int screenId);

// Calls `quit`, which ends the program. If an editor has unsaved work, it asks the player first. A second
// call, while the question is open, ends the program at once.
void close(std::function<void()> quit);

}
