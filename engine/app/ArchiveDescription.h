#pragma once

#include <string>
#include <string_view>

namespace Tessaro {

// Installs downloaded content as an XML file describes it: opens archives, reloads sounds, textures and
// atlases, runs database scripts, and deletes files. Archives and deleted files must be in the player's
// folders.
namespace ArchiveDescription {

// `folder` contains the content. False if there is no description, or if it can't be read.
bool load(const std::string& path, const std::string& folder);
bool follow(std::string_view description, const std::string& folder);

}

}
