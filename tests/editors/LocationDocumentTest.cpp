/*
 * Checks that LocationDocument leaves everything in a location's XML as it was except what an edit
 * touches. Text is read into an XmlElement and handed to the document, and writing twice, first to
 * an element and then to text, gives the string that is compared. One test sends the game's own
 * locations through unedited, the other edits a small one written to hold the awkward cases.
 */
#include "game/editors/LocationDocument.h"

#include "engine/files/FileHelper.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace Fluvo {
namespace {

using Tessaro::XmlElement;

LocationDocument parse(const std::string& text) {
    // Text that can't be read as a Location becomes an empty element, so a bad file shows up as a
    // failed comparison.
    return LocationDocument(XmlElement::read(text, "Location").value_or(XmlElement()));
}

TEST(LocationDocument, KeepsEveryLocation) {
    int locations = 0;
    for (const auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/content/Fluvo/Locations")) {
        const std::string text = *Tessaro::FileHelper::readFile(entry.path());
        if (text.find("<Location>") == std::string::npos)
            continue;
        ++locations;
        EXPECT_EQ(parse(text).write().write(), text) << entry.path();
    }
    // Without this the test would also pass if the loop had skipped every file.
    EXPECT_GT(locations, 0);
}

TEST(LocationDocument, ChangesOnlyWhatWasChanged) {
    LocationDocument document = parse(R"(<Location><!-- the garden -->
        <Gates><Gate><ID value="3"/><Strange value="x"/></Gate></Gates>
        <Widgets><!-- a tap --><Widget><Texture value="a.png"/></Widget><Widget><Texture value="b.png"/></Widget></Widgets>
        <WaterPaths><WaterPath><Name value="w"/><Properties><Property value="7 8"/><Property value="1 2,3 4"/></Properties></WaterPath>
                    <WaterPath><Properties/></WaterPath></WaterPaths>
        </Location>)");
    const auto widgets = document.all("Widgets");
    ASSERT_EQ(widgets.size(), 2u);
    // This widget has no Position yet, so set() has to create the element.
    document.set(widgets[1], "Position", "1 2");
    document.add("Widgets", "Widget", {{"Texture", "c.png"}});
    // There is no Backgrounds section yet, so add() has to create that too.
    document.add("Backgrounds", "Background", {{"Texture", "d.png"}});
    document.hide(widgets[0]);
    // Two widgets, plus the added one, minus the hidden one.
    EXPECT_EQ(document.all("Widgets").size(), 2u);
    // Places count the Property values, not the paths: 0 is "7 8" and 1 is "1 2,3 4", which must
    // be gone at the end.
    document.waters().at(1)->set("value", "5 6");
    EXPECT_EQ(document.addWater("9 9"), 2u) << "only paths with points count";

    const std::string text = document.write().write();
    for (const char* piece :
         {"<!-- the garden -->", "<Strange value=\"x\"/>", "<!-- a tap -->", "b.png", "c.png", "d.png",
          "<Position value=\"1 2\"/>", "<Name value=\"w\"/>", "value=\"5 6\""})
        EXPECT_NE(text.find(piece), std::string::npos) << piece;
    // Hiding a widget also keeps it out of the written text.
    EXPECT_EQ(text.find("a.png"), std::string::npos);
    EXPECT_EQ(text.find("1 2,3 4"), std::string::npos);
}

}
}
