/*
 * Keeps sprite descriptions under their names and hands out shared pointers to them. A name is
 * looked up among the stored entries first and is otherwise read as a file path. Each entry
 * remembers the collection it came from, which decides how it goes away: unloadCollection()
 * removes those of a collection, releaseUnused() those of single files.
 */
#include "engine/scene/SpriteManager.h"

#include "engine/files/FileManager.h"
#include "engine/scene/Sprite.h"

#include <algorithm>

namespace Tessaro {

SpriteManager* SpriteManager::getInstancePtr() {
    static SpriteManager sManager;
    return &sManager;
}

SharedPtr<const SpriteDescription> SpriteManager::getDescription(const std::string& name) {
    if (auto known = mEntries.find(name); known != mEntries.end())
        return known->second.description;
    FileReadResult file = FileManager::getInstancePtr()->readFile(name);
    SpriteDescription sprite;
    // A failure isn't stored, so the next call with this name tries the file again.
    if (!file || !readSprite(file.bytes, sprite, name))
        return nullptr;
    return _add(name, std::move(sprite), {});
}

std::unique_ptr<Sprite> SpriteManager::createSprite(const std::string& name) {
    auto sprite = std::make_unique<Sprite>(name);
    sprite->loadFromFile(name);
    return sprite;
}

bool SpriteManager::loadCollection(const std::string& path) {
    if (std::find(mCollections.begin(), mCollections.end(), path) != mCollections.end())
        return true;
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    std::vector<std::pair<std::string, SpriteDescription>> sprites;
    // The file is read completely before any entry changes, so a broken collection adds nothing,
    // and its path stays out of mCollections for another try.
    if (!file || !readSpriteCollection(file.bytes, sprites))
        return false;
    for (auto& [name, sprite] : sprites)
        _add(name, std::move(sprite), path);
    mCollections.push_back(path);
    return true;
}

void SpriteManager::unloadCollection(const std::string& path) {
    // An entry that a later collection has replaced under the same name belongs to that one and
    // stays.
    if (std::erase(mCollections, path))
        std::erase_if(mEntries, [&](const auto& named) { return named.second.collection == path; });
}

void SpriteManager::releaseUnused() {
    // An animation holds its SpriteFrames and not the description, so the count of each flip-book
    // is what matters; 1 is the description's own pointer. A description without flip-books is
    // removed too.
    std::erase_if(mEntries, [](const auto& named) {
        const Entry& entry = named.second;
        return entry.collection.empty() &&
               std::all_of(entry.description->begin(), entry.description->end(),
                           [](const auto& frames) { return frames.use_count() == 1; });
    });
}

SharedPtr<const SpriteDescription> SpriteManager::_add(const std::string& name, SpriteDescription sprite,
                                                       const std::string& collection) {
    auto description = std::make_shared<const SpriteDescription>(std::move(sprite));
    mEntries.insert_or_assign(name, Entry{description, collection});
    return description;
}

}
