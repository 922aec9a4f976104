#pragma once

#include "engine/scene/SpriteFiles.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

class Sprite;

// Keeps what sprite files and sprite collections describe, so that each is read once.
class SpriteManager {
public:
    static SpriteManager* getInstancePtr();

    // Of a sprite in a loaded collection, or of a ".sprite" file of that path; null when there is neither.
    SharedPtr<const SpriteDescription> getDescription(const std::string& name);
    std::unique_ptr<Sprite> createSprite(const std::string& name);   // shows nothing when there is neither

    // A binary file with all the sprites of a character or a map.
    bool loadCollection(const std::string& path);
    void unloadCollection(const std::string& path);

    // Forgets the files of which no sprite is left, and with them their pictures.
    void releaseUnused();

private:
    SpriteManager() = default;

    struct Entry {
        SharedPtr<const SpriteDescription> description;
        std::string collection;   // empty for a file of its own
    };
    SharedPtr<const SpriteDescription> _add(const std::string& name, SpriteDescription sprite,
                                            const std::string& collection);

    std::map<std::string, Entry> mEntries;
    std::vector<std::string> mCollections;
};

}
