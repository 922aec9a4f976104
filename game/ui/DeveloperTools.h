#pragma once

#include <string>

namespace Fluvo::DeveloperTools {

// Developers' tools are only allowed if the program was started with an editor.
void allow(bool areAllowed);
bool areAllowed();

// Returns the developers' version of a layout, "SN_Game_Developer.xml" for "SN_Game.xml". If the tools aren't
// allowed, or this file doesn't exist, it returns `page`.
std::string pageOf(const std::string& page);

}
