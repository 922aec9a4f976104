// How the devices of one player exchange their progress.

#include "game/data/progress/CloudProgress.h"
#include "engine/data/AchievementManager.h"
#include "host/CloudStore.h"
#include "host/Folders.h"
#include "host/Preferences.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

#include <fstream>
#include <random>

namespace Fluvo {
namespace {

using namespace CloudProgress;
using Tessaro::AchievementManager;

// Starts each test with empty progress caches, a level pack that is still locked, and the
// achievements of the test tables. The caches belong to the whole program and would otherwise
// carry progress from one test to the next.
struct CloudCopy : testing::Test {
    CloudCopy() {
        clearProgressCaches();
        Tessaro::DatabaseManager::executeQuery(
            kGameDatabase, "INSERT INTO LevelPackInfo (ID, PackName, Unlocked) VALUES (1, 'it''s mine', 0)");
        AchievementManager::getInstancePtr()->loadAchievements(tables->achievements,
                                                               tables->achievementProgress);
    }
    // Merges a text for a single kind of progress and leaves the others empty. The result tells
    // whether anything changed.
    bool merge(Key key, const std::string& text) {
        Texts texts;
        texts[key] = text;
        return mergeRemoteProgress(texts);
    }
    TestTables tables;
};

TEST_F(CloudCopy, ReadsWhatItWritesAndSkipsTheRest) {
    // Entries without a state, with a colon too many or without any content are skipped, and the
    // rest is still read. A capital letter means that a mark is set, a small or absent one that it
    // isn't, so "a:U" is written back as "a:Uv".
    EXPECT_TRUE(merge(kCollectibleInfo, "a:U;b:;c:U:V;;duck02:UV;"));
    EXPECT_EQ(serialize(kCollectibleInfo), "a:Uv;duck02:UV;");
    // What was just written holds nothing new, so merging it again reports no change.
    EXPECT_FALSE(merge(kCollectibleInfo, serialize(kCollectibleInfo)));
    EXPECT_TRUE(merge(kLevelInfo, "k:3,U,5,7,abc;"));
    EXPECT_FALSE(merge(kLevelInfo, "k:2,u,5,0x6,0;"));
    EXPECT_EQ(serialize(kLevelInfo), "k:3,U,5,7,abc;");
    // The first four fields equal the stored ones, so the empty last field alone makes this a
    // change.
    EXPECT_TRUE(merge(kLevelInfo, "k:3,U,5,7,;"));
    EXPECT_TRUE(merge(kChallengeInfo, "12:C;9:c;"));
    // Challenges are written in the order of their numbers; as texts, "12" would come before "9".
    EXPECT_EQ(serialize(kChallengeInfo), "9:c;12:C;");
    EXPECT_TRUE(merge(kAchievementInfo, "x:300;"));
    // Only one byte is kept of the number: 300 - 256 = 44.
    EXPECT_EQ(serialize(kAchievementInfo), "x:44;");
}

TEST_F(CloudCopy, ProgressOfAnotherDeviceIsTakenOver) {
    EXPECT_TRUE(collectLocalProgress());
    // Nothing happened since the last call, so there is nothing to collect.
    EXPECT_FALSE(collectLocalProgress());
    const std::string id = AchievementManager::getInstancePtr()->getAchievements().front().id;
    AchievementManager::getInstancePtr()->setPercentComplete(id, 0, false, 40);
    EXPECT_TRUE(collectLocalProgress());
    // The percentage is stored as a share of 255: 40 percent gives 102.
    EXPECT_NE(serialize(kAchievementInfo).find(id + ":102;"), std::string::npos);

    bool isTold = false;
    // The listener must stay silent during the merge and is removed again below, since it refers
    // to a local variable.
    AchievementManager::getInstancePtr()->setListener([&](const auto&) { isTold = true; });
    EXPECT_TRUE(merge(kAchievementInfo, id + ":255;"));
    EXPECT_FALSE(isTold) << "otherwise a new device would show them all at once";
    EXPECT_FALSE(AchievementManager::getInstancePtr()->setPercentComplete(id, -1, true, 100))
        << "earned once";
    AchievementManager::getInstancePtr()->setListener(nullptr);
    EXPECT_GE(AchievementManager::getInstancePtr()->getAchievement(id)->percentComplete, 100);
    // Merging never lowers progress: 90 is less than the 255 that is already there.
    EXPECT_FALSE(merge(kAchievementInfo, id + ":90;"));

    // The name of the pack contains a quote, and its progress must still be found under exactly
    // this name.
    EXPECT_TRUE(merge(kLevelPackInfo, "it's mine:U;' OR 1:U;"));
    EXPECT_TRUE(tables->levelPackProgress.getRow("it's mine").getColumn("Unlocked").asBool());
}

// Each device has its own settings, and all share one cloud folder.
struct Devices : CloudCopy {
    // Switches the program to another device. The folders change before the store opens, so that
    // it opens with the settings of this device.
    void use(int device) {
        Host::folders() = Host::Folders::below(home.path + "/" + std::to_string(device));
        Host::folders().make();
        Host::CloudStore::open(home.path + "/shared folder");
    }
    ~Devices() override {
        // The store is closed while its folder still exists, and only then do the former folders
        // return.
        Host::CloudStore::open("");
        Host::folders() = before;
    }
    TestFolder home;
    // Saved when the fixture is built, before a test can switch the device.
    Host::Folders before = Host::folders();
};

TEST_F(Devices, LoseNothingInAnyOrderOfWriting) {
    // The fixed seed repeats the same order of turns in each run, so a failure can be reproduced.
    std::mt19937 chance(7);
    for (int round = 0; round < 100; round++) {
        std::string copies[3];
        const std::string name = "round" + std::to_string(round);
        for (int turn = 0; turn < 9; turn++) {   // in the last three turns, each device writes once more
            const int device = turn < 6 ? int(chance() % 3) : turn - 6;
            use(device);
            // One process plays all devices, so what the previous one knew has to be forgotten
            // first.
            clearProgressCaches();
            // Each device adds a find of its own: in round 0, device 1 adds "round0b:U;".
            merge(kCollectibleInfo, copies[device] + name + char('a' + device) + ":U;");
            // About half of the turns write without having read what the others wrote, so devices
            // often store a text that lacks the finds of the rest.
            if (turn < 6 && chance() % 2)
                merge(kCollectibleInfo, Host::CloudStore::get("CollectibleInfo"));
            copies[device] = serialize(kCollectibleInfo);
            Host::CloudStore::set("CollectibleInfo", copies[device]);
            ASSERT_TRUE(Host::CloudStore::synchronize());
        }
        for (int device = 0; device < 3; device++) {
            use(device);
            // A find may be in the device's own copy or still wait in the store. Between them,
            // they must hold the finds of all three devices in this round.
            const std::string all = copies[device] + Host::CloudStore::get("CollectibleInfo");
            for (char other : {'a', 'b', 'c'})
                ASSERT_NE(all.find(name + other + ":U"), std::string::npos);
        }
    }
}

TEST_F(Devices, IgnoreForeignAndIncompleteFiles) {
    use(1);
    Host::CloudStore::set("CollectibleInfo", "duck:U;");
    ASSERT_TRUE(Host::CloudStore::synchronize());
    Host::CloudStore::open("");   // waits until the file is there
    const std::string folder = home.path + "/shared folder/";
    std::string whole;
    // Device 1 is the only one that has written, so the loop finds its one file.
    for (const auto& file : std::filesystem::directory_iterator(folder))
        whole = *Tessaro::FileHelper::readFile(file.path());
    // The three additions have the right ending but not a whole content: a file cut in half, one
    // of foreign text, and a folder. Each stream is closed at the end of its line, so the files
    // are written before the next device reads them.
    std::ofstream(folder + "half.progress") << whole.substr(0, whole.size() / 2);
    std::ofstream(folder + "foreign.progress") << std::string(100000, 'x');
    std::filesystem::create_directory(folder + "folder.progress");
    use(2);
    EXPECT_EQ(Host::CloudStore::get("CollectibleInfo"), "duck:U;");
}

TEST_F(Devices, AResetIsNotUndoneByTheOthers) {
    use(1);
    Host::CloudStore::set("CollectibleInfo", "old:U;");
    Host::CloudStore::synchronize();
    use(2);
    // Device 2 can see the old find at this moment, so the new beginning covers it.
    Host::CloudStore::beginAnew();
    EXPECT_EQ(getRemoteProgress()[kCollectibleInfo], "");
    use(3);   // a new device
    Host::CloudStore::set("CollectibleInfo", "new:U;");
    Host::CloudStore::synchronize();
    use(2);
    // The find made after the reset arrives, while the old one stays away although the file of
    // device 1 is still in the folder.
    EXPECT_EQ(getRemoteProgress()[kCollectibleInfo], "new:Uv;");
}

// Three devices, each with its own copy of the folder. A tool copies files between them now and then.
struct DevicesApart : Devices {
    static constexpr int kDevices = 3;

