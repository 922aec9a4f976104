#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/files/LoadStatus.h"
#include "engine/render/Texture.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

class Subtexture;
class Texture2D;
struct TextureAtlas;

// Loads and keeps all textures. Get a texture while loading, and keep the pointer.
class TextureManager {
public:
    static TextureManager* getManager();

    // `name` is a path such as "/Fluvo/Textures/moss.webp", or a picture of a loaded atlas. Never null: the
    // error texture replaces missing and broken pictures.
    SharedPtr<Texture> getTexture(const std::string& name);
    // Sends some of the decoded pictures to the graphics card, so that the work is spread over several
    // frames. With `waits`, it waits a few milliseconds for pictures that are still being decoded. True if
    // any were ready.
    bool update(bool waits);
    void setAhead(bool isAhead);   // false: decode a picture when it is first drawn
    float getPixelsComing() const;
    bool isBusy() const;                           // many pixels must still be sent to the graphics card
    void reloadTexture(const std::string& name);   // existing pointers then show the new picture
    void removeTexture(const std::string& name);
    const SharedPtr<Texture>& getErrorTexture();

    // An atlas is a file that lists small pictures, and the large pictures, or pages, that contain them. A
    // page is only loaded when getTexture is called for one of its pictures.
    LoadStatus loadAtlas(const std::string& name);
    bool unloadAtlas(const std::string& name);
    LoadStatus reloadAtlas(const std::string& name);

    // Settings apply to all files with this name, whatever their extension.
    LoadStatus loadTextureSettings(const std::string& fileName);
    void applySettings(const std::string& name, const TextureSettings& settings);

    // Frees textures that aren't used elsewhere. Those with `alwaysInMemory` stay, unless `all` is true.
    void releaseUnused(bool all = false);
    void memoryWarning(int level);   // calls releaseUnused; `all` is true for odd levels
    void setIgnoreMemoryWarning(bool ignore) { mIgnoreMemoryWarning = ignore; }
    void clearAll();

private:
    TextureManager();
    ~TextureManager();
    std::string _fileFor(const std::string& name) const;

    std::map<std::string, SharedPtr<Texture>> mFiles;
    std::vector<std::weak_ptr<Texture2D>> mComing;
    std::map<std::string, SharedPtr<Subtexture>> mPictures;   // of all atlases
    std::map<std::string, TextureAtlas> mAtlases;
    std::map<std::string, TextureSettings> mSettings;
    SharedPtr<Texture> mErrorTexture;
    bool mIgnoreMemoryWarning = false;
    bool mIsAhead = true;
};

}
