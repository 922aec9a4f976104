// The real program, off screen: how it starts, draws, pauses and answers messages.

#include "engine/app/PushCommandManager.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/CloudProgress.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/ProgressStore.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "host/Clock.h"
#include "host/CloudStore.h"
#include "host/Folders.h"
#include "host/Preferences.h"
#include "host/Record.h"
#include "platform/OdwinGameAppDelegate.h"
#include "platform/Version.h"
#include "publisher/PelloriaAPI.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"
#include "tests/publisher/TestServer.h"

#include <gtest/gtest.h>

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

    void enter() override {
        while (getScreenId() == kSlowScreen && !sMayLoad)
            std::this_thread::yield();
        if (getScreenId() == kSlowScreen)
            throw std::runtime_error("the file is broken");
    }
    void exit() override {}
    void update(bool, float dt) override { sFrames.push_back(dt); }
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

    static inline std::vector<float> sFrames;
    static inline std::vector<Vector2> sTouches;
    static inline std::atomic<bool> sMayLoad;
    static inline Vector2 sPlace = {100, 100};
};

template <int id> std::unique_ptr<GameScreen> makeProbe() { return std::make_unique<ProbeScreen>(id); }

class Program : public testing::Test {
protected:
    Program() {
        Host::folders() = Host::Folders::below(mFolder.path);
        Host::Clock::stop(1767355200);
        Host::Clock::advance(100);
        start();
    }
    ~Program() override {
        mProgram.reset();
        Host::Clock::resume();
        ProbeScreen::sFrames.clear();
        ProbeScreen::sTouches.clear();
    }

    void start() {
        mProgram.reset();
        mProgram.emplace(TestCanvas::window());
        mProgram->applicationDidFinishLaunching();
    }
    static void allowTracking() {
        GameSettings::setAge(30);
        GameSettings::setSeenTrackingPermission(true);
        GameSettings::setTrackingAllowed(true);
    }
    OdwinGameViewController& controller() { return mProgram->getViewController(); }
    void frame(double seconds) {
        Host::Clock::advance(seconds);
        controller().drawFrame();
    }
    bool waitUntil(auto isSo) {
        for (int i = 0; i < 2000 && !isSo(); ++i) {
            frame(1 / 15.);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isSo();
    }
    void push(int screen) {
        ScreenManager::addScreenLoader(
            [](int id) -> ScreenManager::ScreenMaker {
                return id == kProbe        ? makeProbe<kProbe>
                       : id == kSlowScreen ? makeProbe<kSlowScreen>
                                           : nullptr;
            },
            1);
        ScreenManager::pushScreen(screen);
        ScreenManager::commitScreenChanges();
        controller().update(0);
        ProbeScreen::sFrames.clear();
    }

    TestFolder mFolder;
    std::optional<OdwinGameAppDelegate> mProgram;
};

TEST_F(Program, StartsWithTheMenuAndKeepsTheProgress) {
    ASSERT_NE(ScreenManager::peekTop(), nullptr);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenMainMenu);
    EXPECT_TRUE(std::filesystem::exists(Host::folders().library + "/odwin.db"));
    EXPECT_FALSE(DatabaseManager::executeQuery(kGameDatabase, "DELETE FROM Settings"))
        << "the player's data is in another database";

