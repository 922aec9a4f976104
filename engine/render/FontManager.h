#pragma once

#include "engine/render/BitmapFont.h"

#include <map>
#include <memory>

namespace Tessaro {

// The fonts by name: "normal" and "outlined". Loaded when the game starts, and again with another language:
// keep names, not pointers.
class FontManager {
public:
    static FontManager* getInstancePtr();

    BitmapFont* getFont(std::string_view name);   // null when absent
    LoadStatus loadFont(const std::string& name, const std::string& path);
    void clear() { mFonts.clear(); }

private:
    std::map<std::string, std::unique_ptr<BitmapFont>, std::less<>> mFonts;
};

}
