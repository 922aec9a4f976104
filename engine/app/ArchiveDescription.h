#pragma once

#include <string>
#include <string_view>

namespace Tessaro {

// A file that describes downloaded content: archives to open, sounds, textures and atlases that have changed,
// database scripts to run, and files to delete. It can't affect files outside the player's folders.
namespace ArchiveDescription {

// `folder` contains the content. False if there is no description, or if it can't be read.
bool load(const std::string& path, const std::string& folder);
bool follow(std::string_view description, const std::string& folder);

}

}