    DataTableRow& row = DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed");
    row.getColumn("EventValue").setValue(7);
    row.save();
    frame(0.016);
    start();
    EXPECT_EQ(
        DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed").getColumn("EventValue").asInt(), 7);
}

TEST_F(Program, SavesProgressBeforeItPauses) {
    DataTableRow& row = DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed");
    row.getColumn("EventValue").setValue(7);
    row.save();
    mProgram->handle({Host::Event::FocusLost});

    // Starts with what is on the disk now, as if the program had been killed.
    const Host::Folders folders = Host::Folders::below(mFolder.path + "/killed");
    folders.make();
    for (const char* file : {"/progress.db", "/progress.db-wal"})
        std::filesystem::copy_file(Host::folders().library + file, folders.library + file);
    Host::folders() = folders;
    start();
    EXPECT_EQ(
        DataTableManager::getInstance()->getPlayerDataRow("LevelsPlayed").getColumn("EventValue").asInt(), 7);
}

TEST_F(Program, NoFrameIsLongerThanAFifteenthOfASecond) {
    push(kProbe);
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
    EXPECT_EQ(ProbeScreen::sFrames.size(), 1u);
}

TEST_F(Program, SharesTheLastFindWhenItIsClosed) {
    const std::string folder = mFolder.path + "/shared";
    std::ofstream(Host::folders().documents + "/config.txt") << "cloudfolder=" << folder << "\n";
    start();
    StartSteps::runAll();
    GameSettings::unlockCollectible(1);
    mProgram.reset();

    Host::folders() = Host::Folders::below(mFolder.path + "/other");
    Host::folders().make();
    Host::CloudStore::open(folder);
    EXPECT_NE(Host::CloudStore::get("CollectibleInfo").find(":Uv;"), std::string::npos);
    Host::CloudStore::open("");
}

TEST_F(Program, ReadsFoldersAsPlayersWriteThem) {
    const Hush hush;
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", mFolder.path.c_str(), 1);
    for (const auto& [written, folder] :
         {std::pair<std::string, std::string>{" /tmp/With friends ", "/tmp/With friends"},
          {"~/Our Folder", mFolder.path + "/Our Folder"},
          {"Ours", ""},
          {"../Ours", ""}}) {
        std::ofstream(Host::folders().documents + "/config.txt") << "friendsfolder=" << written << "\n";
        start();
        EXPECT_EQ(controller().getConfigValue("friendsfolder"), folder);
    }
    setenv("HOME", home.c_str(), 1);
}

// A device gets back what it has shared with the others, but not what it had shared before the progress was
// reset.
TEST_F(Program, GetsBackItsSharedProgressWhenItsOwnIsLost) {
    const Hush hush;
    const std::string folder = mFolder.path + "/shared", config = Host::folders().documents + "/config.txt";
    const auto begin = [&](bool isFolderNamed) {
        std::ofstream(config) << (isFolderNamed ? "cloudfolder=" + folder + "\n" : "");
        start();
        StartSteps::runAll();
        controller().update(0);
        EXPECT_EQ(ScreenManager::getScreenWithName(kScreenDialogue), nullptr)
            << "the player has answered long ago";
    };
    const auto hasFind = [] {
        return DataTableManager::getInstance()->getCollectibleRow(1).getColumn("Unlocked").asBool();
    };
    const auto lose = [&](const std::string& left) {
        mProgram.reset();
        std::filesystem::remove_all(Host::folders().library);
        std::filesystem::create_directory(Host::folders().library);
        if (!left.empty())
            mFolder.write(std::string("library") + ProgressStore::kFile, left);
    };
    begin(true);
    GameSettings::unlockCollectible(1);
    for (const std::string left : {"", "rubbish, as long as a page of a file that once was a database"}) {
        lose(left);
        begin(true);
        EXPECT_TRUE(hasFind()) << left;
    }

    begin(false);
    GameSettings::resetProgress();
    controller().getCloud().clearCloudData();
    begin(true);
    EXPECT_FALSE(hasFind());
}

TEST_F(Program, AfterAResetItStillUsesOtherDevicesAndKeepsTheAnswerAboutThem) {
    StartSteps::runAll();
    CloudSync& cloud = controller().getCloud();
    cloud.clearCloudData();
    CloudProgress::Texts theirs;
    theirs[CloudProgress::kCollectibleInfo] = "FOUND_MITTEN_NAME:U;";
    CloudProgress::mergeRemoteProgress(theirs);
    EXPECT_TRUE(DataTableManager::getInstance()->getCollectibleRow(1).getColumn("Unlocked").asBool());

    GameSettings::setCloudSyncEnabled(false);   // the player has said no
    GameSettings::resetProgress();
    cloud.initiCloudAvailability(mFolder.path + "/shared");
    cloud.getRemotePlayerData();
    EXPECT_FALSE(GameSettings::isCloudSyncEnabled());
    cloud.initiCloudAvailability("");
}

TEST_F(Program, AsksAboutSharingAgainIfItWasClosedWithoutAnAnswer) {
    const Host::Folders own = Host::folders();
    const std::string folder = mFolder.path + "/shared";
    Host::folders() = Host::Folders::below(mFolder.path + "/other");
    Host::folders().make();
    Host::CloudStore::open(folder);
    Host::CloudStore::set("CollectibleInfo", "FOUND_MITTEN_NAME:U;");
    Host::CloudStore::synchronize();
    Host::folders() = own;
    std::ofstream(own.documents + "/config.txt") << "cloudfolder=" << folder << "\n";
    for (int begun = 1; begun <= 3; ++begun) {
        start();
        StartSteps::runAll();
        controller().update(0);
        EXPECT_EQ(ScreenManager::getScreenWithName(kScreenDialogue) != nullptr, begun < 3) << begun;
        if (begun == 2)
            BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kNo,
                                                          {{"ID", Messages::kCloudQuestion}});
    }
}

