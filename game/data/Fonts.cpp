/*
 * Loads the two fonts for the current language and adds pictures to them that stand for single
 * characters. Whatever the language, the fonts get the names "normal" and "outlined", by which the
 * signs refer to them. loadFonts() therefore chooses a set, loads both fonts and only then adds
 * the signs.
 */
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
    bool small;         // draws each Sign with the smaller of its two pictures
    int ownSigns = 0;   // how many entries of kOwnSigns it uses, from the first
};

// Used for each language that no entry of kFontSets lists, which is why its own list is empty.
const FontSet kFontOfAllOthers = {{}, "Bleeker-42", "Bleeker-42-outline", false};
const FontSet kFontSets[] = {
    {{Tessaro::kJapanese}, "DFHS-GothicW7-21", "DFHS-GothicW7-26-outline", true, 1},
    {{Tessaro::kKorean}, "FBGreen-34", "FBGreen-34-outline", false, 1},
    {{Tessaro::kSimplifiedChinese}, "DFPShaoNv-26", "DFPShaoNv-26-outline", true, 3},
    {{Tessaro::kTraditionalChinese}, "DFPGirl-26", "DFPGirl-26-outline", true, 1},
    {{Tessaro::kRussian, 17, 18}, "BalsamiqSans-Regular", "BalsamiqSans-Outline", false},
};

// Pictures that stand for characters in texts, in two sizes.
struct Sign {
    const char* font;
    std::uint32_t letter;
    const char* large;
    float largeWidth;
    const char* small;
    float smallWidth;
};

// A sign with only one picture, like the globe, repeats it with its width, so that either size can
// be chosen.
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
};
// For fonts that lack these characters or have another sign in their place.
const Sign kOwnSigns[] = {
    {"normal", 0xA9, "circle-c", 30, "circle-c", 30},
    {"normal", 0xA5, "currency_yuan", 19, "currency_yuan", 19},
    {"outlined", 0xA5, "currency_yuan", 19, "currency_yuan", 19},
};

// The font must be loaded already. For '$', a small set takes currency_dollar-22.png with a width
// of 14, and the others take currency_dollar-34.png with 17.
void addSign(const Sign& sign, bool small) {
    const std::string picture = std::string("/Fluvo/Fonts/") + (small ? sign.small : sign.large) + ".png";
    FontManager::getInstancePtr()->getFont(sign.font)->addCharacter(
        sign.letter, TextureManager::getManager()->getTexture(picture),
        small ? sign.smallWidth : sign.largeWidth);
}

}

bool loadFonts() {
    // Null before the first call, so that one loads in any case.
    static const FontSet* sLoaded = nullptr;
    const FontSet* wanted = &kFontOfAllOthers;
    for (const FontSet& set : kFontSets)
        if (std::ranges::count(set.languages, Tessaro::TextManager::getCurrentLanguage()))
            wanted = &set;
    // Compares sets, not languages: a change between two languages that share a set loads nothing
    // and returns false.
    if (wanted == sLoaded)
        return false;
    sLoaded = wanted;

    const std::string folder = "/Fluvo/Fonts/";
    FontManager* fonts = FontManager::getInstancePtr();
    fonts->loadFont("normal", folder + wanted->normal + ".fnt");
    fonts->loadFont("outlined", folder + wanted->outlined + ".fnt");
    for (const Sign& sign : kSigns)
        addSign(sign, wanted->small);
    // These must follow kSigns, because both lists have 0xA5 for "normal": where all three are
    // used, the yuan picture is added after the yen picture.
    for (int i = 0; i < wanted->ownSigns; ++i)
        addSign(kOwnSigns[i], wanted->small);
    return true;
}

}
