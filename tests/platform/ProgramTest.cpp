// How the program starts, draws and pauses.

#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "host/Record.h"
#include "tests/Hush.h"
#include "tests/platform/RunningProgram.h"

#include <atomic>
#include <fstream>
#include <thread>

using namespace Fluvo;
using namespace Tessaro;

namespace {

// The ids of ProbeScreen, which records its frames and touches. As kSlowScreen, it loads on another thread.
constexpr int kProbe = 2, kSlowScreen = 3;

class ProbeScreen final : public GameScreen {
public:
    using GameScreen::GameScreen;

    // Waits until the test allows it to go on, then fails, so that a test can look at the game
    // both while a screen loads and after an error on the other thread. The plain probe passes
    // both conditions and returns at once.
    void enter() override {
        while (getScreenId() == kSlowScreen && !sMayLoad)
            std::this_thread::yield();
        if (getScreenId() == kSlowScreen)
            throw std::runtime_error("the file is broken");
    }
    void exit() override {}
    void update(bool, float dt) override { sFrames.push_back(dt); }
    // Draws a single square, and nothing but sPlace can change the picture. Frames with the same
    // sPlace are therefore identical.
    void draw(int pass) override {
        if (pass != 0)
            return;
        useScreenProjection();
        SpriteBatch batch;
        batch.start();
        batch.drawQuad({.centre = sPlace, .size = {10, 10}});
        batch.flush();
    }
    void touchDown(int, Vector2 place) override { sTouches.push_back(place); }
    void touchUp(int, Vector2 place) override { sTouches.push_back(place); }
    bool wantsAsyncLoad() override { return getScreenId() == kSlowScreen; }

    // These are static because the ScreenManager makes and owns the screens, so a test has no
    // object to ask. sMayLoad is atomic since one thread sets it while another waits for it.
    static inline std::vector<float> sFrames;
    static inline std::vector<Vector2> sTouches;
    static inline std::atomic<bool> sMayLoad;
    static inline Vector2 sPlace = {100, 100};
};

// One function for each id, without parameters, so that the loader below can return it as a
// ScreenMaker.
template <int id> std::unique_ptr<GameScreen> makeProbe() { return std::make_unique<ProbeScreen>(id); }

class Program : public RunningProgram {
protected:
    // The records are static and would otherwise still hold the frames and touches of the test
    // before.
    Program() {
        ProbeScreen::sFrames.clear();
        ProbeScreen::sTouches.clear();
    }

    // Brings a probe to the top and forgets the frames this took, so a test counts just its own.
    // The loader returns nullptr for ids it doesn't know.
    void push(int screen) {
        ScreenManager::addScreenLoader(
            [](int id) -> ScreenManager::ScreenMaker {
                return id == kProbe        ? makeProbe<kProbe>
                       : id == kSlowScreen ? makeProbe<kSlowScreen>
                                           : nullptr;
            },
            1);
        ScreenManager::pushScreen(screen);
        // A pushed screen isn't there until the changes are committed, and the update of length 0
        // lets the controller take notice of it.
        ScreenManager::commitScreenChanges();
        controller().update(0);
        ProbeScreen::sFrames.clear();
    }
};

TEST_F(Program, StartsWithTheMenuAndKeepsTheProgress) {
    ASSERT_NE(ScreenManager::peekTop(), nullptr);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenMainMenu);
    EXPECT_TRUE(std::filesystem::exists(Host::folders().library + "/odwin.db"));
    // The query must fail: if it succeeded on the game's database, the player's settings would be
    // stored in the wrong place.
    EXPECT_FALSE(DatabaseManager::executeQuery(kGameDatabase, "DELETE FROM Settings"))
        << "the player's data is in another database";