// Nothing is lost, and a new device still asks.
TEST_F(Program, SharesItsProgressWithADriveThatComesLater) {
    const std::string drive = mFolder.path + "/drive", stick = mFolder.path + "/stick";
    std::filesystem::create_directory(stick);
    const auto connect = [&](const std::string& target) {   // in one step, because the game may be looking
        std::filesystem::create_symlink(target, drive + "-new");
        std::filesystem::rename(drive + "-new", drive);
    };
    const auto beginWithoutDrive = [&](const std::string& device) {
        mProgram.reset();
        connect("nothing/there");
        Host::folders() = Host::Folders::below(mFolder.path + "/" + device);
        Host::folders().make();
        std::ofstream(Host::folders().documents + "/config.txt") << "cloudfolder=" << drive << "/shared\n";
        start();
        StartSteps::runAll();
        frame(3);
    };
    const auto holds = [&](const std::string& find) {
        return [=] {
            std::error_code error;
            for (const auto& file : std::filesystem::directory_iterator(stick + "/shared", error))
                if (FileHelper::readFile(file.path()).value_or("").find(find) != std::string::npos)
                    return true;
            return false;
        };
    };
    beginWithoutDrive("anna");
    GameSettings::unlockCollectible(1);
    connect(stick);
    EXPECT_TRUE(waitUntil(holds("MITTEN_NAME:U")));

    mProgram.reset();   // its progress is lost
    std::filesystem::remove_all(Host::folders().library);
    beginWithoutDrive("anna");
    GameSettings::unlockCollectible(2);
    connect(stick);
    EXPECT_TRUE(waitUntil(holds("SKATE_NAME:U")));
    EXPECT_TRUE(holds("MITTEN_NAME:U")());
    EXPECT_TRUE(DataTableManager::getInstance()->getCollectibleRow(1).getColumn("Unlocked").asBool());

    const auto asks = [] { return ScreenManager::getScreenWithName(kScreenDialogue) != nullptr; };
    beginWithoutDrive("new device");
    EXPECT_FALSE(asks());
    connect(stick);
    EXPECT_TRUE(waitUntil(asks));
}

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
    std::ofstream(Host::folders().documents + "/config.txt") << "advertising=house\n";
    start();
    GameSettings::setAge(30);
    GameSettings::setSeenTrackingPermission(true);
    controller().getAds().prepare();
    auto* speaker = new CountingSpeaker;
    SoundManager::getInstancePtr()->init("", std::unique_ptr<Host::Speaker>(speaker));
    controller().getAds().getProvider().show(Host::Advertising::Interstitial, "");
    frame(0.016);
    ASSERT_TRUE(controller().getAds().getProvider().coversGame());
    for (const int heard : {speaker->updates, speaker->updates + 1}) {
        frame(0.016);
        EXPECT_EQ(speaker->updates, heard + 1) << "otherwise a film would be silent";
    }
}

TEST_F(Program, TouchesReachTheWholeScreen) {
    push(kProbe);
    mProgram->handle({Host::Event::TouchDown, 0, 1, 1});
    mProgram->handle({Host::Event::TouchUp, 0, 0, 0.5f});
    EXPECT_EQ(ProbeScreen::sTouches, (std::vector<Vector2>{{720, 1280}, {0, 640}}));
}

TEST_F(Program, AScreenLoadsOnAnotherThreadAndMayFail) {
    push(kProbe);
    ProbeScreen::sMayLoad = false;
    push(kSlowScreen);
    frame(0.016);
    EXPECT_TRUE(ScreenManager::isLoading());
    EXPECT_TRUE(ProbeScreen::sFrames.empty()) << "the game pauses";
    ProbeScreen::sMayLoad = true;
    while (ScreenManager::isLoading())
        std::this_thread::yield();
    frame(0.016);
    EXPECT_EQ(ProbeScreen::sFrames.size(), 2u) << "both screens are there and go on";
}

