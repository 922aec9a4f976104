#pragma once

#include <string>
#include <string_view>

namespace Tessaro {

// A file that comes with downloaded content and tells what to do with it: archives to open, sounds, textures
// and atlases that have changed, scripts for the databases, files to delete. It reaches no file outside the
// folders of the player.
namespace ArchiveDescription {

// `folder` is where the content lies. False when there is no such description, or it can't be read.
bool load(const std::string& path, const std::string& folder);
bool follow(std::string_view description, const std::string& folder);

}

}
