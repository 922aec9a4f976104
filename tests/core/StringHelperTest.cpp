/*
 * Checks how names and paths are cut, how tokens are replaced, and how UTF-8 and binary data are
 * read when they are damaged. The readers must come to an end on bad input: a broken byte turns
 * into a replacement character, and a BinaryReader that has failed once gives only empty values.
 */
#include "engine/core/StringHelper.h"
#include "engine/core/BinaryReader.h"

#include <gtest/gtest.h>

namespace Tessaro::StringHelper {
namespace {

TEST(StringHelper, CutsNamesAtTheirLastDotAndSlash) {
    // An empty part in the middle is kept, but the one after a final separator is dropped.
    EXPECT_EQ(split("a;;b;", ';'), (std::vector<std::string>{"a", "", "b"}));
    // The last dot counts even if a slash comes after it.
    EXPECT_EQ(getExtension("a.b/c"), ".b/c");
    EXPECT_EQ(removeExtension("archive"), "archive");
    EXPECT_EQ(getParentDirectory("a/b/"), "a/");
    EXPECT_EQ(getParentDirectory("a"), "a");
    EXPECT_EQ(getDirectory("a"), "");
    EXPECT_EQ(dirname("a/b/c") + " " + basename("a/b/c") + " " + basename("c"), "a/b c c");
    EXPECT_EQ(appendPath("dir/", "/file"), "dir/file");
    EXPECT_EQ(appendPath("", "b"), "/b");
}

TEST(StringHelper, ReplacesOneLetterTokens) {
    PropertyList values = {{"name", "Ada"}, {"m", 4}};
    // A token is matched by the first letter of a name, so "%n" finds "name".
    EXPECT_EQ(replaceTokens("Hello %n!", values), "Hello Ada!");
    // A percent sign before a space stays, while an unknown token loses its sign and keeps its
    // letter.
    EXPECT_EQ(replaceTokens("%m of 100% sure %x", values), "4 of 100% sure x");
    EXPECT_EQ(replaceTokens("%%", values), "");
}

TEST(StringHelper, DecodesUtf8AndSurvivesBrokenBytes) {
    // The text holds characters of one, three and four bytes and then a character cut off after
    // two of its three bytes. Each of these two bytes gives its own 0xFFFD, so every call uses up
    // at least one byte and the loop ends.
    std::string_view text = "a\xE2\x82\xAC\xF0\x9F\xA6\x86\xE2\x82";
    std::vector<std::uint32_t> characters;
    while (!text.empty())
        characters.push_back(takeCharacter(text));
    EXPECT_EQ(characters, (std::vector<std::uint32_t>{'a', 0x20AC, 0x1F986, 0xFFFD, 0xFFFD}));
}

TEST(BinaryReader, FailsForGoodAfterReadingPastTheEnd) {
    // A string begins with its length in four bytes, lowest first. The 4 includes the closing
    // zero, which isn't part of the result "abc".
    const std::string bytes("\x04\0\0\0abc\0\x54\xEC\x81\xC0", 12);
    BinaryReader reader(bytes);
    EXPECT_EQ(reader.readString(), "abc");
    EXPECT_EQ(reader.readUInt32(), 0xC081EC54u);
    EXPECT_TRUE(reader && reader.eob());
    EXPECT_FALSE(reader.has(1));
    EXPECT_EQ(reader.readUInt16(), 0);
    EXPECT_FALSE(reader);

    // The length claims far more bytes than the single one that follows.
    BinaryReader liar(std::string_view("\xFF\xFF\xFF\xFFx", 5));
    EXPECT_EQ(liar.readString(), "");
    EXPECT_EQ(liar.read<char>(), 0);   // after an error, nothing more is read
    // Twice this count overflows 64 bits and leaves 2, which would seem to fit into the 12 bytes.
    EXPECT_FALSE(BinaryReader(bytes).has(0x8000000000000001u, 2));
}

}
}
