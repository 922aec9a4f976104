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

struct CloudCopy : testing::Test {
    CloudCopy() {
        clearProgressCaches();
        Tessaro::DatabaseManager::executeQuery(
            kGameDatabase, "INSERT INTO LevelPackInfo (ID, PackName, Unlocked) VALUES (1, 'it''s mine', 0)");
        AchievementManager::getInstancePtr()->loadAchievements(tables->achievements,
                                                               tables->achievementProgress);
    }
    bool merge(Key key, const std::string& text) {
        Texts texts;
        texts[key] = text;
        return mergeRemoteProgress(texts);
    }
    TestTables tables;
};

TEST_F(CloudCopy, ReadsWhatItWritesAndSkipsTheRest) {
    EXPECT_TRUE(merge(kCollectibleInfo, "a:U;b:;c:U:V;;duck02:UV;"));
    EXPECT_EQ(serialize(kCollectibleInfo), "a:Uv;duck02:UV;");
    EXPECT_FALSE(merge(kCollectibleInfo, serialize(kCollectibleInfo)));
    EXPECT_TRUE(merge(kLevelInfo, "k:3,U,5,7,abc;"));
    EXPECT_FALSE(merge(kLevelInfo, "k:2,u,5,0x6,0;"));
    EXPECT_EQ(serialize(kLevelInfo), "k:3,U,5,7,abc;");
    EXPECT_TRUE(merge(kLevelInfo, "k:3,U,5,7,;"));
    EXPECT_TRUE(merge(kChallengeInfo, "12:C;9:c;"));
    EXPECT_EQ(serialize(kChallengeInfo), "9:c;12:C;");
    EXPECT_TRUE(merge(kAchievementInfo, "x:300;"));
    EXPECT_EQ(serialize(kAchievementInfo), "x:44;");
}

TEST_F(CloudCopy, ProgressOfAnotherDeviceIsTakenOver) {
    EXPECT_TRUE(collectLocalProgress());
    EXPECT_FALSE(collectLocalProgress());
    const std::string id = AchievementManager::getInstancePtr()->getAchievements().front().id;
    AchievementManager::getInstancePtr()->setPercentComplete(id, 0, false, 40);
    EXPECT_TRUE(collectLocalProgress());
    EXPECT_NE(serialize(kAchievementInfo).find(id + ":102;"), std::string::npos);

    bool isTold = false;
    AchievementManager::getInstancePtr()->setListener([&](const auto&) { isTold = true; });
    EXPECT_TRUE(merge(kAchievementInfo, id + ":255;"));
    EXPECT_FALSE(isTold) << "otherwise a new device would show them all at once";
    EXPECT_FALSE(AchievementManager::getInstancePtr()->setPercentComplete(id, -1, true, 100))
        << "earned once";
    AchievementManager::getInstancePtr()->setListener(nullptr);
    EXPECT_GE(AchievementManager::getInstancePtr()->getAchievement(id)->percentComplete, 100);
    EXPECT_FALSE(merge(kAchievementInfo, id + ":90;"));

    EXPECT_TRUE(merge(kLevelPackInfo, "it's mine:U;' OR 1:U;"));
    EXPECT_TRUE(tables->levelPackProgress.getRow("it's mine").getColumn("Unlocked").asBool());
}

// Each device has its own settings, and all share one cloud folder.
struct Devices : CloudCopy {
    void use(int device) {
        Host::folders() = Host::Folders::below(home.path + "/" + std::to_string(device));
        Host::folders().make();
        Host::CloudStore::open(home.path + "/shared folder");
    }
    ~Devices() override {
        Host::CloudStore::open("");
        Host::folders() = before;
    }
    TestFolder home;
    Host::Folders before = Host::folders();
};

TEST_F(Devices, LoseNothingInAnyOrderOfWriting) {
    std::mt19937 chance(7);
    for (int round = 0; round < 100; round++) {
        std::string copies[3];
        const std::string name = "round" + std::to_string(round);
        for (int turn = 0; turn < 9; turn++) {   // in the last three turns, each device writes once more
            const int device = turn < 6 ? int(chance() % 3) : turn - 6;
            use(device);
            clearProgressCaches();
            merge(kCollectibleInfo, copies[device] + name + char('a' + device) + ":U;");
            if (turn < 6 && chance() % 2)
                merge(kCollectibleInfo, Host::CloudStore::get("CollectibleInfo"));
            copies[device] = serialize(kCollectibleInfo);
            Host::CloudStore::set("CollectibleInfo", copies[device]);
            ASSERT_TRUE(Host::CloudStore::synchronize());
        }
        for (int device = 0; device < 3; device++) {
            use(device);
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
    for (const auto& file : std::filesystem::directory_iterator(folder))
        whole = *Tessaro::FileHelper::readFile(file.path());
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
    Host::CloudStore::beginAnew();
    EXPECT_EQ(Host::CloudStore::get("CollectibleInfo"), "");
    use(3);   // a new device
    Host::CloudStore::set("CollectibleInfo", "new:U;");
    Host::CloudStore::synchronize();
    use(2);
    EXPECT_EQ(Host::CloudStore::get("CollectibleInfo"), "new:U;");
}

}
}