    DataTableRow& row = DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed");
    row.getColumn("EventValue").setValue(7);
    row.save();
    frame(0.016);
    // Starts the program anew, so the 7 has to come from the disk and not from the row changed
    // above.
    start();
    EXPECT_EQ(
        DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed").getColumn("EventValue").asInt(), 7);
}

TEST_F(Program, SavesProgressBeforeItPauses) {
    DataTableRow& row = DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed");
    row.getColumn("EventValue").setValue(7);
    row.save();
    // Losing the focus has to be enough, as no frame follows and the program isn't closed before
    // the files are copied.
    mProgram->handle({Host::Event::FocusLost});

    // Starts with what is on the disk now, as if the program had been killed.
    const Host::Folders folders = Host::Folders::below(mFolder.path + "/killed");
    folders.make();
    // SQLite may hold the latest changes in the -wal file alone, so a copy of progress.db without
    // it could lack the 7.
    for (const char* file : {"/progress.db", "/progress.db-wal"})
        std::filesystem::copy_file(Host::folders().library + file, folders.library + file);
    Host::folders() = folders;
    start();
    EXPECT_EQ(
        DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed").getColumn("EventValue").asInt(), 7);
}

TEST_F(Program, NoFrameIsLongerThanAFifteenthOfASecond) {
    push(kProbe);
    // The three lengths try both ends: 0 for the first frame still gives 1/15 s, 3 s are cut to
    // 1/15 s, and 0.01 s is short enough to pass unchanged.
    frame(0);
    frame(3);
    frame(0.01);
    ASSERT_EQ(ProbeScreen::sFrames.size(), 3u);
    EXPECT_FLOAT_EQ(ProbeScreen::sFrames[0], 1 / 15.f) << "the first one";
    EXPECT_FLOAT_EQ(ProbeScreen::sFrames[1], 1 / 15.f) << "after a stall";
    EXPECT_NEAR(ProbeScreen::sFrames[2], 0.01f, 1e-6f);
}

TEST_F(Program, PausesInTheBackground) {
    push(kProbe);
    mProgram->handle({Host::Event::FocusLost});
    mProgram->handle({Host::Event::Hidden});
    frame(1);
    EXPECT_TRUE(ProbeScreen::sFrames.empty());
    mProgram->handle({Host::Event::Shown});
    mProgram->handle({Host::Event::FocusGained});
    frame(0.01);
    // The second that passed in the background isn't made up for: one frame gives one update.
    EXPECT_EQ(ProbeScreen::sFrames.size(), 1u);
}

TEST_F(Program, ReadsFoldersAsPlayersWriteThem) {
    const Hush hush;
    // Kept because HOME is changed for the whole process, and "~" must lead into the test's folder
    // meanwhile.
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", mFolder.path.c_str(), 1);
    // Spaces around the path are dropped but those inside it stay. A relative path counts as no
    // folder at all, so the value becomes empty.
    for (const auto& [written, folder] :
         {std::pair<std::string, std::string>{" /tmp/With friends ", "/tmp/With friends"},
          {"~/Our Folder", mFolder.path + "/Our Folder"},
          {"Ours", ""},
          {"../Ours", ""}}) {
        // The file is read when the program starts, so each text needs a start of its own.
        std::ofstream(Host::folders().documents + "/config.txt") << "friendsfolder=" << written << "\n";
        start();
        EXPECT_EQ(controller().getConfigValue("friendsfolder"), folder);
    }
    setenv("HOME", home.c_str(), 1);
}

// Plays nothing, as each load and voice is null, and just counts how often the sound is updated.
struct CountingSpeaker : Host::Speaker {
    using Voice = std::shared_ptr<Host::Voice>;
    std::shared_ptr<Host::Sample> load(std::string, float) override { return nullptr; }
    Voice play(const std::shared_ptr<Host::Sample>&, Host::SoundBus, bool, float, float) override {
        return nullptr;
    }
    Voice playStream(std::string, Host::SoundBus, float) override { return nullptr; }
    void setVolume(Host::SoundBus, float) override {}
    void setPaused(Host::SoundBus, bool) override {}
    void update() override { ++updates; }
    int updates = 0;
};

TEST_F(Program, SoundGoesOnWhileAnAdvertisementCoversTheGame) {
    // The choice of provider is read at the start, so it has to be in the file before.
    std::ofstream(Host::folders().documents + "/config.txt") << "advertising=house\n";
    start();
    GameSettings::setAge(30);
    GameSettings::setSeenTrackingPermission(true);
    controller().getAds().prepare();
    // The SoundManager takes ownership in the next line; the plain pointer is kept to read the
    // counter and is valid as long as the manager holds this speaker.
    auto* speaker = new CountingSpeaker;
    SoundManager::getInstancePtr()->init("", std::unique_ptr<Host::Speaker>(speaker));
    controller().getAds().getProvider().show(Host::Advertising::Interstitial, "");
    frame(0.016);
    ASSERT_TRUE(controller().getAds().getProvider().coversGame());
    // The list is made once, before the loop. If updates is 5, heard is 5 and then 6, and the
    // frames must bring it to 6 and 7, so exactly one update for each covered frame.
    for (const int heard : {speaker->updates, speaker->updates + 1}) {
        frame(0.016);
        EXPECT_EQ(speaker->updates, heard + 1) << "otherwise a film would be silent";
    }
}

TEST_F(Program, TouchesReachTheWholeScreen) {
    push(kProbe);
    // Touches come as fractions of the window and reach the screen in its own units: 1, 1 is the
    // corner at 720, 1280, and a height of 0.5 is 640.
    mProgram->handle({Host::Event::TouchDown, 0, 1, 1});
    mProgram->handle({Host::Event::TouchUp, 0, 0, 0.5f});
    EXPECT_EQ(ProbeScreen::sTouches, (std::vector<Vector2>{{720, 1280}, {0, 640}}));
}

TEST_F(Program, AScreenLoadsOnAnotherThreadAndMayFail) {
    push(kProbe);
    // Must be false before the push, or the screen could finish loading before the test has seen
    // it load.
    ProbeScreen::sMayLoad = false;
    push(kSlowScreen);
    frame(0.016);
    EXPECT_TRUE(ScreenManager::isLoading());
    // The probe below gets no update as long as the other screen loads, even though a frame has
    // passed.
    EXPECT_TRUE(ProbeScreen::sFrames.empty()) << "the game pauses";
    ProbeScreen::sMayLoad = true;
    // enter() ends with an exception, so this loop also shows that a failed load doesn't leave the
    // game loading forever.
    while (ScreenManager::isLoading())
        std::this_thread::yield();
    frame(0.016);
    // One update for each of the two screens, so the one whose enter() failed is kept and runs as
    // well.
    EXPECT_EQ(ProbeScreen::sFrames.size(), 2u) << "both screens are there and go on";
}

TEST_F(Program, UsesItsOwnTextsForThoseThatADownloadLacks) {
    const std::string folder = "library/RVT/RVTAssets/Content/Fluvo/Script";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    // The last line breaks off within "Ne", before its closing tab. The English text of NO is
    // complete and is used, while the German one is not and gives way to the program's own "Nein".
    mFolder.write(folder + "/WC.txt", "TEXT_ID\tenglish\tgerman\t\nYES\tSure\tKlar\t\nNO\tNope\tNe");
    start();
    const std::tuple<const char*, int, const char*> expected[] = {{"YES", kEnglish, "Sure"},
                                                                  {"YES", kGerman, "Klar"},
                                                                  {"NO", kEnglish, "Nope"},
                                                                  {"NO", kGerman, "Nein"}};
    for (const auto& [key, language, text] : expected)
        EXPECT_EQ(TextManager::getString(key, language), text);
    // The download has just two languages; the others must not disappear because of it.
    EXPECT_TRUE(TextManager::hasLanguage(kItalian));
}

// The database is larger than the player's file, so on a full disk only the database may be missing.
TEST_F(Program, AsksNothingTwiceEvenIfItsDatabaseCantBeWritten) {
    const Hush hush;
    // The program has to end first, so that it no longer has the database open when the file is
    // replaced.
    mProgram.reset();
    const std::string database = Host::folders().library + "/odwin.db";
    std::filesystem::remove(database);
    // A folder under the database's name keeps it from being opened or created there, whatever
    // rights the test runs with.
    std::filesystem::create_directory(database);
    start();
    EXPECT_FALSE(GameSettings::hasSeenNewPublisher());
    GameSettings::setSeenNewPublisher(true);
    GameSettings::setAge(30);
    GameSettings::setSeenTrackingPermission(true);
    // With no database to write to, the three answers can reach the new program only through
    // another file.
    start();
    EXPECT_TRUE(GameSettings::hasSeenNewPublisher());
    EXPECT_EQ(GameSettings::loadAge(), 30);
    EXPECT_TRUE(GameSettings::hasSeenTrackingPermission());
}

TEST_F(Program, OpensItsOwnPagesUnlessTheConfigurationNamesOthers) {
    // Names one page only, so the others show what happens without an entry.
    std::ofstream(Host::folders().documents + "/config.txt") << "link5=https://example.org/privacy\n";
    start();
    GameSettings::setAge(30);
    TextManager::setCurrentLanguage(kGerman);
    // Drops what the start has recorded, so that only the pages opened below are counted.
    Host::Record::clear();
    for (int page : {Messages::kTermsPage, Messages::kPrivacyPage, Messages::kHelpPage})
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kOpenLink,
                                                      {{"URLName", page}});
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kShowLicences);
    std::string opened;
    for (const std::string& line : Host::Record::lines())
        if (line.starts_with("links"))
            opened += line.substr(line.rfind('/') + 1) + " ";
    // The configured page is opened as it is, with no second try and no language added; the
    // program's own pages are tried in German first and then without a language.
    EXPECT_EQ(opened,
              "terms-de.html terms.html privacy help-de.html help.html licences-de.html licences.html ")
        << "off screen nothing opens, so each page is tried by both names";
    TextManager::setCurrentLanguage(kEnglish);
}

