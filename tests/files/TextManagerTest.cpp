/*
 * Checks two kinds of tables read from text: TextManager's texts by key and language, and
 * Tweakables, whose values are written into mapped variables. Both are reached through static
 * methods, so their state outlives a test, and the Texts fixture clears the texts before and after
 * each of its tests. One test reads the game's own text table to check its form.
 */
#include "engine/files/TextManager.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/Tweakables.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

struct Texts : testing::Test {
    Texts() {
        TextManager::clearAllTexts();
        // A test may leave another language as the current one, as the one with Spanish below
        // does.
        TextManager::setCurrentLanguage(kEnglish);
    }
    ~Texts() override { TextManager::clearAllTexts(); }
};

TEST_F(Texts, AreFoundByKeyAndLanguage) {
    // The table starts with a UTF-8 byte order mark, and its rows end with a tab and a line break.
    // The break inside "Bon\njour" isn't after a tab and belongs to the text.
    TextManager::readScript(
        "\xEF\xBB\xBFTEXT_ID\tenglish\tfrenchna\t\r\nHI\tHello\tBon\njour\t\r\nNONE\t\t\t");
    EXPECT_EQ(TextManager::getString("HI"), "Hello");
    EXPECT_EQ(TextManager::getString("HI", kFrench), "Bon\njour");
    // The ending tells what is missing: "*L*" means the key exists but not in this language, "*S*"
    // that the key is unknown. An empty cell gives an empty string instead.
    EXPECT_EQ(TextManager::getString("HI", kGerman), "HI*L*");
    EXPECT_EQ(TextManager::getString("NO"), "NO*S*");
    EXPECT_EQ(TextManager::getString("NONE"), "");
    EXPECT_EQ(TextManager::getString(""), "");
    EXPECT_TRUE(TextManager::hasString("HI"));
    EXPECT_FALSE(TextManager::hasString("NO"));
}

TEST_F(Texts, ASingleLanguageBecomesTheCurrentOne) {
    const char* table = "TEXT_ID\tenglish\tSpanishLatinAmerica\t\nHI\tHello\tHola\t\n";
    // Only the Spanish column is kept, so asking for English gives the "*L*" mark although the
    // table has that text.
    TextManager::readScript(table, {kSpanish});
    EXPECT_EQ(TextManager::getString("HI"), "Hola");
    EXPECT_EQ(TextManager::getString("HI", kEnglish), "HI*L*");
    // The heading row must have the TEXT_ID column.
    EXPECT_FALSE(TextManager::readScript("english\tfrenchna\t\n"));
    EXPECT_FALSE(TextManager::readScript(""));
}

TEST_F(Texts, LanguagesAreFoundByNameAndCode) {
    int language = 0;
    EXPECT_TRUE(TextManager::getLanguageFromName("Chinese - Traditional", language));
    EXPECT_EQ(language, kTraditionalChinese);
    EXPECT_FALSE(TextManager::getLanguageFromName("klingon", language));
    // A failed search overwrites the result of the one before.
    EXPECT_EQ(language, kUnknownLanguage);
    EXPECT_EQ(TextManager::getLanguageFromCode("zh-Hans"), kSimplifiedChinese);
    // The region after the language is ignored here, while for Chinese the script decides.
    EXPECT_EQ(TextManager::getLanguageFromCode("en-GB"), kEnglish);
    EXPECT_EQ(TextManager::getLanguageCode(kSimplifiedChinese), "zh-Hans");
    // Numbers without a code of their own fall back to "en".
    EXPECT_EQ(TextManager::getLanguageCode(8) + TextManager::getLanguageCode(-1), "enen");
}

// If a cell doesn't end with a tab, all cells after it are read into the wrong column.
TEST_F(Texts, OfTheGameEndWithTabs) {
    const std::string table = *FileHelper::readFile(SOURCE_FOLDER "/content/Fluvo/Script/WC.txt");
    // Stricter than the reader: a line break inside a cell would fail here, since each line is
    // checked by itself.
    for (const std::string& line : StringHelper::split(table, '\n')) {
        EXPECT_EQ(StringHelper::split(line, '\t').size(), 5u) << line;
        EXPECT_TRUE(line.ends_with('\t')) << line;
    }
}

TEST(Tweakables, UpdateTheirMappedVariables) {
    // The first row is skipped as a heading, so "first" never gets its 9. Type names may be in
    // capitals, and the last two rows have too few and too many cells.
    Tweakables::readTable("first;float;9\nspeed;FLOAT;2.5\nname;string;x\ntwo;float\na;float;1;2\n");
    float speed = 1, unknown = 1;
    // Mapping writes the current value into the variable at once. The last argument is the owner,
    // by which the mapping is removed later.
    Tweakables::mapFloat("speed", &speed, &speed);
    Tweakables::mapFloat("first", &unknown, &unknown);
    Tweakables::mapFloat("name", &unknown, &unknown);
    EXPECT_EQ(speed, 2.5f);
    EXPECT_EQ(unknown, 1);
    Tweakables::setValue("speed", "4", Tweakables::kFloat);
    // The type doesn't match the float in the table, so the value stays 4.
    Tweakables::setValue("speed", "5", Tweakables::kInt);
    EXPECT_EQ(speed, 4);
    Tweakables::removeMappingsOfOwner(&speed);
    Tweakables::setValue("speed", "6", Tweakables::kFloat);
    EXPECT_EQ(speed, 4);
}

}
}
