// The screens around a level, tested with their real layouts: which screens they open, with which arguments,
// and how often.

#include "engine/files/FileManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "game/data/levels/LevelChoice.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

using namespace Fluvo;
using namespace Tessaro;

namespace {

PropertyList sGoal;   // arguments of the last Goal that was opened

// Takes the place of a real screen and only keeps its arguments. The id is a template argument
// because make() is called without any.
template <int id> class Goal final : public GameScreen {
public:
    Goal() : GameScreen(id) {}
    void loadPropertyList(const PropertyList& properties) override { sGoal = properties; }
    void enter() override {}
    void exit() override {}
    void update(bool, float) override {}
    void draw(int) override {}
};
template <int id> std::unique_ptr<GameScreen> make() { return std::make_unique<Goal<id>>(); }

// Opens real screens and ends at a Goal, which is either the game (524) or the map (537). A test
// pushes a screen, taps, lets time pass with run() and then compares stack() and sGoal.
class Road : public testing::Test {
protected:
    Road() {
        TestCanvas::window();
        FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
        ScreenManager::addScreenLoader(ScreenList::find, 50);
        // Returning nullptr leaves the other ids to ScreenList::find.
        ScreenManager::addScreenLoader(
            [](int id) -> ScreenManager::ScreenMaker {
                return id == kScreenGame          ? make<kScreenGame>
                       : id == kScreenLocationMap ? make<kScreenLocationMap>
                                                  : nullptr;
            },
            40);
        // These settings are shared by the tests, so each test has to begin with the same ones.
        StartSteps::setList({});
        GameSettings::playerPlace() = {};
        GameSettings::energySystem().setEnergy(5);
    }
    // This runs before the members are destroyed, so the screens close while `tables` still
    // exists.
    ~Road() override { ScreenManager::shutDown(); }

    static void push(int id, const PropertyList& properties = {}) {
        // Forgets the last Goal, so that a test can't pass with the arguments of an earlier one.
        sGoal = {};
        ScreenManager::pushScreen(id, properties);
        ScreenManager::commitScreenChanges();
        run(0.5f);
    }
    static void run(float seconds) {
        // Adding a half rounds to whole frames: 0.05 s are 3 frames and 0.02 s are 1.
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            ScreenManager::update(1 / 60.0f);
    }
    static void tap(int widget) {
        // Touches are fractions of the screen size, hence the division. The widget has to belong
        // to the top screen.
        const Vector2 at =
            ScreenManager::peekTop()->getWidgetManager()->getWidget(widget)->getWorldPosition2D() /
            screenMetrics().size;
        ScreenManager::touchDown(0, at);
        ScreenManager::touchUp(0, at);
    }
    static std::string stack() {
        std::string ids;
        // Goes from the bottom to the top, so "535 522" means that 522 covers the popup.
        for (int i = 0; i < ScreenManager::getStackSize(); i++)
            ids += (i ? " " : "") + std::to_string(ScreenManager::getScreenAt(i)->getScreenId());
        return ids;
    }

