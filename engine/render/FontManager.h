#pragma once

#include "engine/render/BitmapFont.h"

#include <map>
#include <memory>

namespace Tessaro {

// The fonts by name: "normal" and "outlined". They are loaded when the game starts, and again when the
// language changes, so store names instead of pointers.
class FontManager {
public:
    static FontManager* getInstancePtr();

    BitmapFont* getFont(std::string_view name);   // null if there is none
    LoadStatus loadFont(const std::string& name, const std::string& path);
    void clear() { mFonts.clear(); }

private:
    std::map<std::string, std::unique_ptr<BitmapFont>, std::less<>> mFonts;
};

}
