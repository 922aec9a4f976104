// How the program shares its progress with the player's other devices.

#include "engine/core/Message.h"
#include "engine/files/FileHelper.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/CloudProgress.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/ProgressStore.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "host/CloudStore.h"
#include "host/SharedFolder.h"
#include "tests/Hush.h"
#include "tests/platform/RunningProgram.h"

#include <filesystem>
#include <fstream>

using namespace Fluvo;
using namespace Tessaro;

namespace {

using SharedProgress = RunningProgram;

TEST_F(SharedProgress, SharesTheLastFindWhenItIsClosed) {
    const std::string folder = mFolder.path + "/shared";
    std::ofstream(Host::folders().documents + "/config.txt") << "cloudfolder=" << folder << "\n";
    start();
    StartSteps::runAll();
    GameSettings::unlockCollectible(1);
    // No frame is drawn after the unlock, so the find has to be shared by the time the program has
    // ended.
    mProgram.reset();

    // The store is opened with the folders of another device, so the find must come out of the
    // shared folder and not out of this device's own files.
    Host::folders() = Host::Folders::below(mFolder.path + "/other");
    Host::folders().make();
    Host::CloudStore::open(folder);
    EXPECT_NE(Host::CloudStore::get("CollectibleInfo").find(":Uv;"), std::string::npos);
    Host::CloudStore::open("");
}

// A device gets back what it has shared with the others, but not what it had shared before the progress was
// reset.
TEST_F(SharedProgress, GetsBackItsSharedProgressWhenItsOwnIsLost) {
    const Hush hush;
    const std::string folder = mFolder.path + "/shared", config = Host::folders().documents + "/config.txt";
    // Writes the whole config file anew, so begin(false) starts a program that names no shared
    // folder. The update gives a question about sharing its chance to appear, and there must be
    // none.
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
    // The program has to end first, or it could save its progress into the new library folder. The
    // config file lies in the documents folder and remains, so it can still name the shared
    // folder.
    const auto lose = [&](const std::string& left) {
        mProgram.reset();
        std::filesystem::remove_all(Host::folders().library);
        std::filesystem::create_directory(Host::folders().library);
        if (!left.empty())
            mFolder.write(std::string("library") + ProgressStore::kFile, left);
    };
    begin(true);
    GameSettings::unlockCollectible(1);
    // Once the progress file is missing, and once it is there but is no database; both must count
    // as lost progress.
    for (const std::string left : {"", "rubbish, as long as a page of a file that once was a database"}) {
        lose(left);
        begin(true);
        EXPECT_TRUE(hasFind()) << left;
    }

    // The reset happens while no shared folder is named, so the old find stays in there. At the
    // next start it has to be recognised as older than the reset.
    begin(false);
    GameSettings::resetProgress();
    controller().getCloud().clearCloudData();
    begin(true);
    EXPECT_FALSE(hasFind());
}

TEST_F(SharedProgress, AfterAResetItStillUsesOtherDevicesAndKeepsTheAnswerAboutThem) {
    StartSteps::runAll();
    CloudSync& cloud = controller().getCloud();
    cloud.clearCloudData();
    CloudProgress::Texts theirs;
    theirs[CloudProgress::kCollectibleInfo] = "FOUND_MITTEN_NAME:U;";
    CloudProgress::mergeRemoteProgress(theirs);
    EXPECT_TRUE(DataTableManager::getInstance()->getCollectibleRow(1).getColumn("Unlocked").asBool());

    GameSettings::setCloudSyncEnabled(false);   // the player has said no
    GameSettings::resetProgress();
    // Opening a folder and reading from it must not switch sharing on again; the refusal has to
    // outlast this as well as the reset.
    cloud.initiCloudAvailability(mFolder.path + "/shared");
    cloud.getRemotePlayerData();
    EXPECT_FALSE(GameSettings::isCloudSyncEnabled());
    cloud.initiCloudAvailability("");
}

// The other device has an earlier version of the game.
TEST_F(SharedProgress, AfterAResetItGetsOnlyWhatAnotherDeviceFindsFromThenOn) {
    const std::string folder = mFolder.path + "/shared";
    constexpr std::size_t kLargest = 1 << 20;
    Host::SharedFolder other(folder, "other", ".progress", kLargest, 9);
    // Writes the text as the other device would. The length counts the finds without the line
    // break after them, so FOUND_MITTEN_NAME:UV; gives CollectibleInfo 21. The beginning stays 0,
    // since that device knows nothing of the reset here.
    const auto share = [&](const std::string& finds) {
        other.write("beginning 0\nCollectibleInfo " + std::to_string(finds.size()) + "\n" + finds + "\n");
    };
    const auto has = [](int find) {
        return [=] {
            return DataTableManager::getInstance()->getCollectibleRow(find).getColumn("Unlocked").asBool();
        };
    };
    GameSettings::setCloudSyncEnabled(true);
    std::ofstream(Host::folders().documents + "/config.txt") << "cloudfolder=" << folder << "\n";
    start();
    StartSteps::runAll();
    share("FOUND_MITTEN_NAME:UV;");
    ASSERT_TRUE(waitUntil(has(1)));

    GameSettings::resetProgress();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kForgetDevices);
    share("FOUND_MITTEN_NAME:UV;FOUND_SKATE_NAME:Uv;");
    // Waiting for the skate first proves that the new text has been read; only then does the
    // absence of the mitten mean something.
    EXPECT_TRUE(waitUntil(has(2)));
    EXPECT_FALSE(has(1)());
    start();
    StartSteps::runAll();
    frame(3);
    EXPECT_TRUE(has(2)());
    EXPECT_FALSE(has(1)());

