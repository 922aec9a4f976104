/*
 * Owns the bitmap fonts in a map and finds them by name.
 */
#include "engine/render/FontManager.h"

namespace Tessaro {

FontManager* FontManager::getInstancePtr() {
    static FontManager* sInstance = new FontManager;
    return sInstance;
}

BitmapFont* FontManager::getFont(std::string_view name) {
    const auto found = mFonts.find(name);
    return found == mFonts.end() ? nullptr : found->second.get();
}

LoadStatus FontManager::loadFont(const std::string& name, const std::string& path) {
    auto font = std::make_unique<BitmapFont>();
    const LoadStatus status = font->loadFont(path);
    // The font is stored even if loading failed. Any earlier one of this name is destroyed, so
    // pointers to it dangle.
    mFonts[name] = std::move(font);
    return status;
}

}
