// Players share a folder, and anybody else may write there, too.

#include "platform/FriendsFolder.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/FriendsManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"
#include "host/CloudStore.h"
#include "host/Folders.h"
#include "tests/TestFolder.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

#include <sys/stat.h>

#include <filesystem>
#include <fstream>

namespace Fluvo {
namespace {

namespace fs = std::filesystem;

struct SharedCards : testing::Test {
    // The folders of the program are switched to the test's own before anything is set, and the
    // clock stands still, so that no result depends on the time of day.
    SharedCards() {
        use("");
        GameSettings::setAge(30);
        Host::Clock::stop(1);
        fs::create_directory(shared);
    }
    // The cloud, the folders and the FriendsManager are global; what is left in them would reach
    // the next test.
    ~SharedCards() override {
        Host::CloudStore::open("");
        Host::folders() = before;
        FriendsManager::destroyInstance();
    }
    // Gives each device its own folder below home, while the shared folder stays the same for all
    // of them.
    void use(const std::string& device) const {
        Host::folders() = Host::Folders::below(home.path + "/" + device);
        Host::folders().make();
    }
    // This player starts the game, writes a card and reads the others.
    void play(const std::string& name, int ducks, const std::string& device, const std::string& cloud = "") {
        use(device);
        Host::CloudStore::open(cloud);
        // A device gets to know what others put into the cloud at this point, so it has to play
        // again to see a device that came later.
        if (!cloud.empty())
            Host::CloudStore::synchronize();
        GameSettings::setPlayerValue("NickName", 1, name);
        GameSettings::changeLevelProgress("s_new_beginnings",
                                          [&](LevelProgress& level) { level.ducks = ducks; });
        look();
    }
    void look() {
        FriendsFolder folder;
        look(folder);
    }
    // Writing and reading happen in update(), so 20 frames pass before a test looks at the result.
    void look(FriendsFolder& folder) const {
        folder.open(shared);
        for (int frame = 0; frame < 20; frame++)
            folder.update();
    }
    // Writes through Host::SharedFolder, because a file written plainly, such as bare.friend
    // below, lacks the seal and isn't listed as a friend.
    void writeCard(const std::string& name, const std::string& text) const {
        Host::SharedFolder(shared, name, ".friend", 1 << 20, 9).write(text);
    }
    // The list is flat: the name of the first friend has the key "0.name".
    std::string heard(int place, const std::string& what) const {
        return listed.last.getString(std::to_string(place) + "." + what);
    }

