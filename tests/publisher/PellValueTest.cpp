// Values are the same after they were printed and parsed. Invalid JSON and values of another type are
// recognised.

#include "publisher/base/PellValue.h"

#include <gtest/gtest.h>

namespace {

// The whole number needs more than 32 bits, and the text contains characters that must be escaped.
TEST(PellValue, IsTheSameAfterPrintingAndParsing) {
    const PellValue value = PellFields{
        {"text", "a\n\"b\" \\ ü"}, {"whole", -12345678901234},          {"number", 2.5},      {"yes", true},
        {"nothing", nullptr},      {"list", PellValue::List{1, "two"}}, {"map", PellFields{}}};
    EXPECT_EQ(PellValue::parse(value.print()), value) << value.print();
    // The first two escapes are a surrogate pair and together make one character.
    EXPECT_EQ(PellValue::parse(" [\"\\ud83e\\udd86\\u00fc\"] "), PellValue(PellValue::List{"🦆ü"}));
    // The byte ff is never valid in UTF-8, and c3 lacks its second byte; each becomes U+FFFD. The
    // literal is split because "\xffb" would be read as one longer escape.
    EXPECT_EQ(PellValue("a\xff"
                        "b\xc3")
                  .print(),
              "\"a\\ufffdb\\ufffd\"")
        << "a server would refuse the whole request for an invalid text";
}

TEST(PellValue, RejectsInvalidJson) {
    for (const std::string json :
         {"", "{", "[1,]", "{\"a\"}", "{1:2}", "01x", "+1", "\"\\ud83e\"", "\"open", "nul", "1 2"})
        EXPECT_FALSE(PellValue::parse(json)) << json;
    EXPECT_FALSE(PellValue::parse(std::string(100'000, '['))) << "without a stack overflow";
}

TEST(PellValue, ReturnsTheDefaultIfTheTypeDiffers) {
    const PellValue settings = PellFields{{"debug", "true"}, {"days", 3}, {"on", 1}};
    EXPECT_FALSE(settings["debug"].getBool()) << "only numbers count as yes and no";
    EXPECT_TRUE(settings["on"].getBool());
    EXPECT_EQ(settings["days"].getText("many"), "many");
    // Looking up a name in a number gives a value that can be searched further, so a missing path
    // ends in the default.
    EXPECT_EQ(settings["days"]["none"]["at all"].getInteger(7), 7);
}

}