    // The cloud folder lies inside the device's own folder, so nothing reaches another device
    // unless `carry` copies it.
    std::string folderOf(int device) const { return home.path + "/" + std::to_string(device) + "/cloud"; }
    void start(int device) {
        Host::folders() = Host::Folders::below(home.path + "/" + std::to_string(device));
        Host::folders().make();
        Host::CloudStore::open(folderOf(device));
    }
    // One session of the game: the saved finds and a new one are merged, then those of the others,
    // and the result is saved and written. Reading comes before writing, so the device also passes
    // on what it has just learned. `start` must have chosen the device.
    void exchange(int device, const std::string& found = "") {
        clearProgressCaches();
        merge(kCollectibleInfo, finds[device] + found);
        mergeRemoteProgress(getRemoteProgress());
        finds[device] = serialize(kCollectibleInfo);
        Host::CloudStore::set("CollectibleInfo", finds[device]);
        ASSERT_TRUE(Host::CloudStore::synchronize());
    }
    void play(int device, const std::string& found = "") {
        start(device);
        exchange(device, found);
        Host::CloudStore::open("");   // waits until the file is there
    }
    // Plays one last session, so that its finds are written, and then begins anew. The saved finds
    // are cleared as well, or the next session would merge them back in.
    void startOver(int device, const std::string& found = "") {
        start(device);
        exchange(device, found);
        Host::CloudStore::beginAnew();
        finds[device].clear();
        Host::CloudStore::open("");
    }
    // Copies only the file that `from` has written itself, not those it received from others. The
    // file is named after the device, so the folders of `from` must be current when the name is
    // asked for. Without a file, nothing is copied.
    void carry(int from, int to) const {
        std::filesystem::create_directories(folderOf(to));
        Host::folders() = Host::Folders::below(home.path + "/" + std::to_string(from));
        const std::string file = "/" + Host::CloudStore::getDevice() + ".progress";
        if (from != to && std::filesystem::exists(folderOf(from) + file))
            std::filesystem::copy_file(folderOf(from) + file, folderOf(to) + file,
                                       std::filesystem::copy_options::overwrite_existing);
    }
    void meet() {   // twice, since the last one's finds reach the first one in the second round
        for (int turn = 0; turn < 2 * kDevices; turn++) {
            play(turn % kDevices);
            for (int other = 0; other < kDevices; other++)
                carry(turn % kDevices, other);
        }
    }
    // Stands for the saved game of each device, which survives between sessions while the caches
    // are cleared.
    std::string finds[kDevices];
};

TEST_F(DevicesApart, GetEverythingThatIsFoundAfterTheyStartedOver) {
    std::mt19937 chance(11);
    // What each device should have, kept by simple rules alongside the real exchange.
    std::string due[kDevices];
    meet();
    for (int turn = 0; turn < 150; turn++) {
        const int device = int(chance() % kDevices);
        // Every fifteenth turn all devices meet and are compared, the last time in turn 149. One
        // of them then starts over. It has seen everything found so far, so it must get none of
        // that back, while the others lose nothing.
        if (turn % 15 == 14) {
            meet();
            for (int each = 0; each < kDevices; each++)
                ASSERT_EQ(finds[each], due[each]) << "device " << each << ", turn " << turn;
            startOver(device);
            due[device].clear();
        } else if (chance() % 2) {
            // Four digits keep the finds in the same order whether sorted or appended, so the
            // texts can be compared directly. The turn makes each find unique.
            const std::string find = std::to_string(1000 + turn) + ":Uv;";
            play(device, find);
            for (std::string& each : due)
                each += find;
        } else {
            // Carries one file at a random time, so devices also know parts of each other's
            // progress between the meetings. Nothing is copied if both devices are the same.
            carry(device, int(chance() % kDevices));
        }
    }
}

// A device can't know when an absent one made its finds, so it takes those that it has never seen.
TEST_F(DevicesApart, MayBeAbsentWhenAnotherOneStartsOver) {
    play(0, "sock:UV;");
    carry(0, 1);
    play(1);
    startOver(1, "hat:Uv;");
    play(0, "hat:Uv;bell:Uv;");   // has read about the hat meanwhile
    carry(0, 1);
    play(1);
    // Device 1 knew the sock and the hat before it started over, so only the bell is new to it.
    EXPECT_EQ(finds[1], "bell:Uv;");

    play(2, "old:Uv;");   // has never met the others, and has an old number
    carry(2, 0);
    play(0);
    carry(0, 1);
    // The old find reaches device 1 in two ways, by device 0 and directly, and must appear once.
    carry(2, 1);
    play(1);
    EXPECT_EQ(finds[1], "bell:Uv;old:Uv;");
    play(2, "key:Uv;");
    carry(2, 1);
    play(1);
    EXPECT_EQ(finds[1], "bell:Uv;key:Uv;old:Uv;");
}

TEST_F(DevicesApart, GiveOldFindsToANewOneButNotToOneThatStartedOver) {
    play(0, "sock:Uv;");
    carry(0, 1);
    play(1);
    startOver(1);
    carry(1, 0);
    play(0);
    // The new device gets both files: one with the sock, and one from a device that has given it
    // up.
    for (const int other : {0, 1})
        carry(other, 2);
    // Makes the folders of device 2 current, so that the preference below is stored in its
    // settings and not in those of device 1.
    start(2);
    Host::preferences().setInt("cloud.beginning", 1);   // as earlier versions did
    play(2, "bell:Uv;");
    EXPECT_EQ(finds[2], "bell:Uv;sock:Uv;");
    carry(2, 1);
    play(1);
    // The file of device 2 also holds the sock, but device 1 had it before it started over.
    EXPECT_EQ(finds[1], "bell:Uv;");
}

TEST_F(DevicesApart, MayStartOverAtTheSameTime) {
    play(0, "hat:Uv;");
    carry(0, 1);
    play(1);
    startOver(1);
    startOver(2, "sock:Uv;");   // has never met the others
    carry(0, 2);
    play(2);
    // Device 2 never saw the hat before it started over, so the hat counts as new to it.
    EXPECT_EQ(finds[2], "hat:Uv;");
    carry(2, 1);
    play(1);
    EXPECT_EQ(finds[1], "") << "the hat came back by way of device 2";
}

// Device 0 got the hat from device 1, which learns that only after it has started over twice.
TEST_F(DevicesApart, GetNothingBackAfterStartingOverTwice) {
    play(0);
    carry(0, 1);
    play(1, "hat:Uv;");
    carry(1, 0);
    startOver(1);
    // Nothing is exchanged between the two beginnings, so the file of device 0 that arrives later
    // knows of neither.
    startOver(1);
    play(0, "bell:Uv;");
    carry(0, 1);
    play(1);
    EXPECT_EQ(finds[1], "bell:Uv;");
}

TEST_F(DevicesApart, MayStartOverWithoutTheFolder) {
    play(0, "sock:Uv;");
    carry(0, 1);
    play(1);
    startOver(0);
    // Device 1 learns here that device 0 started over, and then takes the bell from it.
    carry(0, 1);
    play(1);
    play(0, "bell:Uv;");
    carry(0, 1);
    play(1);

    finds[1].clear();   // its progress is lost
    // /dev/null isn't a folder, so no folder can be made below it and the store has no place to
    // write to.
    Host::CloudStore::open("/dev/null/out of reach");
    // Called directly, since `play` would open the reachable folder again. Device 1 is still the
    // current one from its last session.
    exchange(1);
    // The new beginning must be remembered without the folder and take effect once `play` opens it
    // again.
    Host::CloudStore::beginAnew();
    play(1);
    EXPECT_EQ(finds[1], "") << "the other one's number was higher";
    play(0, "key:Uv;");
    carry(0, 1);
    play(1);
    EXPECT_EQ(finds[1], "key:Uv;");
}

TEST_F(DevicesApart, KnowNewFindsFromOldOnes) {
    struct Case {
        Key key;
        const char *before, *after, *news;
    };
    // In each row, device 1 sees `before`, starts over and then sees `after`; `news` is what it
    // should still get. An achievement is news if it was completed since, from 100 to 255, and
    // then counts in full. A rise from 100 to 120 brings nothing.
    const Case cases[] = {
        {kCollectibleInfo, "sock:uv;", "sock:Uv;", "sock:Uv;"},
        {kCollectibleInfo, "sock:Uv;", "sock:UV;", ""},   // only looked at
        {kAchievementInfo, "levels:100;", "levels:255;", "levels:255;"},
        {kAchievementInfo, "levels:100;", "levels:120;", ""},   // most of it is old
        {kAchievementInfo, "levels:255;", "levels:255;", ""},
        {kChallengeInfo, "9:c;12:C;", "9:C;12:C;", "9:C;"},
    };
    // Device 0 writes the text and closes its store, so that the file is complete before it is
    // copied. Device 1 is the current one afterwards, so the calls after `share` concern it.
    const auto share = [&](const Case& row, const char* text) {
        start(0);
        Host::CloudStore::set(kNames[row.key], text);
        Host::CloudStore::synchronize();
        Host::CloudStore::open("");
        carry(0, 1);
        start(1);
    };
    for (const Case& row : cases) {
        share(row, row.before);
        Host::CloudStore::beginAnew();
        // Right after the new beginning, everything in the folder counts as old.
        EXPECT_EQ(getRemoteProgress()[row.key], "");
        share(row, row.after);
        EXPECT_EQ(getRemoteProgress()[row.key], row.news) << row.before << " " << row.after;
    }
}

}
}
