#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Tessaro {

// For the player's own files, by their real path. Files that ship with the game are read through FileManager.
namespace FileHelper {

std::optional<std::string> readFile(const std::string& path);   // nothing if it can't be read

// Replaces the old file in one step: after a crash, either the old or the new file is there, and complete.
bool writeFile(const std::string& path, std::string_view bytes);

}

}
