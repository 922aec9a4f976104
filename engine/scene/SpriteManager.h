#pragma once

#include "engine/scene/SpriteFiles.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

class Sprite;

// Stores the contents of sprite files and sprite collections, so that each is only read once.
class SpriteManager {
public:
    static SpriteManager* getInstancePtr();

    // `name` is a sprite in a loaded collection, or the path of a ".sprite" file. Null if there is neither.
    SharedPtr<const SpriteDescription> getDescription(const std::string& name);
    std::unique_ptr<Sprite> createSprite(const std::string& name);   // shows nothing if there is neither

    // Loads a binary file with all the sprites of a character or a map.
    bool loadCollection(const std::string& path);
    void unloadCollection(const std::string& path);

    // Frees the contents of files that no sprite uses any more, with their pictures.
    void releaseUnused();

private:
    SpriteManager() = default;

    struct Entry {
        SharedPtr<const SpriteDescription> description;
        std::string collection;   // empty for a single file
    };
    SharedPtr<const SpriteDescription> _add(const std::string& name, SpriteDescription sprite,
                                            const std::string& collection);

    std::map<std::string, Entry> mEntries;
    std::vector<std::string> mCollections;
};

}
