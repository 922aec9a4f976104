#pragma once

#include "engine/core/SharedPtr.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

class Sprite;
struct SpriteFrames;

// Keeps what sprite files and sprite collections describe, so that each is read once.
class SpriteManager {
public:
    static SpriteManager* getInstancePtr();

    using Description = std::vector<SharedPtr<const SpriteFrames>>;
    // Of a sprite in a loaded collection, or of a ".sprite" file of that path; null when there is neither.
    SharedPtr<const Description> getDescription(const std::string& name);
    std::unique_ptr<Sprite> createSprite(const std::string& name);   // shows nothing when there is neither

    // A binary file with all the sprites of a character or a map.
    bool loadCollection(const std::string& path);
    void unloadCollection(const std::string& path);

private:
    SpriteManager() = default;

    struct Entry {
        SharedPtr<const Description> description;
        std::string collection;   // empty for a file of its own
    };
    std::map<std::string, Entry, std::less<>> mEntries;
    std::vector<std::string> mCollections;
};

}