// Sends a message of the game, and checks the shell's answer and whether other receivers still get the
// message.
class Bridge : public Program {
protected:
    class Listener : public MessageReceiver {
    public:
        Listener() : MessageReceiver(kGameMessages) {}
        bool messageRx(Message& message) override {
            heard.push_back(message);
            return false;
        }
        std::vector<Message> heard;
    };
    Listener mListener;
};

TEST_F(Bridge, AnswersQuestions) {
    struct Case {
        int question;
        PropertyList properties;
        int answer;
        const char* key;
        std::string value;
        bool usedUp;
    };
    const Case cases[] = {
        {1004, {{"extension", "db"}, {"dir", "/Content/../.."}}, 1008, "count", "0", true},
        {1004, {{"extension", "xml"}, {"dir", "/Content/Fluvo/Locations"}}, 1008, "0", "location1.xml", true},
        {1004,
         {{"extension", "xml"},
          {"FolderSize", 3},
          {"Folder0", "Content"},
          {"Folder1", "Fluvo"},
          {"Folder2", "Locations"}},
         1008,
         "0",
         "location1.xml",
         true},
        {1017, {}, 1018, "loggedIn", "0", true},
        {1026, {}, 1027, "installed", "0", true},
        {1028, {}, 1029, "version", "1.0", true},
        {1028,
         {{"verbose", 1}},
         1029,
         "version",
         "v1.0 BUILD " + std::string(kBuildNumber) + " (" + kBuildDate + ")",
         true},
        {1030, {}, 1031, "version", "1.0", true},
        {1062, {}, 1063, "isAvailable", "0", false},
        {1071, {}, 1072, "available", "1", true},
        {1087, {}, 1088, "iCloudAvailable", "0", true},
        {1104, {}, 1105, "height", "0", true},
        {1184, {}, 1185, "isAvailable", "1", false},
        {1298, {{"internalID", "gate"}}, 1299, "available", "0", true},
        {1100, {}, 0, "", "", true},
        {1024, {{"ID", 3}}, 0, "", "", false},
        {1999, {}, 0, "", "", false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.question);
        mListener.heard.clear();
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, c.question, c.properties);
        const bool hasAnswer = c.answer != 0;
        ASSERT_EQ(mListener.heard.size(), std::size_t(hasAnswer) + !c.usedUp);
        if (hasAnswer) {
            EXPECT_EQ(mListener.heard[0].id, c.answer);
            EXPECT_EQ(mListener.heard[0].properties.getString(c.key), c.value);
        }
    }
}

TEST_F(Bridge, ReloadsTextsTogetherWithDownloadedOnes) {
    TextManager::clearAllTexts();
    TextManager::setCurrentLanguage(kGerman);   // this isn't saved yet
    mFolder.write("library/RVT/RVTAssets/Content/Fluvo/Scripts/winter.txt",
                  "TEXT_ID\tenglish\tgerman\t\nSNOW\tSnow\tSchnee\t\n");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1069);
    EXPECT_EQ(TextManager::getString("YES"), "Ja");
    EXPECT_EQ(TextManager::getString("SNOW"), "Schnee");
    TextManager::setCurrentLanguage(kEnglish);
    EXPECT_TRUE(mListener.heard.empty());
}

TEST_F(Program, UsesItsOwnTextsForThoseThatADownloadLacks) {
    const std::string folder = "library/RVT/RVTAssets/Content/Fluvo/Script";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    mFolder.write(folder + "/WC.txt", "TEXT_ID\tenglish\tgerman\t\nYES\tSure\tKlar\t\nNO\tNope\tNe");
    start();
    const std::tuple<const char*, int, const char*> expected[] = {{"YES", kEnglish, "Sure"},
                                                                  {"YES", kGerman, "Klar"},
                                                                  {"NO", kEnglish, "Nope"},
                                                                  {"NO", kGerman, "Nein"}};
    for (const auto& [key, language, text] : expected)
        EXPECT_EQ(TextManager::getString(key, language), text);
    EXPECT_TRUE(TextManager::hasLanguage(kItalian));
}

