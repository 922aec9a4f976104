// Everything that the game's tables name must exist.

#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/levels/LevelInfo.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestTables.h"

#include <algorithm>
#include <filesystem>
#include <set>

namespace Fluvo {
namespace {

using Tessaro::DatabaseIterator;
using Tessaro::TextManager::hasString;

const std::string kData = SOURCE_FOLDER "/content/Fluvo/Data/";
// The pictures are taken from the build folder, so the bundle must be built before the test can
// pass.
const std::string kPictures = SOURCE_FOLDER "/build/bundle/Content/Fluvo/Textures/";

// Loads the real text script into the shared TextManager and then goes through the tables, column
// by column. A misspelled text key or a forgotten picture in a row fails here, with its name in
// the message.
TEST(Content, TablesNameOnlyWordsAndPicturesThatExist) {
    TestTables tables;
    Tessaro::TextManager::readScript(
        *Tessaro::FileHelper::readFile(SOURCE_FOLDER "/content/Fluvo/Script/WC.txt"));
    // The texts must come first in each SELECT, because only their number tells them from the
    // pictures. For Achievements, the columns 0 to 2 are looked up as text keys and column 3,
    // Image, as a file in its folder.
    const struct {
        const char* sql;
        int texts;   // number of columns with texts; the others contain pictures
        std::string folder;
    } kTables[] = {
        {"SELECT ID, PreEarnedDescription, EarnedDescription, Image FROM Achievements", 3,
         kPictures + "Achievements/"},
        {"SELECT Name, Description, LockedDescription, Texture, SilhouetteTexture, IconTexture, FullTexture"
         " FROM CollectibleInfo",
         3, kPictures},
        {"SELECT Texture FROM GateInfo", 0, kPictures}};
    for (const auto& table : kTables) {
        DatabaseIterator row(kGameDatabase, table.sql);
        int rows = 0;
        for (; row.next(); ++rows)
            for (int i = 0; i < row.getColumnCount(); ++i) {
                const std::string name = row.getStringAtIndex(i);
                EXPECT_TRUE(i < table.texts ? hasString(name) : std::filesystem::exists(table.folder + name))
                    << name;
            }
        // A query that fails or finds nothing would skip the checks above and pass unnoticed.
        EXPECT_GT(rows, 0);
    }
    // The texts are shared by the whole program, and other tests expect to find none.
    Tessaro::TextManager::clearAllTexts();
}

// Popups, gates and achievements use the numbers in the table, so the levels must really contain as many
// ducks.
TEST(Content, LevelsHoldTheDucksThatTheTablePromises) {
    constexpr int kDucksOfAChallenge = 3;   // all are won at once
    TestTables tables;
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 9);
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels()) {
        LevelStart start;
        start.id = level.id;
        start.type = level.levelType;
        const LevelFile file = LevelFile::read(level.fileName + ".xml", start);
        std::set<std::string> travellers;   // a travelling duck has one object for each stop
        // Counts the stars that can be collected in a normal visit. For a travelling duck,
        // insert() succeeds only for the first object with its TeleportID, so a duck with three
        // stops counts once. Objects without a TeleportID count one by one.
        const auto ducks = std::ranges::count_if(file.things, [&](const LevelFile::Thing& thing) {
            const std::string traveller = thing.properties.getString("TeleportID");
            return thing.properties.getString("Type") == "star" &&
                   (traveller.empty() || travellers.insert(traveller).second) &&
                   thing.properties.getString("StarType") != "note" &&   // these belong to a melody
                   thing.properties.getString("NewDuckPlacement") != "true" &&
                   thing.properties.getString("PlatinumType") != "platinum";
        });
        // For a challenge the objects in the file don't matter; the table must promise exactly the
        // fixed number.
        EXPECT_EQ(level.levelType == kChallengeLevel ? kDucksOfAChallenge : ducks, level.ducksPossible)
            << level.id;
    }
}

// A label's padding is a fraction of its size. If a layout gives it in pixels, there is no room for the text.
TEST(Content, LabelsKeepRoomForTheirWords) {
    const Hush hush;   // the pictures aren't baked here
    TestCanvas::window();
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 9);
    int labels = 0;
    for (const auto& entry : std::filesystem::directory_iterator(kData)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with("SN_") || !name.ends_with(".xml"))
            continue;
        // Each layout gets a manager of its own, so that no widget of an earlier file is visited
        // again under the wrong name.
        Tessaro::WidgetManager widgets(nullptr, Tessaro::screenMetrics().size);
        EXPECT_EQ(Tessaro::WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/" + name, widgets),
                  Tessaro::kLoaded)
            << name;
        widgets.visitWidgets([&](Tessaro::Widget& widget) {
            const auto* label = dynamic_cast<Tessaro::Widget_Label*>(&widget);
            if (!label)
                return;
            ++labels;
            const Tessaro::Sides& padding = label->padding;
            // The sum of two opposite sides is what counts: 0.1 and 0.1 leave 80 percent of the
            // label, while 12 and 12, meant as pixels, give 24 and fail.
            EXPECT_LT(std::max(padding.left + padding.right, padding.top + padding.bottom), 1)
                << name << ": " << widget.getWidgetNameAsInt();
        });
    }
    // Guards against a folder or a name pattern that no longer matches, as the loop would then
    // check nothing.
    EXPECT_GT(labels, 0);
}

}
}
