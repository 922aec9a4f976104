// How screens lead to each other, tested with screens that do nothing.

#include "game/flow/Navigation.h"
#include "engine/files/FileManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/Inventory.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Transitions.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

#include <gtest/gtest.h>

#include <string>

using namespace Fluvo;
using namespace Tessaro;

namespace {

int sLaunches = 0;   // how often screens were told that a level starts

// Stands in for every screen. It keeps the properties it was last given, so tests can see what a
// screen was opened with.
class EmptyScreen : public GameScreen, public LevelLaunchWatcher {
public:
    using GameScreen::GameScreen;
    void loadPropertyList(const PropertyList& properties) override { given = properties; }
    void enter() override {}
    void exit() override {}
    void update(bool, float) override {}
    void draw(int) override {}
    void levelLaunched() override { sLaunches++; }

    PropertyList given;
};

// The id is a template argument because a maker is called without arguments and has to know which
// screen to make.
template <int id> std::unique_ptr<GameScreen> make() { return std::make_unique<EmptyScreen>(id); }

// Gives the maker for a screen, or null for an id that isn't in the table.
ScreenManager::ScreenMaker loader(int id) {
    static const std::pair<int, ScreenManager::ScreenMaker> kScreens[] = {
        {kScreenGame, make<kScreenGame>},
        {kScreenLocationMap, make<kScreenLocationMap>},
        {kScreenMainMenu, make<kScreenMainMenu>},
        {kScreenLevelResults, make<kScreenLevelResults>},
        {kScreenSettings, make<kScreenSettings>},
        {kScreenSettingsBackground, make<kScreenSettingsBackground>},
        {kScreenPause, make<kScreenPause>},
        {kScreenSettingsProfile, make<kScreenSettingsProfile>}};
    for (auto [screen, maker] : kScreens)
        if (screen == id)
            return maker;
    return nullptr;
}

class Navigation : public testing::Test {
protected:
    const Hush hush;

    // The work is done here and in TearDown() rather than in a constructor because the first test
    // calls both between its cases.
    void SetUp() override {
        ScreenManager::addScreenLoader(loader, 50);
        sLaunches = 0;
    }
    void TearDown() override { ScreenManager::shutDown(); }

    // Puts the screens on the stack, the first one at the bottom. The update makes the change take
    // effect before the test goes on.
    static void start(std::initializer_list<int> ids) {
        for (int id : ids)
            ScreenManager::pushScreen(id);
        ScreenManager::commitScreenChanges();
        ScreenManager::update(0);
    }
    // Waits until the stack has changed. Returns it, with "covered" if there was a transition.
    static std::string settle() {
        // A change without a transition is there after the first update, so needing more than one
        // frame means that it was covered. The limit of 300 frames, 5 seconds, ends the wait if
        // nothing changes.
        std::string before = stack();
        int frames = 0;
        for (; stack() == before && frames < 300; frames++)
            ScreenManager::update(1 / 60.0f);
        // Lets the transition finish, so that none is still running when the test goes on.
        for (int i = 0; ScreenManager::isTransitionActive() && i < 300; i++)
            ScreenManager::update(1 / 60.0f);
        return stack() + (frames > 1 ? " covered" : "");
    }
    // The ids from bottom to top, as in "537 524".
    static std::string stack() {
        std::string ids;
        for (int i = 0; i < ScreenManager::getStackSize(); i++)
            ids += (i ? " " : "") + std::to_string(ScreenManager::getScreenAt(i)->getScreenId());
        return ids;
    }
    // The cast works because each screen the loader makes is an EmptyScreen.
    static PropertyList givenToTop() { return dynamic_cast<EmptyScreen*>(ScreenManager::peekTop())->given; }
};

}

TEST_F(Navigation, LeadsFromScreenToScreen) {
    // The stack before, the step, and the stack after it. Popping to 524 keeps what lies below it,
    // while popping to 561, which isn't on the stack, leaves 561 alone. A settings page comes with
    // 562 beneath it, and if that is there already, just the page above it is exchanged.
    const struct {
        std::initializer_list<int> from;
        void (*go)();
        const char* to;
    } cases[] = {
        {{}, [] { ScreenSettings::goMainMenu({.firstLoad = true}); }, "550"},
        {{537}, [] { ScreenSettings::goMainMenu({.wipe = true}); }, "550 covered"},
        {{550}, [] { ScreenSettings::goLocationMap({}); }, "537 covered"},
        {{550}, [] { ScreenSettings::goLocationMap({}, ScreenSettings::Cover::None); }, "537"},
        {{537, 524, 559}, [] { ScreenSettings::popToScreenAndCommit(524, {}); }, "537 524"},
        {{537, 524, 559}, [] { ScreenSettings::popToScreenAndCommit(561, {}); }, "561"},
        {{524}, [] { ScreenSettings::goPause({}); }, "524 554"},
        {{550}, [] { ScreenSettings::goSettingsPage(563, false); }, "562 563 covered"},
        {{562, 563}, [] { ScreenSettings::goSettingsPage(561, false); }, "562 561 covered"},
        {{537, 524}, [] { ScreenSettings::rebuildStack({}, 1, false); }, "537 covered"},
    };
    for (const auto& test : cases) {
        start(test.from);
        test.go();
        EXPECT_EQ(settle(), test.to);
        // Each case needs an empty stack. SetUp() comes last because the test framework calls
        // TearDown() once more at the end.
        TearDown();
        SetUp();
    }
}

TEST_F(Navigation, StartsALevelFromTheMapAndFromTheResults) {
    TestTables tables;
    start({537});
    GameSettings::playLevel({.draft = LevelDraft{.soil = "/Fluvo/Levels/01_new_beginnings.png"}});
    // The game takes the map's place instead of lying above it.
    EXPECT_EQ(settle(), "524 covered");
    EXPECT_EQ(givenToTop().getString("Level"), "/Fluvo/Levels/01_new_beginnings.png");
    EXPECT_EQ(sLaunches, 1);

    // The game from the first half is still there, so the stack is now "524 559". Afterwards a
    // single 524 is left, and the level it was given shows that it is the new one.
    start({559});
    GameSettings::playLevel({.draft = LevelDraft{.soil = "/Fluvo/Levels/02_side_trip.png"}});
    settle();
    EXPECT_EQ(stack(), "524");
    EXPECT_EQ(givenToTop().getString("Level"), "/Fluvo/Levels/02_side_trip.png");
}

// No screen for films is registered here.
TEST_F(Navigation, SkipsAFilmThatCantBeShown) {
    TestTables tables;
    const TestFolder folder;
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);
    std::filesystem::create_directories(folder.path + "/Fluvo/Movies");
    folder.write("Fluvo/Movies/journey.mp4", "pictures");
    // If the file weren't found, the film could be skipped for that reason, and the test would
    // prove nothing.
    ASSERT_TRUE(FileManager::getInstancePtr()->fileExists("/Fluvo/Movies/journey.mp4"));
    start({537, 554});
    ScreenSettings::goGame({.file = "/Fluvo/Movies/journey.mp4"});
    // With no screen to show the film, the way leads on to the map, and the 554 above it is gone.
    EXPECT_EQ(settle(), "537 covered");
}
