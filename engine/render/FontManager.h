#pragma once

#include "engine/render/BitmapFont.h"

#include <map>
#include <memory>
#include <string>

namespace Tessaro {

// The fonts by name, "normal" and "outlined" among them. Loaded once, when the game starts.
class FontManager {
public:
    static FontManager* getInstancePtr();

    BitmapFont* getFont(std::string_view name);   // null when absent
    LoadStatus loadFont(const std::string& name, const std::string& path);

private:
    std::map<std::string, std::unique_ptr<BitmapFont>, std::less<>> mFonts;
};

}
