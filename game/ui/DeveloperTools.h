#pragma once

#include <string>

namespace Fluvo::DeveloperTools {

// Developers' tools are only allowed if the program was started with an editor.
void allow(bool areAllowed);
bool areAllowed();

// Returns the developers' version of a page, if they are allowed and it exists: "SN_Game_Developer.xml" adds
// buttons to the players' "SN_Game.xml".
std::string pageOf(const std::string& page);

}
