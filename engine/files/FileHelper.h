#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Tessaro {

// Files of the player by their real path. What ships with the game is read through the FileManager.
namespace FileHelper {

std::optional<std::string> readFile(const std::string& path);   // nothing when it is missing, or no file

// Beside the old one first: whatever happens, the one or the other is there, whole.
bool writeFile(const std::string& path, std::string_view bytes);

}

}