// The database is larger than the player's file, so on a full disk only the database may be missing.
TEST_F(Program, AsksNothingTwiceEvenIfItsDatabaseCantBeWritten) {
    const Hush hush;
    mProgram.reset();
    const std::string database = Host::folders().library + "/odwin.db";
    std::filesystem::remove(database);
    std::filesystem::create_directory(database);
    start();
    EXPECT_FALSE(GameSettings::hasSeenNewPublisher());
    GameSettings::setSeenNewPublisher(true);
    GameSettings::setAge(30);
    GameSettings::setSeenTrackingPermission(true);
    start();
    EXPECT_TRUE(GameSettings::hasSeenNewPublisher());
    EXPECT_EQ(GameSettings::loadAge(), 30);
    EXPECT_TRUE(GameSettings::hasSeenTrackingPermission());
}

TEST_F(Bridge, InstallsADownloadOnlyUnderAPlainName) {
    const std::string folder = "library/RVT/RVTAssets";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    mFolder.write(folder + "/archive_desc.xml", "<ArchiveDescription/>");
    for (const char* name : {"", "../../odwin", "winter"})
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1261, {{"AssetName", name}});
    EXPECT_TRUE(std::filesystem::exists(mFolder.path + "/" + folder + "/archive_desc-winter.xml"));
}

TEST_F(Bridge, ADownloadMayChangeTheContent) {
    const std::string folder = "library/RVT/RVTAssets";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    const std::string script = mFolder.write(
        folder + "/winter.sql", "UPDATE EnergySystemSettings SET Value = '12' WHERE Name = 'MaxEnergy'");
    mFolder.write(folder + "/archive_desc.xml",
                  "<ArchiveDescription><Files><SQLScripts><Script databaseKey='1000' path='" + script +
                      "'/></SQLScripts></Files></ArchiveDescription>");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1261, {{"AssetName", "winter"}});
    DatabaseIterator energy(kGameDatabase, "SELECT Value FROM EnergySystemSettings WHERE Name = 'MaxEnergy'");
    ASSERT_TRUE(energy.next());
    EXPECT_EQ(energy.getIntAtIndex(0), 12);
    EXPECT_FALSE(std::filesystem::exists(script));   // a script that has run is deleted
}

TEST_F(Bridge, AMissingMovieEndsWithTheNextFrame) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1217, {{"MovieURL", "intro.mp4"}});
    mListener.heard.clear();
    frame(0.016);
    ASSERT_EQ(mListener.heard.size(), 1u);
    EXPECT_EQ(mListener.heard[0].id, 1222);
}

TEST_F(Bridge, FollowsALinkOnce) {
    PushCommandManager* commands = PushCommandManager::getInstancePtr();
    commands->holdCommands();   // as when the program starts
    std::string followed;
    for (const char* name : {"PauseGame", "LocationMapPopup", "Shop"})
        commands->addCommandHandler([&](const PushCommand& command) { followed += command.command + " "; },
                                    name);
    for (const char* link : {"pfd2://PauseGame", "pfd2://Shop?request_ids=1", "pfd2://Shop", "nonsense"})
        EXPECT_EQ(mProgram->applicationOpenURL(link), std::string(link) != "nonsense");
    EXPECT_EQ(followed, "") << "before the game can follow them";
    commands->releaseHeldCommands();
    EXPECT_EQ(followed, "PauseGame LocationMapPopup Shop Shop ");
    ASSERT_EQ(mListener.heard.size(), 1u);
    EXPECT_EQ(mListener.heard[0].properties.getString("PauseMenuDeepLinkingURL"), "pfd2://PauseGame");
    for (const char* name : {"PauseGame", "LocationMapPopup", "Shop"})
        commands->removeCommandHandlers(name);
}

TEST_F(Bridge, AYesToQuittingEndsTheProgram) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1024, {{"ID", 7}});
    EXPECT_FALSE(mProgram->hasEnded());
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, 1023, {{"ID", 7}});
    EXPECT_TRUE(mProgram->hasEnded());
}

