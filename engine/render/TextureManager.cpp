#include "engine/render/TextureManager.h"

#include "engine/render/ProgrammaticTexture2D.h"

namespace Tessaro {

TextureManager::TextureManager() = default;

TextureManager* TextureManager::getManager() {
    static TextureManager* sInstance = new TextureManager;
    return sInstance;
}

const SharedPtr<Texture>& TextureManager::getErrorTexture() {
    if (!mErrorTexture)
        mErrorTexture = ProgrammaticTexture2D::create("ERROR_TEX", 8, 8, {255, 26, 85});
    return mErrorTexture;
}

SharedPtr<Texture> TextureManager::getTexture(const std::string& name) {
    SharedPtr<Texture>& cached = mCache[name];
    if (!cached)
        cached = getErrorTexture();
    return cached;
}

void TextureManager::reloadTexture(const std::string&) {}
void TextureManager::removeTexture(const std::string& name) { mCache.erase(name); }
LoadStatus TextureManager::loadAtlas(const std::string&) { return kMissing; }
bool TextureManager::unloadAtlas(const std::string&) { return false; }
LoadStatus TextureManager::reloadAtlas(const std::string& name) { return loadAtlas(name); }
LoadStatus TextureManager::loadTextureSettings(const std::string&) { return kMissing; }
void TextureManager::applySettings(const std::string&, const TextureSettings&) {}
void TextureManager::memoryWarning(int) {}
void TextureManager::clearAll() { mCache.clear(); }

}
