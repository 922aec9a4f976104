#include "engine/render/BitmapFont.h"

namespace Tessaro {

LoadStatus BitmapFont::loadFont(const std::string&, const std::string&) { return kMissing; }
Vector2 BitmapFont::measureString(std::string_view, float) const { return {}; }
BitmapFont::Wrapped BitmapFont::wrapText(std::string_view text, float, float) const {
    return {std::string(text), 1};
}
BitmapFont::Fitted BitmapFont::fitText(std::string_view text, Vector2, float scale) const {
    return {std::string(text), scale};
}
void BitmapFont::addCharacter(char32_t, const SharedPtr<Texture>&) {}

}