TEST_F(Program, OpensItsOwnPagesUnlessTheConfigurationNamesOthers) {
    std::ofstream(Host::folders().documents + "/config.txt") << "link5=https://example.org/privacy\n";
    start();
    GameSettings::setAge(30);
    TextManager::setCurrentLanguage(kGerman);
    Host::Record::clear();
    for (int page : {Messages::kTermsPage, Messages::kPrivacyPage, Messages::kHelpPage})
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kOpenLink,
                                                      {{"URLName", page}});
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kShowLicences);
    std::string opened;
    for (const std::string& line : Host::Record::lines())
        if (line.starts_with("links"))
            opened += line.substr(line.rfind('/') + 1) + " ";
    EXPECT_EQ(opened,
              "terms-de.html terms.html privacy help-de.html help.html licences-de.html licences.html ")
        << "off screen nothing opens, so each page is tried by both names";
    TextManager::setCurrentLanguage(kEnglish);
}

// Records whether each frame is presented or kept.
class PatientWindow final : public Host::Window {
public:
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
    mProgram.reset();
    mProgram.emplace(window);
    mProgram->applicationDidFinishLaunching();
    ScreenManager::popAllScreens();
    push(kProbe);
    window.frames.clear();
    for (int i = 0; i < 8; ++i) {
        if (i == 4)
            ProbeScreen::sPlace.x += 1;
        frame(0.016);
    }
    EXPECT_EQ(window.frames, "pkkkpkkk");

    StartSteps::runAll();   // the same for a level that is paused
    GameSettings::playFirstLevel();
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
    for (int i = 0; i < 30; ++i)
        controller().update(1 / 15.f);
    window.frames.clear();
    for (int i = 0; i < 4; ++i)
        frame(0.016);
    EXPECT_EQ(window.frames, "pkkk");
    mProgram.reset();
}

TEST_F(Program, SendsNothingUnlessAnAdultAgrees) {
    TestServer server;
    std::ofstream(Host::folders().documents + "/config.txt")
        << "analytics_domain=" << server.getAddress()
        << "\npell_analytics_id=well\npell_analytics_key=secret\n";
    constexpr int kYes = 6, kNo = 7;
    struct Case {
        int age, answer;   // 0: not asked again
        bool isAllowed;
    };
    for (const Case& c : {Case{30, kNo, false},
                          {30, 0, false},
                          {30, kYes, true},
                          {30, 0, true},
                          {12, 0, false},
                          {30, kNo, false}}) {
        SCOPED_TRACE(std::to_string(c.age) + " " + std::to_string(c.answer));
        GameSettings::setSeenNewPublisher(true);
        GameSettings::setAge(c.age);
        GameSettings::setSeenTrackingPermission(c.answer == 0);
        mProgram.reset();   // the old program may send requests until it ends
        const std::size_t before = server.getRequests().size();
        Host::Record::clear();
        start();
        if (c.answer) {
            ASSERT_TRUE(waitUntil(
                [] { return ScreenManager::peekTop()->getScreenId() == kScreenTrackingPermission; }));
            frame(1);
            const Vector2 place =
                ScreenManager::peekTop()->getWidgetManager()->getWidget(c.answer)->getWorldPosition2D() /
                screenMetrics().size;
            ScreenManager::touchDown(0, place);
            ScreenManager::touchUp(0, place);
        }
        ASSERT_TRUE(waitUntil([] { return ScreenManager::peekTop()->getScreenId() == kScreenMainMenu; }));
        EXPECT_EQ(FluvoGame::getInstancePtr()->trackingAuthorizationStatus() == FluvoGame::kTrackingAllowed,
                  c.isAllowed);
        std::string told;   // what the ad network was told last
        for (const std::string& line : Host::Record::lines())
            if (line.starts_with("advertising"))
                told = line;
        EXPECT_EQ(told,
                  c.isAllowed ? "advertising setTrackingAllowed 1" : "advertising setTrackingAllowed 0");
        FluvoGame::getInstancePtr()->logEvent("navigation_action", {{"to_location", "map"}});
        mProgram.reset();   // sends all events that are still waiting
        EXPECT_EQ(server.getRequests().size() > before, c.isAllowed);
        start();
    }
}

