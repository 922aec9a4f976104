#pragma once

#include "game/data/levels/LevelInfo.h"

#include <optional>
#include <string>

namespace Tessaro {
struct XmlElement;
}

namespace Fluvo {

// The files of the editors. A level has the same name as the picture of its soil. The game's own files never
// change: changed levels are saved in the player's documents, and opened from there.
namespace EditorFiles {

void mount();          // call it at the start of the program, so that the game finds saved levels
void mountChanges();   // for --editor: saved shapes and maps replace those of the game
std::string changedDefinition(const std::string& definition);
// Writes the whole file or nothing; logs errors.
bool write(const std::string& path, const Tessaro::XmlElement& document);
std::string changedLevel(const std::string& soil);   // where a changed level is saved
std::string triedLevel();                            // the file for test plays
std::string thingsOf(const std::string& soil);       // the file to open: the changed one, if it exists
std::string groupsOf(const std::string& things);     // the file with the groups of this level

std::string changedLocation(const std::string& name);   // where a changed map is saved; `name` is "location1"

// Finds the level of the game with this soil.
std::optional<LevelPlacementRecord> findRow(const std::string& soil);

}

}
