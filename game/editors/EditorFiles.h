#pragma once

#include "game/data/LevelInfo.h"

#include <optional>
#include <string>

namespace Tessaro {
struct XmlElement;
}

namespace Fluvo {

// Where the level editor finds and leaves its files. A level is called like the picture of its ground. The
// game's own files stay as they are: what was changed lies among the player's documents, and is opened there
// from then on.
namespace EditorFiles {

void mount();          // at the start of the program, so that the game finds the levels that were saved
void mountChanges();   // the shapes and maps that were saved replace those of the game, for --editor only
std::string changedDefinition(const std::string& definition);
bool write(const std::string& path, const Tessaro::XmlElement& document);   // as a whole, or not at all
std::string changedLevel(const std::string& soil);                          // where it is saved
std::string triedLevel();                                                   // what a test play reads
std::string thingsOf(const std::string& soil);     // that are opened: the changed ones, if there are any
std::string groupsOf(const std::string& things);   // beside them

std::string changedLocation(const std::string& name);   // where the map of "location1" is saved

// The level of the game with this ground.
std::optional<LevelPlacementRecord> findRow(const std::string& soil);

}

}