TEST_F(Program, SendsEventsToTheirCollections) {
    allowTracking();
    struct Case {
        const char* name;
        PropertyList properties;
        const char* collection;   // empty: there is none
        const char* field;
        PellValue value;
    };
    const Case cases[] = {
        {"game_action",
         {{"action", "use_hint"}, {"type", "hint"}, {"message", "2"}},
         "economy_transactions",
         "resources_summary",
         "-2 hint"},
        {"game_action", {{"action", "game_start"}, {"message", "well"}}, "play_starts", "level_name", "well"},
        {"game_action", {{"action", "fail"}, {"message", "dry"}}, "play_ends", "end_type", "fail dry"},
        {"game_action", {{"action", "retry"}, {"level", 3}}, "play_ends", "level_number", 3},
        {"tutorial_step", {{"step", 3}, {"final", 1}}, "tutorial_step_ends", "final", true},
        {"ad_action", {{"data/type", "ad_end"}, {"data/revenue", 0.25f}}, "ad_end", "revenue", 0.25},
        {"game_action", {{"action", "wave"}}, "", "", ""},
        {"navigation_action", {{"to_location", "map"}}, "nav_actions", "nav_element_name", "map"},
        {"ad_action",
         {{"data/type", "ad_request"}, {"data/creative", "banner"}},
         "ad_request",
         "ad_type",
         "banner"},
        {"page_view", {{"location", "screen_game"}}, "", "", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PelloriaAPI::clearEvents();
        FluvoGame::getInstancePtr()->logEvent(c.name, c.properties);
        ASSERT_EQ(PelloriaAPI::getEvents().size(), std::size_t(*c.collection != 0));
        if (*c.collection) {
            EXPECT_EQ(PelloriaAPI::getEvents()[0].collection, c.collection);
            EXPECT_EQ(PelloriaAPI::getEvents()[0].fields.at(c.field), c.value);
        }
    }
}

TEST_F(Program, StartsOnTheMapWhenALinkLeadsThere) {
    GameSettings::setAge(30);
    GameSettings::setSeenNewPublisher(true);
    GameSettings::setSeenTrackingPermission(true);
    GameSettings::setPlayerValue("HasPlayedIntroVideo", true);
    start();
    mProgram->applicationOpenURL("pfd2://LocationMapPopup");
    using Host::Event;
    for (Event::Kind kind : {Event::FocusLost, Event::Hidden, Event::Shown, Event::FocusGained})
        mProgram->handle({kind});   // the player uses another window while the game loads
    for (int i = 0; i < 200 && ScreenManager::peekTop()->getScreenId() != kScreenLocationMap; ++i)
        controller().update(1 / 15.f);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenLocationMap);
}

TEST_F(Program, TimeInAnotherWindowIsNoTimeOfPlay) {
    allowTracking();
    start();
    const auto hasBegun = [](int session) {
        return [=] { return PelloriaAPI::getAutoProperty("num_sessions") == PellValue(session); };
    };
    ASSERT_TRUE(waitUntil(hasBegun(1)));
    mProgram->handle({Host::Event::FocusLost});   // the game's window is still visible
    Host::Clock::advance(400);
    mProgram->handle({Host::Event::FocusGained});
    EXPECT_TRUE(waitUntil(hasBegun(2)));
}

TEST_F(Program, ReportsOnceThatItHasLoaded) {
    allowTracking();
    PelloriaAPI::clearEvents();
    start();
    for (int i = 0; i < 20; ++i)
        frame(0.016);
    const auto& events = PelloriaAPI::getEvents();
    EXPECT_EQ(std::count_if(events.begin(), events.end(),
                            [](const auto& event) { return event.collection == "loading_ends"; }),
              1);
}

TEST_F(Program, ReportsEachStepOfTheTutorialOnce) {
    const auto steps = [] {
        std::string result;
        for (const PelloriaAPI::Event& event : PelloriaAPI::getEvents())
            result += event.fields.at("step_number").print() + event.fields.at("description").getText() + " ";
        PelloriaAPI::clearEvents();
        return result;
    };
    allowTracking();
    Host::preferences().setInt("FTUEStepKey", 2);
    PelloriaAPI::clearEvents();
    FluvoGame::getInstancePtr()->logTutorialStep(5, "Dig", false);
    EXPECT_EQ(steps(), "3Skipped 4Skipped 5Dig ");
    FluvoGame::getInstancePtr()->logTutorialStep(5, "Dig", false);
    EXPECT_EQ(steps(), "");
    FluvoGame::getInstancePtr()->requestTrackingPermission();
    EXPECT_EQ(steps(), "6Skipped 7Submit ATT ");
}

}
