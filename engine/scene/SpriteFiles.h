#pragma once

#include "engine/core/SharedPtr.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tessaro {

struct SpriteFrames;

using SpriteDescription = std::vector<SharedPtr<const SpriteFrames>>;   // all flip-books of a sprite

// Reads a "Sprite" XML document, which contains the animations of one sprite. `file` is named in the log.
bool readSprite(std::string_view bytes, SpriteDescription& sprite, const std::string& file = {});

// Reads a binary file with many sprites in folders. "map/gate/door" is the sprite "door" in the folder
// "map/gate".
bool readSpriteCollection(std::string_view bytes,
                          std::vector<std::pair<std::string, SpriteDescription>>& sprites);

}
