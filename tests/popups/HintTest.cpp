// Tests the pages with tips about the things in a level.

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/screens/popups/Screen_Hint.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

struct Tips : Screen_Hint {
    // The keys of all texts. No language is loaded, so they end with "*L*".
    std::string read() {
        constexpr int kWords = 3, kNext = 5;
        std::string keys = mWidgets.neededWidget<Tessaro::Widget_Label>(kWords).getText();
        while (mWidgets.neededWidget(kNext).isVisible()) {
            buttonPressed(kNext);
            keys += mWidgets.neededWidget<Tessaro::Widget_Label>(kWords).getText();
        }
        return keys;
    }
};

TEST(Hints, AreTrueInTheirLevel) {
    const struct {
        const char* level;
        const char* tips;
        LevelVersion version = LevelVersion::Normal;
    } cases[] = {
        // The tap never runs dry.
        {"s_between_stones", "HINT_DUCK*L*HINT_SOIL*L*"},
        // No duck may wake up.
        {"s_between_stones_C_zeroduck", "HINT_SLEEPING_DUCK*L*HINT_SOIL*L*"},
        // The switch mustn't be used, either.
        {"s_spin_cycle_C_greedy", "HINT_SLEEPING_DUCK*L*HINT_SOIL*L*HINT_FLUID*L*"},
        // Water spoils these ducks.
        {"s_moss_grows_fat", "HINT_POISON_DUCK*L*HINT_SOIL*L*HINT_FLUID*L*"},
        // The same level with the ducks of another friend.
        {"s_moss_grows_fat_C_swap", "HINT_DUCK*L*HINT_SOIL*L*HINT_FLUID*L*"},
        // The finger breaks stone, too.
        {"s_turn_the_wheel_C_drill", "HINT_SWITCH*L*HINT_DUCK*L*HINT_FLUID*L*"},
        // A finger can move the plug on the floor drain, but not a plughole.
        {"s_keep_pressing", "HINT_BUTTON*L*HINT_BOARD*L*HINT_DUCK*L*"},
        {"s_side_trip", "HINT_DUCK*L*HINT_SOIL*L*"},
        // By day, there is a tap for each. At night, only ice makes cold water.
        {"s_hot_and_cold", "HINT_HOT_DUCK*L*HINT_COLD_DUCK*L*HINT_HOT_TAP*L*"},
        {"s_hot_and_cold", "HINT_COLD_DUCK*L*HINT_ICICLE*L*HINT_DUCK*L*", LevelVersion::Expert},
    };
    const Hush hush;   // the pictures aren't baked here
    TestCanvas::window();
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    Tessaro::TextManager::clearAllTexts();   // an earlier test may have loaded some
    const TestTables tables;
    for (const auto& c : cases) {
        Tips tips;
        tips.loadPropertyList({{"NormalLevelID", c.level}, {"LevelVersion", int(c.version)}});
        tips.enter();
        EXPECT_EQ(tips.read(), c.tips) << c.level;
    }

    Tessaro::TextManager::readScript("TEXT_ID\tenglish\t\n"
                                     "HINT_s_side_trip_1\tOne \t\n"
                                     "HINT_s_side_trip_2\ttwo \t\n"
                                     "HINT_s_side_trip_3\tthree\t\n",
                                     {Tessaro::kEnglish});
    Tips own;
    own.loadPropertyList({{"NormalLevelID", "s_side_trip"}});
    own.enter();
    EXPECT_EQ(own.read(), "One two three") << "the level has only two things to explain";
    Tessaro::TextManager::clearAllTexts();
}

}
}
