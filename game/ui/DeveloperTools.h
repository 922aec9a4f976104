#pragma once

#include <string>

namespace Fluvo::DeveloperTools {

// For whoever started the program with an editor, and nobody else.
void allow(bool areAllowed);
bool areAllowed();

// A screen with buttons for developers has a page of its own with them, "SN_Game_Developer.xml", on the base
// of what players see.
std::string pageOf(const std::string& page);

}
