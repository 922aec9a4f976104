#include "game/data/Fonts.h"

#include "engine/files/TextManager.h"
#include "engine/render/FontManager.h"
#include "engine/render/TextureManager.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace Fluvo::GameSettings {

namespace {

using Tessaro::FontManager;
using Tessaro::TextureManager;

struct FontSet {
    std::vector<int> languages;
    const char* normal;
    const char* outlined;
    bool small;
};

const FontSet kFontOfAllOthers = {{}, "Bleeker-42", "Bleeker-42-outline", false};
const FontSet kFontSets[] = {
    {{Tessaro::kJapanese}, "DFHS-GothicW7-21", "DFHS-GothicW7-26-outline", true},
    {{Tessaro::kKorean}, "FBGreen-34", "FBGreen-34-outline", false},
    {{Tessaro::kSimplifiedChinese}, "DFPShaoNv-26", "DFPShaoNv-26-outline", true},
    {{Tessaro::kTraditionalChinese}, "DFPGirl-26", "DFPGirl-26-outline", true},
    {{Tessaro::kRussian, 17, 18}, "BalsamiqSans-Regular", "BalsamiqSans-Outline", false},
};

// Pictures that stand in texts like letters, in two sizes.
struct Sign {
    const char* font;
    std::uint32_t letter;
    const char* large;
    float largeWidth;
    const char* small;
    float smallWidth;
};

const Sign kSigns[] = {
    {"normal", 0x272F, "twitter_char_white", 50, "twitter_char_white-22", 40},
    {"outlined", 0x272F, "twitter_char_white_outlined", 50, "twitter_char_white_outlined-22", 40},
    {"normal", 0x272E, "facebook_char", 36, "facebook_char-22", 29},
    {"outlined", 0x272E, "facebook_char", 36, "facebook_char-22", 29},
    {"outlined", 0x2708, "globe-34", 43, "globe-34", 43},
    {"normal", '$', "currency_dollar-34", 17, "currency_dollar-22", 14},
    {"normal", 0x20AC, "currency_euro-34", 19, "currency_euro-22", 17},
    {"normal", 0xA5, "currency_yen-34", 19, "currency_yen-22", 17},
    {"normal", 0xA3, "currency_pound-34", 17, "currency_pound-22", 15},
    {"normal", 0xA9, "circle-c", 30, "circle-c", 30},
};

}

bool loadFonts() {
    static const FontSet* sLoaded = nullptr;
    const FontSet* wanted = &kFontOfAllOthers;
    for (const FontSet& set : kFontSets)
        if (std::ranges::count(set.languages, Tessaro::TextManager::getCurrentLanguage()))
            wanted = &set;
    if (wanted == sLoaded)
        return false;
    sLoaded = wanted;

    const std::string folder = "/Fluvo/Fonts/";
    FontManager* fonts = FontManager::getInstancePtr();
    fonts->loadFont("normal", folder + wanted->normal + ".fnt");
    fonts->loadFont("outlined", folder + wanted->outlined + ".fnt");
    for (const Sign& sign : kSigns) {
        std::string picture = folder + (wanted->small ? sign.small : sign.large) + ".png";
        fonts->getFont(sign.font)->addCharacter(sign.letter,
                                                TextureManager::getManager()->getTexture(picture),
                                                wanted->small ? sign.smallWidth : sign.largeWidth);
    }
    return true;
}

}
