// Every text of the game must exist in every language, with the same placeholders, and in letters that its
// font has.

#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/FontManager.h"
#include "game/data/Fonts.h"
#include "game/data/settings/Languages.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <vector>

using namespace Fluvo;
using namespace Tessaro;

namespace {

// Loads the texts of all languages into TextManager, which is shared by the whole program, and
// remembers the keys to check. Tests switch the current language freely; the destructor puts
// English back.
class GameTexts : public testing::Test {
protected:
    GameTexts() {
        const std::string scripts = SOURCE_FOLDER "/content/Fluvo/Script/WC";
        TextManager::clearAllTexts();
        // The main table is read first and must exist, while a language without a table of its own
        // is passed over here. Its texts are then reported as missing by AreThereInEveryLanguage.
        TextManager::readScript(*FileHelper::readFile(scripts + ".txt"));
        for (int language : GameSettings::getLanguages())
            if (const auto table =
                    FileHelper::readFile(scripts + "-" + TextManager::getLanguageCode(language) + ".txt"))
                TextManager::readScript(*table);
        // The key is what stands before the first tab, or the whole line if there is no tab. Keys
        // come from the main table alone, so a key that only a language table has isn't checked.
        for (const std::string& line : StringHelper::split(*FileHelper::readFile(scripts + ".txt"), '\n'))
            if (const std::string key = line.substr(0, line.find('\t')); key != "TEXT_ID")
                keys.push_back(key);
    }
    ~GameTexts() override {
        TextManager::setCurrentLanguage(kEnglish);
        TextManager::clearAllTexts();
    }

    // Calls `visit` with each text, in each language that has it.
    template <class Visit> void visitTexts(Visit&& visit) const {
        for (int language : GameSettings::getLanguages()) {
            // The language stays switched while `visit` runs, so the callback can ask TextManager
            // which language it is in.
            TextManager::setCurrentLanguage(language);
            for (const std::string& key : keys)
                if (TextManager::hasString(key))
                    visit(key, TextManager::getString(key));
        }
    }

    std::vector<std::string> keys;
};

// The placeholders in a text, such as "%l".
std::vector<std::string> placesIn(const std::string& text) {
    std::vector<std::string> places;
    // A percent sign counts only with a letter after it: "100% sure %n" gives just "%n". A sign at
    // the very end of the text has nothing after it and ends the search.
    for (std::size_t i = text.find('%'); i != text.npos && i + 1 < text.size(); i = text.find('%', i + 1))
        if (std::isalpha(static_cast<unsigned char>(text[i + 1])))
            places.push_back(text.substr(i, 2));
    // Sorting lets a translation change the order of words, so "%l of %n" equals "%n of %l".
    // Repeated placeholders are kept, so their number must agree as well.
    std::ranges::sort(places);
    return places;
}

}

TEST_F(GameTexts, AreThereInEveryLanguage) {
    // All gaps are gathered into one text, so a single failure lists each language and key. A text
    // that exists but is empty counts as missing, too.
    std::string missing;
    for (int language : GameSettings::getLanguages()) {
        TextManager::setCurrentLanguage(language);
        for (const std::string& key : keys)
            if (!TextManager::hasString(key) || TextManager::getString(key).empty())
                missing += TextManager::getCurrentLanguageCode() + " " + key + "\n";
    }
    EXPECT_EQ(missing, "") << "these texts aren't translated yet";
}

// The list of languages shows their names as pictures.
TEST(Languages, HaveAPictureOfTheirName) {
    for (int language : GameSettings::getLanguages()) {
        const std::string code = TextManager::getLanguageCode(language);
        // The picture is looked for in the built bundle, so the content must be built before this
        // test can pass.
        EXPECT_TRUE(FileHelper::readFile(SOURCE_FOLDER "/build/bundle/Content/Fluvo/Textures/PFD2_language_" +
                                         code + ".webp"))
            << "draw it in content/Fluvo/Textures/widgets.svg";
    }
}

TEST_F(GameTexts, HaveTheSamePlaceholders) {
    visitTexts([](const std::string& key, const std::string& text) {
        // The second text is asked for in English whatever the current language is, so English
        // serves as the model for all others.
        EXPECT_EQ(placesIn(text), placesIn(TextManager::getString(key, kEnglish)))
            << TextManager::getCurrentLanguageCode() << " " << key << ": " << text;
    });
}

TEST_F(GameTexts, AreWrittenInLettersThatTheirFontHas) {
    const Hush hush;   // each letter that is missing is logged, too
    TestCanvas canvas;
    // The root must be added before the first call of loadFonts below.
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 80);
    std::set<std::string> missing;
    int loaded = -1;
    visitTexts([&](const std::string&, const std::string& text) {
        // visitTexts finishes one language before it begins the next, so the fonts are loaded once
        // per language and not once per text. The -1 makes the first text load them.
        if (const int language = TextManager::getCurrentLanguage(); language != loaded) {
            GameSettings::loadFonts();
            loaded = language;
        }
        // takeCharacter cuts one character off the front of `rest`, and a code of 0 ends the loop.
        // Codes below the space, such as line breaks, need no glyph.
        for (std::string_view rest = text; const std::uint32_t code = StringHelper::takeCharacter(rest);)
            for (const char* font : {"normal", "outlined"})
                if (code >= ' ' && !FontManager::getInstancePtr()->getFont(font)->getGlyph(code))
                    missing.insert(TextManager::getCurrentLanguageCode() + " " + font + " " +
                                   std::to_string(code) + " in " + text);
    });
    // The set holds each combination of language, font, letter and text once, however often the
    // letter occurs in that text.
    for (const std::string& letter : missing)
        ADD_FAILURE() << letter;
    // The fonts outlive this test, so those of English are loaded again for the tests that follow.
    TextManager::setCurrentLanguage(kEnglish);
    GameSettings::loadFonts();
}