    TestTables tables;
    TestFolder home;
    // Uses home, and so must be declared after it. The folders below are saved before the
    // constructor's body replaces them.
    const std::string shared = home.path + "/our folder";
    Host::Folders before = Host::folders();
    TestListener listed{Tessaro::kGameMessages, Messages::kFriendsListed};
};

TEST_F(SharedCards, TellEachPlayerAboutTheOthers) {
    // This level adds its 2 ducks to the 10 that ANNA gets in the other one, hence the "12" that
    // BEN hears.
    GameSettings::winLevel("s_side_trip", {.ducks = 2});
    play("ANNA", 10, "a");
    EXPECT_EQ(listed.last.getInt("numFriends"), 0);
    play("BEN", 3, "b");
    ASSERT_EQ(listed.last.getInt("numFriends"), 1);
    EXPECT_EQ(heard(0, "name"), "ANNA");
    EXPECT_EQ(heard(0, "PlayerData__NumDucksCollected"), "12");
    EXPECT_EQ(heard(0, "PlayerData__HighestLevelID"), "s_side_trip");

    play("CARL", 9, "c");
    FriendsFolder folder;
    look(folder);
    // CARL knows ANNA and BEN. Sorted by name and cut to one entry, the list holds ANNA alone,
    // with the field that was asked for.
    folder.sendList({{"FieldNames", "LevelInfo__s_side_trip"}, {"SortField", "name"}, {"NumEntries", 1}});
    EXPECT_EQ(listed.last.getInt("numFriends"), 1);
    EXPECT_EQ(heard(0, "LevelInfo__s_side_trip"), "2");
}

TEST_F(SharedCards, LeaveOutChildren) {
    play("ANNA", 10, "a");
    GameSettings::setAge(12);
    // Counting starts anew, since ANNA's game has already sent a list. A child hears none, and BEN
    // then finds one friend, so TIM has left no card either.
    listed.count = 0;
    play("TIM", 1, "t");
    EXPECT_EQ(listed.count, 0);
    GameSettings::setAge(30);
    play("BEN", 3, "b");
    EXPECT_EQ(listed.last.getInt("numFriends"), 1);
}

// A player whose devices share their progress is one friend to others, and isn't a friend of their own.
TEST_F(SharedCards, CountAllDevicesOfAPlayerAsOneFriend) {
    const std::string cloud = home.path + "/cloud";
    play("ANNA", 5, "a", cloud);
    play("ANNA", 7, "a2", cloud);
    play("ANNA", 5, "a", cloud);   // now each device knows the other
    EXPECT_EQ(listed.last.getInt("numFriends"), 0);
    play("BEN", 3, "b");
    ASSERT_EQ(listed.last.getInt("numFriends"), 1);
    // ANNA's last game was on the device with 5 ducks, but the card tells of the 7 from the other
    // one, so the better progress counts.
    EXPECT_EQ(heard(0, "PlayerData__NumDucksCollected"), "7");
}

TEST_F(SharedCards, DoNoHarmWhateverTheyContain) {
    play("ANNA", 1, "a");
    const std::string victim = home.write("mine.txt", "mine");
    // If writing the card followed this link, it would overwrite mine.txt, whose text is compared
    // below.
    fs::create_symlink(victim, shared + "/" + Host::CloudStore::getDevice() + ".friend.part");
    fs::create_symlink(victim, shared + "/link.friend");
    fs::create_directory(shared + "/folder.friend");
    // Opening a pipe that nobody writes to waits for a writer, so a reader that took it for a file
    // would hang here.
    ASSERT_EQ(::mkfifo((shared + "/pipe.friend").c_str(), 0600), 0);
    std::ofstream(shared + "/huge.friend") << "\nname HUGE\n";
    // That is 100 MiB, a hundred times the limit of 1 << 20 bytes with which writeCard() opens the
    // folder.
    fs::resize_file(shared + "/huge.friend", 100 << 20);
    std::ofstream(shared + "/bare.friend") << "\nname NO SEAL\n";
    const std::string before = "\nname ";
    writeCard("markup",
              before + "<b>%s%n</b>\x01\x7f\xff../../etc/passwd\nPlayerData__NumDucksCollected 9999999999999"
                       "\nPlayerData__HighestLevelID ' OR 1=1 --\nPlayerData__MyDuckieID ../duck\n");

    FriendsManager* friends = FriendsManager::getInstance();
    play("ANNA", 2, "a");   // writes the card again, although a link is in the way
    EXPECT_EQ(*Tessaro::FileHelper::readFile(victim), "mine");
    ASSERT_EQ(listed.last.getInt("numFriends"), 1);
    // The three control and non-ASCII bytes are gone, and the rest is cut after 21 characters: 11
    // up to "</b>", 6 for "../../" and 4 for "etc/".
    EXPECT_EQ(heard(0, "name"), "<b>%s%n</b>../../etc/");
    const FriendRecord* record = friends->findFriend("markup");
    ASSERT_TRUE(record);
    // A value that is no number counts as 0 and doesn't make the card invalid.
    EXPECT_EQ(record->myDuckie, 0);
    EXPECT_EQ(friends->countFriendsAtLocation("location1", true), 0);

    // Ten thousand files without a seal and 200 proper cards with names of 30000 characters: the
    // list must stay at 64 friends or fewer, and each name within 21 bytes.
    for (int i = 0; i < 10000; i++)
        std::ofstream(shared + "/" + std::to_string(i) + ".friend") << i;
    for (int i = 0; i < 200; i++)
        writeCard("x" + std::to_string(i), before + std::string(30000, 'x') + "\n");
    look();
    EXPECT_LE(friends->selectFriends().size(), 64u);
    for (const FriendRecord& one : friends->selectFriends())
        EXPECT_LE(one.name.size(), 21u);
}

TEST_F(SharedCards, CantBeReachedWithoutTheirFolder) {
    TestListener gone(Tessaro::kGameMessages, Messages::kFriendsOutOfReach);
    // A plain file stands where a folder is needed, so "file/folder" can be neither opened nor
    // created.
    home.write("file", "");
    FriendsFolder folder;
    folder.open(home.path + "/file/folder");
    folder.update();
    folder.sendAll();
    // Both update() and sendAll() meet the missing folder, yet the game is told just once and gets
    // no list.
    EXPECT_EQ(gone.count, 1);
    EXPECT_EQ(listed.count, 0);
}

}
}
