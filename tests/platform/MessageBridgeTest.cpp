// How the program answers messages of the game.

#include "engine/app/PushCommandManager.h"
#include "engine/core/Message.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "platform/Version.h"
#include "tests/platform/RunningProgram.h"

#include <filesystem>

using namespace Fluvo;
using namespace Fluvo::Messages;
using namespace Tessaro;

namespace {

class Bridge : public RunningProgram {
protected:
    // Hears what is sent on the game's channel and keeps copies, since the message itself is gone
    // after sending. It returns false, so it never takes a message away from others.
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
    // An answer of 0 means that none is sent; key and value are then ignored.
    struct Case {
        int question;
        PropertyList properties;
        int answer;
        const char* key;
        std::string value;
        bool isUsedUp;   // other receivers don't get the question
    };
    // A path that leads out of the content by ".." lists nothing. The folder can be given as one
    // path or as FolderSize with the parts Folder0 to Folder2, and both must find the same file.
    const Case cases[] = {
        {kListFiles, {{"extension", "db"}, {"dir", "/Content/../.."}}, kFilesListed, "count", "0", true},
        {kListFiles,
         {{"extension", "xml"}, {"dir", "/Content/Fluvo/Locations"}},
         kFilesListed,
         "0",
         "location1.xml",
         true},
        {kListFiles,
         {{"extension", "xml"},
          {"FolderSize", 3},
          {"Folder0", "Content"},
          {"Folder1", "Fluvo"},
          {"Folder2", "Locations"}},
         kFilesListed,
         "0",
         "location1.xml",
         true},
        {kAskSignedIn, {}, kSignedIn, "loggedIn", "0", true},
        {kAskOtherGame, {}, kOtherGame, "installed", "0", true},
        {kAskVersion, {}, Messages::kVersion, "version", "1.0", true},
        {kAskVersion,
         {{"verbose", 1}},
         Messages::kVersion,
         "version",
         "v1.0 BUILD " + std::string(kBuildNumber) + " (" + kBuildDate + ")",
         true},
        {kAskBuild, {}, kBuild, "version", "1.0", true},
        {kAskSharing, {}, kSharing, "isAvailable", "0", false},
        {kAskFeature, {}, kFeature, "available", "1", true},
        {kAskCloud, {}, kCloud, "iCloudAvailable", "0", true},
        {kAskBannerHeight, {}, kBannerHeight, "height", "0", true},
        {kAskService, {}, kService, "isAvailable", "1", false},
        {kAskVideo, {{"internalID", "gate"}}, kVideo, "available", "0", true},
        {kSoundsReady, {}, 0, "", "", true},
        {kNo, {{"ID", 3}}, 0, "", "", false},
        {1999, {}, 0, "", "", false},   // no message has this id
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.question);
        mListener.heard.clear();
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, c.question, c.properties);
        const bool hasAnswer = c.answer != 0;
        // The answer and an unused question add up: kAskVersion leaves 1 message, kAskSharing 2,
        // kSoundsReady none and kNo just itself. ASSERT stops here if the number is wrong, so
        // heard[0] below exists.
        ASSERT_EQ(mListener.heard.size(), std::size_t(hasAnswer) + !c.isUsedUp);
        if (hasAnswer) {
            // The answer is sent while the question is still on its way, so it arrives first even
            // where the listener gets both.
            EXPECT_EQ(mListener.heard[0].id, c.answer);
            EXPECT_EQ(mListener.heard[0].properties.getString(c.key), c.value);
        }
    }
}

TEST_F(Bridge, ReloadsTextsTogetherWithDownloadedOnes) {
    // Empties the texts first, so that whatever is found afterwards must come from the reload.
    TextManager::clearAllTexts();
    TextManager::setCurrentLanguage(kGerman);   // this isn't saved yet
    // The columns are separated by tabs, and the header names the language of each.
    mFolder.write("library/RVT/RVTAssets/Content/Fluvo/Scripts/winter.txt",
                  "TEXT_ID\tenglish\tgerman\t\nSNOW\tSnow\tSchnee\t\n");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kLanguageChanged);
    // "Ja" shows that the reload keeps the language that is set now instead of going back to a
    // saved one.
    EXPECT_EQ(TextManager::getString("YES"), "Ja");
    EXPECT_EQ(TextManager::getString("SNOW"), "Schnee");
    // The language is global, so the next tests need it back.
    TextManager::setCurrentLanguage(kEnglish);
    EXPECT_TRUE(mListener.heard.empty());
}