    GameSettings::unlockCollectible(3);
    mProgram.reset();
    // Read under a third name, after the program has ended and shared its last find. Its own text
    // now starts with beginning 1, as there was one reset, while the other device wrote 0.
    const std::string own = Host::SharedFolder(folder, "another", ".progress", kLargest, 9)
                                .getTexts()
                                .at(Host::CloudStore::getDevice());
    EXPECT_TRUE(own.starts_with("beginning 1\n")) << own;
    EXPECT_NE(own.find("BELL_NAME:Uv;"), own.npos) << own;
}

TEST_F(SharedProgress, AsksAboutSharingAgainIfItWasClosedWithoutAnAnswer) {
    const Host::Folders own = Host::folders();
    const std::string folder = mFolder.path + "/shared";
    Host::folders() = Host::Folders::below(mFolder.path + "/other");
    Host::folders().make();
    Host::CloudStore::open(folder);
    // Another device leaves progress in the folder, which gives the program a reason to ask. It is
    // synchronized before the folders change back.
    Host::CloudStore::set("CollectibleInfo", "FOUND_MITTEN_NAME:U;");
    Host::CloudStore::synchronize();
    Host::folders() = own;
    std::ofstream(own.documents + "/config.txt") << "cloudfolder=" << folder << "\n";
    // The first start is ended without an answer, so the second asks again; the no given there is
    // remembered, and the third stays silent.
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
TEST_F(SharedProgress, SharesItsProgressWithADriveThatComesLater) {
    const std::string drive = mFolder.path + "/drive", stick = mFolder.path + "/stick";
    std::filesystem::create_directory(stick);
    const auto connect = [&](const std::string& target) {   // in one step, because the game may be looking
        std::filesystem::create_symlink(target, drive + "-new");
        std::filesystem::rename(drive + "-new", drive);
    };
    const auto beginWithoutDrive = [&](const std::string& device) {
        // Ends the old program before the folders change, so that it can't save into those of the
        // next device.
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
            // With an error code, a folder that isn't there yet yields an empty loop instead of an
            // exception, and the answer is false.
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
    // The same device again, now with an empty library. Collectible 2 is found before the drive is
    // back, and must be added to the mitten that was shared earlier instead of replacing it.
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

}
