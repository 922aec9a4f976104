#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/files/FileManager.h"
#include "engine/render/Texture.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

class Subtexture;
class Texture2D;
struct TextureAtlas;

// The one source of textures. It keeps what it hands out, so ask when you load and keep the pointer.
class TextureManager {
public:
    static TextureManager* getManager();

    // "/Fluvo/Textures/moss.webp", or the name of a picture on a loaded atlas. Never empty: the error texture
    // stands in for what is missing or broken.
    SharedPtr<Texture> getTexture(const std::string& name);
    // Each frame hands a part of what was decoded to the graphics card, so that none has to do all of it.
    // `waits` for them, while there is nothing else to do. True: some came.
    bool update(bool waits);
    void setAhead(bool isAhead);   // false: pictures come when they are drawn, for who looks at few of them
    float getPixelsComing() const;
    bool isBusy() const;                           // there is more than a frame should wait for
    void reloadTexture(const std::string& name);   // whoever holds it sees the new picture
    void removeTexture(const std::string& name);
    const SharedPtr<Texture>& getErrorTexture();

    // An atlas lists pictures that lie on a few pages; a page is read when one of its pictures is asked for.
    LoadStatus loadAtlas(const std::string& name);
    bool unloadAtlas(const std::string& name);
    LoadStatus reloadAtlas(const std::string& name);

    // Settings belong to a name without its extension.
    LoadStatus loadTextureSettings(const std::string& fileName);
    void applySettings(const std::string& name, const TextureSettings& settings);

    // Frees what nobody else holds, but for textures that are set to stay.
    void releaseUnused(bool all = false);
    void memoryWarning(int level);   // the same; an odd level means all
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