TEST_F(Bridge, InstallsADownloadOnlyUnderAPlainName) {
    const std::string folder = "library/RVT/RVTAssets";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    mFolder.write(folder + "/archive_desc.xml", "<ArchiveDescription/>");
    // The two names that are refused come first and must leave archive_desc.xml alone, so that
    // "winter" can still be installed from it.
    for (const char* name : {"", "../../odwin", "winter"})
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kInstallDownload, {{"AssetName", name}});
    EXPECT_TRUE(std::filesystem::exists(mFolder.path + "/" + folder + "/archive_desc-winter.xml"));
}

TEST_F(Bridge, ADownloadMayChangeTheContent) {
    const std::string folder = "library/RVT/RVTAssets";
    std::filesystem::create_directories(mFolder.path + "/" + folder);
    // The script is written first because its full path, which write() returns, goes into the
    // description.
    const std::string script = mFolder.write(
        folder + "/winter.sql", "UPDATE EnergySystemSettings SET Value = '12' WHERE Name = 'MaxEnergy'");
    mFolder.write(folder + "/archive_desc.xml",
                  "<ArchiveDescription><Files><SQLScripts><Script databaseKey='1000' path='" + script +
                      "'/></SQLScripts></Files></ArchiveDescription>");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kInstallDownload, {{"AssetName", "winter"}});
    // Reads the value from the open database, so the script must have run by the time messageTx()
    // returned, without any frame in between.
    DatabaseIterator energy(kGameDatabase, "SELECT Value FROM EnergySystemSettings WHERE Name = 'MaxEnergy'");
    ASSERT_TRUE(energy.next());
    EXPECT_EQ(energy.getIntAtIndex(0), 12);
    EXPECT_FALSE(std::filesystem::exists(script));   // a script that has run is deleted
}

TEST_F(Bridge, AMissingMovieEndsWithTheNextFrame) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kPlayMovie, {{"MovieURL", "intro.mp4"}});
    // Forgets what came while the movie was requested, so the one message counted below was sent
    // by the frame.
    mListener.heard.clear();
    frame(0.016);
    ASSERT_EQ(mListener.heard.size(), 1u);
    EXPECT_EQ(mListener.heard[0].id, kMovieEnded);
}

TEST_F(Bridge, FollowsALinkOnce) {
    PushCommandManager* commands = PushCommandManager::getInstancePtr();
    commands->holdCommands();   // as when the program starts
    std::string followed;
    // The handlers keep a reference to the local string followed, and the manager outlives this
    // test; that's why they are removed at the end.
    for (const char* name : {"PauseGame", "LocationMapPopup", "Shop"})
        commands->addCommandHandler([&](const PushCommand& command) { followed += command.command + " "; },
                                    name);
    // A link is accepted even while commands are held; only one that can't be understood returns
    // false.
    for (const char* link : {"pfd2://PauseGame", "pfd2://Shop?request_ids=1", "pfd2://Shop", "nonsense"})
        EXPECT_EQ(mProgram->applicationOpenURL(link), std::string(link) != "nonsense");
    EXPECT_EQ(followed, "") << "before the game can follow them";
    commands->releaseHeldCommands();
    // The held commands come in the order of their links. Three links give four commands here, as
    // a LocationMapPopup comes along between PauseGame and the first Shop.
    EXPECT_EQ(followed, "PauseGame LocationMapPopup Shop Shop ");
    // Of all the links, only the one to PauseGame is also told to the game as a message.
    ASSERT_EQ(mListener.heard.size(), 1u);
    EXPECT_EQ(mListener.heard[0].properties.getString("PauseMenuDeepLinkingURL"), "pfd2://PauseGame");
    for (const char* name : {"PauseGame", "LocationMapPopup", "Shop"})
        commands->removeCommandHandlers(name);
}

TEST_F(Bridge, AYesToQuittingEndsTheProgram) {
    // The same ID goes with both answers, so it is yes or no that decides.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kNo, {{"ID", 7}});
    EXPECT_FALSE(mProgram->hasEnded());
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kYes, {{"ID", 7}});
    EXPECT_TRUE(mProgram->hasEnded());
}

}