// Records whether each frame is presented or kept.
class PatientWindow final : public Host::Window {
public:
    // Drawing still needs a real context, so this is passed on to the window that the tests share;
    // only presenting is replaced.
    bool makeCurrent(Host::Context context) override { return TestCanvas::window().makeCurrent(context); }
    std::vector<Host::Event> takeEvents(int) override { return {}; }
    bool present(const Host::FrameBuffer&) override {
        frames += 'p';
        return true;
    }
    void keepFrame() override { frames += 'k'; }

    std::string frames;
};

TEST_F(Program, DrawsNothingWhileNothingMoves) {
    PatientWindow window;
    // The fixture's program must be gone before another one is made on the recording window.
    mProgram.reset();
    mProgram.emplace(window);
    mProgram->applicationDidFinishLaunching();
    // Takes the menu away, so that nothing moves but the probe.
    ScreenManager::popAllScreens();
    push(kProbe);
    window.frames.clear();
    for (int i = 0; i < 8; ++i) {
        // The square moves once, before the fifth frame. That frame and the first are presented
        // and the other six kept, hence "pkkkpkkk".
        if (i == 4)
            ProbeScreen::sPlace.x += 1;
        frame(0.016);
    }
    EXPECT_EQ(window.frames, "pkkkpkkk");

    StartSteps::runAll();   // the same for a level that is paused
    GameSettings::playFirstLevel();
    // Runs the game until the screen is on top and no transition is active, but for 400 steps at
    // most, about 27 s of game time, so a screen that never comes fails the test and doesn't hang
    // it.
    const auto waitFor = [this](int screen) {
        for (int i = 0; i < 400 && (ScreenManager::peekTop()->getScreenId() != screen ||
                                    ScreenManager::isTransitionActive());
             ++i)
            controller().update(1 / 15.f);
    };
    waitFor(kScreenGame);
    ScreenManager::requestBack();
    waitFor(kScreenPause);
    ASSERT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenPause);
    // Two more seconds let the pause screen come to rest before frames are counted.
    for (int i = 0; i < 30; ++i)
        controller().update(1 / 15.f);
    window.frames.clear();
    for (int i = 0; i < 4; ++i)
        frame(0.016);
    EXPECT_EQ(window.frames, "pkkk");
    // The window is a local variable, while mProgram belongs to the fixture and would outlive it
    // with a reference to it.
    mProgram.reset();
}

TEST_F(Program, StartsOnTheMapWhenALinkLeadsThere) {
    // Whatever the program would ask or show to a new player is settled here, so that nothing
    // stands between the start and the map.
    GameSettings::setAge(30);
    GameSettings::setSeenNewPublisher(true);
    GameSettings::setSeenTrackingPermission(true);
    GameSettings::setPlayerValue("HasPlayedIntroVideo", true);
    start();
    mProgram->applicationOpenURL("pfd2://LocationMapPopup");
    using Host::Event;
    // The link has arrived but isn't followed yet; going to the background and back must not lose
    // it.
    for (Event::Kind kind : {Event::FocusLost, Event::Hidden, Event::Shown, Event::FocusGained})
        mProgram->handle({kind});   // the player uses another window while the game loads
    // Stops after 200 steps, about 13 s of game time, if the map doesn't appear.
    for (int i = 0; i < 200 && ScreenManager::peekTop()->getScreenId() != kScreenLocationMap; ++i)
        controller().update(1 / 15.f);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenLocationMap);
}

}