    const Hush hush;   // the pictures aren't baked here
    TestTables tables;
};

TEST_F(Road, TheMeterShowsTheEnergyThatALevelLeaves) {
    constexpr int kMeter = 52;
    EnergySystem& energy = GameSettings::energySystem();
    push(kScreenPreLevelPowerUps, {{"NormalLevelID", "s_between_stones"}});
    run(1);
    const auto* meter = ScreenManager::peekTop()->getWidgetManager()->getWidget<Widget_ProgressBar>(kMeter);
    // The meter runs from 0 to 1, so it is scaled by the maximum. With 5 points and a price of 1
    // it has to show 4 before the level has even started.
    EXPECT_FLOAT_EQ(meter->getValue() * energy.getMaxEnergy(), energy.getEnergy() - 1);
}

TEST_F(Road, ThePopupStartsOnlyLevelsThatCanBePlayed) {
    constexpr int kLevel = 11, kChallenge = 60;
    // The locked cases come first because the loop never locks a level again. The challenge can be
    // played even while the level is locked. An empty `started` means that no level may start.
    const struct {
        bool isUnlocked;
        float energy;
        int button;
        const char *started, *stack;
    } kCases[] = {{false, 5, kLevel, "", "535"},
                  {false, 5, kChallenge, "s_between_stones_C_zeroduck", "524"},
                  {true, 0, kLevel, "", "535 522"},   // screen 522 says when there will be energy
                  {true, 5, kLevel, "s_between_stones", "524"}};
    for (const auto& wanted : kCases) {
        if (wanted.isUnlocked)
            GameSettings::unlockLevel("s_between_stones");
        GameSettings::energySystem().setEnergy(wanted.energy);
        push(kScreenLevelPopup, {{"NormalLevelID", "s_between_stones"}});
        tap(wanted.button);
        run(0.05f);
        // A second tap 3 frames after the first must not start anything else, such as the level
        // instead of the challenge. Once another screen lies on top, tap() would look for the
        // button there, so it is left out.
        if (stack() == "535")
            tap(kLevel);
        run(3);
        // The arguments are read only where a level should start; in the other cases the stack has
        // to tell.
        EXPECT_EQ(*wanted.started ? LevelChoice::of(sGoal).id : "", wanted.started);
        EXPECT_EQ(stack(), wanted.stack);
        ScreenManager::popAllScreens();
    }
    EXPECT_EQ(GameSettings::getPlayerText("LastPlayedNormalLevel"), "s_between_stones");
}

TEST_F(Road, TheResultsCanBeLeftOnceAndNotBeforeTheDucksHaveDropped) {
    push(kScreenGame);
    push(kScreenLevelResults, {{"levelID", "s_side_trip"}, {"Stars", 2}});
    constexpr int kAgain = 50, kOnward = 53;
    // This tap comes half a second after the push, which is too early: it has to be ignored and
    // not kept for later.
    tap(kOnward);
    run(1);
    EXPECT_EQ(stack(), "524 559");
    run(0.5f);
    tap(kOnward);
    run(0.02f);
    // The tap on kOnward has decided, so neither the other button nor Back may change the goal one
    // frame later.
    tap(kAgain);
    ScreenManager::requestBack();
    run(3);
    EXPECT_EQ(stack(), "537");
    EXPECT_EQ(sGoal.getInt("GoNext"), 1);
    EXPECT_EQ(sGoal.getString("Location"), "location1");
}

// Counts the sound effects instead of playing them. playStream() doesn't count, so streamed music
// can't disturb the numbers.
struct CountingSpeaker : Host::Speaker {
    struct Loaded : Host::Sample {
        float seconds() const override { return 1; }
    };
    std::shared_ptr<Host::Sample> load(std::string, float) override { return std::make_shared<Loaded>(); }
    std::shared_ptr<Host::Voice> play(const std::shared_ptr<Host::Sample>&, Host::SoundBus, bool, float,
                                      float) override {
        ++played;
        return nullptr;
    }
    std::shared_ptr<Host::Voice> playStream(std::string, Host::SoundBus, float) override { return nullptr; }
    void setVolume(Host::SoundBus, float) override {}
    void setPaused(Host::SoundBus, bool) override {}
    void update() override {}
    int played = 0;
};

TEST_F(Road, EachDuckOfTheResultsHasASound) {
    const TestFolder folder;
    std::filesystem::create_directories(folder.path + "/Fluvo/Audio");
    // load() above ignores the path it gets, so any text will do as the content of these files.
    for (int i = 1; i <= 10; ++i)
        for (const std::string sound : {"star-", "star-row-"})
            folder.write("Fluvo/Audio/" + sound + std::to_string(i) + ".flac", "a sound");
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);
    const auto countSounds = [](PropertyList results, int ducks) {
        // SoundManager owns the speaker. The plain pointer is only for reading `played`, which has
        // to happen before the next init() hands over another speaker.
        auto* speaker = new CountingSpeaker;
        SoundManager::getInstancePtr()->init("/Fluvo/Audio/sounds.xml",
                                             std::unique_ptr<Host::Speaker>(speaker));
        results.setValueForKey("NormalLevelID", "s_side_trip");
        results.setValueForKey("Stars", ducks);
        push(kScreenLevelResults, results);
        run(3);
        ScreenManager::popAllScreens();
        return speaker->played;
    };
    const PropertyList rush = {{"LevelType", kDuckRush}};
    const PropertyList babies = {{"LevelVersion", int(LevelVersion::Mystery)}, {"StarType", 2}};
    // The screen may play other sounds as well, so the run with 0 ducks is subtracted: what
    // remains is one sound for each duck.
    EXPECT_EQ(countSounds(rush, 6), countSounds(rush, 0) + 6);
    EXPECT_EQ(countSounds(babies, 10), countSounds(babies, 0) + 10);
    // Keeps the counting speaker out of later tests.
    SoundManager::destroyInstance();
}

TEST_F(Road, TheMenuAsksQuestionsAndOpensTheFirstLevelAndLaterTheMap) {
    constexpr int kPlay = 6;
    push(kScreenMainMenu, {{"FirstLoad", 1}});
    EXPECT_EQ(stack(), "550 593");
    // The answers are stored before the question closes, so that the menu has nothing left to ask.
    GameSettings::setSeenNewPublisher(true);
    GameSettings::setAge(9);   // children aren't asked for the tracking permission
    ScreenManager::change({.closes = {ScreenManager::peekTop()}});
    run(2);
    EXPECT_EQ(stack(), "550");
    tap(kPlay);
    run(3);
    for (int taps = 0; taps < 2 && stack() == "573"; taps++, run(1.5f))   // leaves the film, if there is one
        ScreenManager::requestBack();
    run(2);
    EXPECT_EQ(stack(), "524");
    EXPECT_EQ(LevelChoice::of(sGoal).id, "s_new_beginnings");

    ScreenManager::popAllScreens();
    // The first level has been opened by now, so the same button leads to the map.
    push(kScreenMainMenu);
    tap(kPlay);
    run(0.1f);
    ScreenManager::requestBack();   // too late, since Play was pressed
    // The menu is still there 0.9 s after the tap, and 0.3 s later the map has replaced it.
    run(0.8f);
    EXPECT_EQ(stack(), "550");
    run(0.3f);
    EXPECT_EQ(stack(), "537");
    EXPECT_EQ(sGoal.getString("DoTransition"), "main");
    EXPECT_TRUE(sGoal.getBool("GoLastUnlockedLevel"));
    EXPECT_EQ(sGoal.getString("NextScreen"), "");
}

}
