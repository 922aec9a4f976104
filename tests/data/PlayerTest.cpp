// The player's progress, from a won level to the next start of the program.

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/levels/LevelScore.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/progress/ProgressStore.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/data/settings/Rating.h"
#include "host/Clock.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <functional>
#include <optional>
#include <random>
#include <sched.h>
#include <set>
#include <sys/mount.h>
#include <sys/resource.h>
#include <sys/wait.h>

namespace Fluvo {
namespace {

using namespace GameSettings;
using Tessaro::BroadcastManager;
using Tessaro::kGameMessages;

TEST(Player, StartsWithTheFirstLevelAndAFewHints) {
    TestFolder folder;
    TestTables tables;
    ProgressStore(folder.path + "/progress.db").restore();
    powerups().reset();
    hints().reset();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    EXPECT_FALSE(isLevelUnlocked("s_side_trip"));
    EXPECT_TRUE(getRemovedEnergyScreenFlag());
    EXPECT_GT(hints().getCount(), 0);
    EXPECT_EQ(powerups().getCount(kDrop), 0);   // the player gets the first one later, as a gift
    EXPECT_EQ(powerups().checkUnlocksForLevel("s_new_beginnings", kNormalLevel), -1);
    EXPECT_FALSE(powerups().isUnlocked(kDrop));
    EXPECT_EQ(energySystem().getEnergy(), energySystem().getMaxEnergy());
}

TEST(Player, FindsProgressAgainAfterARestart) {
    TestFolder folder;
    for (int start = 0; start < 2; ++start) {
        TestTables tables;
        ProgressStore store(folder.path + "/progress.db");
        store.restore();
        if (start == 0) {
            TestListener ducks(Tessaro::kGateMessages, 1214);
            setLevelDucksCollected("s_new_beginnings", 1);
            EXPECT_EQ(setLevelDucksCollected("s_new_beginnings", 3), 2);
            EXPECT_EQ(setLevelDucksCollected("s_new_beginnings", 2), -1);
            EXPECT_EQ(ducks.count, 2);
            winLevel("s_new_beginnings", {});
            setPlayerValue("O'Brien", 7, "; DROP TABLE Progress");
            store.endFrame();
            continue;
        }
        EXPECT_TRUE(isLevelCompleted("s_new_beginnings"));
        EXPECT_TRUE(isLevelUnlocked("s_side_trip"));
        EXPECT_EQ(getLevelDucksCollected("s_new_beginnings"), 3);
        EXPECT_EQ(DataTableManager::getInstance()->getTotalDucksCollected(), 3);
        EXPECT_EQ(getPlayerValue("NumDucksCollected").asInt(), 3);
        EXPECT_EQ(getPlayerText("O'Brien"), "; DROP TABLE Progress");
        energySystem().spendEnergy(3);
        playerPlace().level = "s_side_trip";
        hints().markShown();
        resetProgress();
        playerPlace().level = "s_side_trip";
        EXPECT_FALSE(hints().isShown()) << "the new player hasn't paid for it";
        EXPECT_TRUE(energySystem().isFull());
        EXPECT_FALSE(isLevelCompleted("s_new_beginnings"));
        EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
        EXPECT_EQ(DataTableManager::getInstance()->getTotalDucksCollected(), 0);
    }
}

TEST(Player, AchievementsStayResetAfterARestart) {
    TestFolder folder;
    auto* achievements = Tessaro::AchievementManager::getInstancePtr();
    for (const char* step : {"earn", "reset", "look"}) {
        SCOPED_TRACE(step);
        TestTables tables;
        ProgressStore store(folder.path + "/progress.db");
        store.restore();
        achievements->loadAchievements(tables->achievements, tables->achievementProgress);
        const std::string id = achievements->getAchievementNameForLevel("location1", 1);
        ASSERT_FALSE(id.empty());
        EXPECT_EQ(achievements->getAchievement(id)->percentComplete, step == std::string("reset") ? 100 : 0);
        if (step == std::string("earn"))
            achievements->setPercentComplete(id, -1, false, 100);
        else if (step == std::string("reset"))
            achievements->resetAllAchievements();
        store.endFrame();
    }
}

// A sector is lost or overwritten, or the file ends there. All other levels are kept, and so is the next win.
TEST(Player, KeepsWhatIsLeftOfADamagedFile) {
    constexpr int kLevels = 60, kFilesOfAKind = 30;
    constexpr std::size_t kSector = 512;
    const auto levelName = [](int number) { return "s_level_" + std::to_string(number); };
    Hush hush;
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    {
        TestTables tables;
        ProgressStore store(path);
        for (int i = 0; i < kLevels; ++i) {
            unlockLevel(levelName(i));
            winLevel(levelName(i), {.ducks = 3, .seconds = 30 + i});
        }
    }
    const std::string sound = *Tessaro::FileHelper::readFile(path);
    std::mt19937 chance(7);
    int kept = 0, files = 0;
    for (const char* damage : {"zeros", "noise", "end"})
        for (int i = 0; i < kFilesOfAKind; ++i, ++files) {
            const std::size_t place = i * (sound.size() / kSector) / kFilesOfAKind * kSector;
            std::string bytes = sound;
            if (damage == std::string("end"))
                bytes.resize(place + chance() % kSector);
            else
                std::generate_n(bytes.begin() + place, kSector,
                                [&] { return *damage == 'z' ? 0 : char(chance()); });
            SCOPED_TRACE(damage + std::to_string(place));
            for (const char* part : {"-wal", "-shm", ".copy"})
                std::filesystem::remove(path + part);
            folder.write("progress.db", bytes);
            int found = 0;
            for (int start = 0; start < 2; ++start) {
                TestTables tables;
                ProgressStore store(path);
                store.restore();
                const auto completed = int(tables->getCompletedLevelProgressRows().size());
                if (start == 0) {
                    found = completed;
                    winLevel("s_two_springs", {.ducks = 2});
                    continue;
                }
                EXPECT_EQ(completed, found + 1);
                EXPECT_EQ(getLevelDucksCollected("s_two_springs"), 2);
            }
            kept += found;
            if (damage != std::string("end")) {
                EXPECT_GE(found, kLevels / 2);
            }
        }
    EXPECT_GT(kept, files * kLevels * 2 / 3) << "a cut file holds half of them on average";
}

// After a power cut, the newest progress may be only in the database's log, the file progress.db-wal.
TEST(Player, KeepsWhatOnlyTheLogHolds) {
    const Hush hush;
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    {
        TestTables tables;
        ProgressStore store(path);
        winLevel("s_side_trip", {.ducks = 2});
        store.endFrame();
        folder.write("cut.db", "");
        std::filesystem::copy(path + "-wal", folder.path + "/cut.db-wal");
    }
    TestTables tables;
    ProgressStore(folder.path + "/cut.db").restore();
    EXPECT_EQ(getLevelDucksCollected("s_side_trip"), 2);
}

TEST(Player, KeepsTheBetterResultOfTwoProgramsAtOnce) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    const auto play = [&](int ducks, int seconds, const char* seen, float percent) {
        TestTables tables;
        ProgressStore store(path);
        winLevel("s_side_trip", {.ducks = ducks, .seconds = seconds});
        DataTableRow& find = tables->getCollectibleRow(1);
        find.getColumn(seen) = true;
        find.save();
        DataTableRow& achievement = tables->getAchievementProgressRow("x");
        achievement.getColumn("PercentComplete") = percent;
        achievement.save();
    };
    play(3, 40, "Unlocked", 62.5f);
    play(2, 30, "Viewed", 62.25f);   // as if this program had started before the first one saved
    TestTables tables;
    ProgressStore(path).restore();
    EXPECT_EQ(getLevelDucksCollected("s_side_trip"), 3);
    EXPECT_EQ(getLevelProgress("s_side_trip").bestSeconds, 30);
    EXPECT_TRUE(tables->getCollectibleRow(1).getColumn("Unlocked").asBool());
    EXPECT_TRUE(tables->getCollectibleRow(1).getColumn("Viewed").asBool());
    EXPECT_EQ(tables->getAchievementProgressRow("x").getColumn("PercentComplete").asFloat(), 62.5f);
}

// After a reset, old progress doesn't return.
TEST(Player, FindsALostOrRuinedFileAgain) {
    const Hush hush;
    const TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    const auto play = [&](const char* level) {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        const bool isKnown = isLevelCompleted("s_new_beginnings");
        winLevel(level, {.ducks = 3});
        return isKnown;
    };
    play("s_new_beginnings");
    std::filesystem::remove(path);
    EXPECT_TRUE(play("s_side_trip"));
    folder.write("progress.db", std::string(20000, '\0'));
    EXPECT_TRUE(play("s_side_trip"));
    {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        resetProgress();
    }
    std::filesystem::remove(path);
    EXPECT_FALSE(play("s_side_trip"));
}

// The player may delete the file, or restore an old copy of it, while the game runs.
TEST(Player, KeepsAllWhenTheFileDisappearsWhileTheGameRuns) {
    const Hush hush;
    TestFolder folder;
    const std::string home = folder.path + "/home", path = home + "/progress.db",
                      aside = folder.path + "/aside";
    const auto play = [&](const char* level, const std::function<void()>& meanwhile) {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        winLevel(level, {.ducks = 3});
        store.endFrame();
        meanwhile();
    };
    play("s_new_beginnings", [&] { std::filesystem::copy(home, aside); });
    std::filesystem::copy_file(path, aside + "/progress.db",
                               std::filesystem::copy_options::overwrite_existing);
    play("s_side_trip", [&] { std::filesystem::remove_all(home); });
    play("s_keep_apart", [&] {
        std::filesystem::remove_all(home);
        std::filesystem::create_directory(home);
        std::filesystem::copy_file(aside + "/progress.db", path);
    });
    TestTables tables;
    ProgressStore(path).restore();
    for (const char* level : {"s_new_beginnings", "s_side_trip", "s_keep_apart"})
        EXPECT_EQ(getLevelDucksCollected(level), 3) << level;
}

// Several copies of the game run at once, and each wins other levels. They start, end and are killed in any
// order.
TEST(Player, KeepsAllThatSeveralGamesWinAtOnce) {
    constexpr int kGames = 40, kAtOnce = 3, kLevels = 25;
    const TestFolder folder;
    const auto level = [](int game, int number) {
        return "g" + std::to_string(game) + "_" + std::to_string(number);
    };
    int told[2];   // a pipe with the levels that the games have saved
    ASSERT_EQ(pipe(told), 0);
    const auto play = [&](int game) {
        {
            TestTables tables;
            ProgressStore store(folder.path + "/progress.db");
            store.restore();
            for (int i = 0; i < kLevels; ++i) {
                winLevel(level(game, i), {.ducks = 3});
                store.endFrame();
                const int saved[] = {game, i};
                if (!store.hasToWait() && write(told[1], saved, sizeof saved) != sizeof saved)
                    _exit(1);
                usleep(300);
            }
        }
        _exit(0);
    };
    std::mt19937 chance(7);
    std::vector<pid_t> games;
    for (int game = 0; game < kGames || !games.empty();) {
        if (game < kGames && games.size() < kAtOnce) {
            games.push_back(fork());
            if (games.back() == 0)
                play(game);
            ++game;
            continue;
        }
        usleep(unsigned(chance() % 20000));
        const auto one = games.begin() + long(chance() % games.size());
        if (chance() % 2)
            kill(*one, SIGKILL);
        waitpid(*one, nullptr, 0);
        games.erase(one);
    }
    close(told[1]);
    TestTables tables;
    ProgressStore(folder.path + "/progress.db").restore();
    int count = 0;
    for (int saved[2]; read(told[0], saved, sizeof saved) == sizeof saved; ++count)
        EXPECT_EQ(getLevelDucksCollected(level(saved[0], saved[1])), 3) << saved[0] << " " << saved[1];
    close(told[0]);
    EXPECT_GT(count, kGames);
}

TEST(Player, SavesIntoAFileOfALaterVersion) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    for (int start = 0; start < 2; ++start) {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        EXPECT_EQ(getLevelDucksCollected("s_side_trip"), 2 * start);
        winLevel("s_side_trip", {.ducks = 2});
        if (start == 0)
            Tessaro::DatabaseManager::executeQuery(kPlayerTables, "ALTER TABLE Progress ADD COLUMN Device");
    }
}

// In each frame, saves three rows that belong together, then sends the frame's number through the pipe.
[[noreturn]] void playUntilKilled(const std::string& path, int frame, int pipe) {
    ProgressStore store(path);
    for (;; ++frame) {
        for (const char* key : {"a", "b", "c"})
            BroadcastManager::getInstancePtr()->messageTx(
                kGameMessages, Tessaro::kRowChanged,
                {{"_tableName", "Frames"}, {"_key", key}, {"Number", frame}});
        store.endFrame();
        if (write(pipe, &frame, sizeof frame) != sizeof frame)
            _exit(1);
    }
}

TEST(Player, KeepsEveryFinishedFrameWhenTheProgramIsKilled) {
    TestFolder folder;
    TestTables tables;
    const std::string path = folder.path + "/progress.db";
    int frame = 0;
    for (int kill = 0; kill < 200; ++kill) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        pid_t player = fork();
        if (player == 0)
            playUntilKilled(path, frame + 1, pipes[1]);
        close(pipes[1]);
        // Kill it at a different moment each time: while it opens the file, or some frames later.
        for (int frames = kill % 5; frames > 0; --frames)
            ASSERT_EQ(read(pipes[0], &frame, sizeof frame), ssize_t(sizeof frame));
        usleep(unsigned(kill * 37 % 100) * 20);
        ::kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        while (read(pipes[0], &frame, sizeof frame) == sizeof frame) {
        }
        close(pipes[0]);

        ProgressStore store(path);
        Tessaro::DatabaseIterator found(kPlayerTables,
                                        "SELECT MIN(CAST(Value AS INTEGER)), MAX(CAST(Value AS INTEGER)),"
                                        " COUNT(*) FROM Progress WHERE TableName = 'Frames'");
        ASSERT_TRUE(found.next());
        // Frames are saved completely or not at all.
        ASSERT_EQ(found.getIntAtIndex(0), found.getIntAtIndex(1));
        ASSERT_TRUE(found.getIntAtIndex(2) == 3 || frame == 0);
        ASSERT_GE(found.getIntAtIndex(0), frame);   // no finished frame is lost
        frame = found.getIntAtIndex(0);
    }
    EXPECT_GT(frame, 200);
    EXPECT_FALSE(std::filesystem::exists(path + ".broken"));
}

TEST(Player, ABrokenStoreIsPutAside) {
    TestFolder folder;
    TestTables tables;
    const std::string path = folder.write("progress.db", std::string(5000, 'x'));
    ProgressStore store(path);
    store.restore();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    EXPECT_EQ(Tessaro::FileHelper::readFile(path + ".broken")->size(), 5000u);
}

// While an instance exists, no file can grow, as on a full disk.
class FullDisk {
public:
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &mBefore);
        const rlimit nothing{0, mBefore.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &mBefore);
        std::signal(SIGXFSZ, mAction);
    }

private:
    rlimit mBefore{};
    void (*mAction)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST(Player, AFullDiskTakesNoProgressAway) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    for (int start = 0; start < 3; ++start) {
        TestTables tables;
        std::optional<FullDisk> full;
        if (start == 1)
            full.emplace();
        ProgressStore store(path);
        store.restore();
        EXPECT_EQ(isLevelCompleted("s_new_beginnings"), start > 0);
        EXPECT_EQ(isLevelCompleted("s_side_trip"), start > 1);
        GameSettings::winLevel(start == 0 ? "s_new_beginnings" : "s_side_trip", {.ducks = 2});
        store.endFrame();
        EXPECT_EQ(store.hasToWait(), start == 1);
        full.reset();   // from here on, the waiting changes can be written
    }
    EXPECT_FALSE(std::filesystem::exists(path + ".broken"));
}

// Mounts a small disk that only this process can see, and which disappears with it.
bool mountDisk(const std::string& folder) {
    constexpr const char* kSize = "size=20m";
    return (unshare(CLONE_NEWNS) == 0 || unshare(CLONE_NEWUSER | CLONE_NEWNS) == 0) &&
           mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
           mount("none", folder.c_str(), "tmpfs", 0, kSize) == 0;
}

void fillDisk(const std::string& file) {
    std::ofstream filler(file, std::ios::app | std::ios::binary);
    const std::string bytes(512, 'x');
    while (filler.write(bytes.data(), std::streamsize(bytes.size())).flush()) {
    }
}

enum Outcome { Kept, Lost, NoDisk };

// The last run was killed, so its progress is only in the database's log. Now the disk can't be written for
// a while.
TEST(Player, ReadsAllOnADiskThatCantBeWritten) {
    const TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    const pid_t player = fork();
    if (player == 0) {
        const Hush hush;
        if (!mountDisk(folder.path))
            _exit(NoDisk);
        if (const pid_t killed = fork(); killed == 0) {
            TestTables tables;
            ProgressStore store(path);
            winLevel("s_side_trip", {.ducks = 3});
            store.endFrame();
            _exit(0);
        } else {
            waitpid(killed, nullptr, 0);
        }
        const auto allowWriting = [&](bool isAllowed) {
            return mount("none", folder.path.c_str(), nullptr, MS_REMOUNT | (isAllowed ? 0 : MS_RDONLY),
                         nullptr) == 0;
        };
        if (!allowWriting(false))
            _exit(NoDisk);
        {
            TestTables tables;
            ProgressStore store(path);
            store.restore();
            winLevel("s_keep_apart", {.ducks = 2});
            store.endFrame();
            if (!store.hasToWait() || !isLevelCompleted("s_side_trip"))
                _exit(Lost);
            allowWriting(true);
        }
        TestTables tables;
        ProgressStore(path).restore();
        _exit(isLevelCompleted("s_side_trip") && isLevelCompleted("s_keep_apart") ? Kept : Lost);
    }
    int status = 0;
    waitpid(player, &status, 0);
    if (WEXITSTATUS(status) == NoDisk)
        GTEST_SKIP() << "mounting a disk isn't allowed here";
    EXPECT_EQ(status, Kept);
}

// The game once ran as the administrator, so its file belongs to another user. If the file is readable, it is
// replaced by a copy. If not, the backup is read, and new progress waits until the file can be written.
TEST(Player, KeepsProgressThoughTheFileBelongsToAnotherUser) {
    constexpr uid_t kNobody = 65534;
    const bool isAdministrator = geteuid() == 0;   // an administrator may read and write all files
    for (const int rights : {0444, 0}) {
        const Hush hush;
        const TestFolder folder;
        const std::string path = folder.path + "/progress.db";
        for (int start = 0; start < 2; ++start) {
            TestTables tables;
            ProgressStore store(path);
            winLevel("s_side_trip", {.ducks = 3});
            store.endFrame();
            // Files of early versions lack this table.
            Tessaro::DatabaseManager::executeQuery(kPlayerTables, "DROP TABLE CommandURI");
        }
        std::filesystem::permissions(path, std::filesystem::perms(rights));
        if (isAdministrator) {
            ASSERT_EQ(chown(folder.path.c_str(), kNobody, kNobody) + seteuid(kNobody), 0);
        }
        {
            TestTables tables;
            ProgressStore store(path);
            store.restore();
            EXPECT_TRUE(isLevelCompleted("s_side_trip")) << rights;
            winLevel("s_keep_apart", {.ducks = 2});
            store.endFrame();
            EXPECT_EQ(store.hasToWait(), rights == 0);
            if (isAdministrator) {
                ASSERT_EQ(seteuid(0), 0);
            }
            std::filesystem::permissions(path, std::filesystem::perms(0644));
        }
        TestTables tables;
        ProgressStore(path).restore();
        EXPECT_TRUE(isLevelCompleted("s_side_trip") && isLevelCompleted("s_keep_apart")) << rights;
    }
}

TEST(Player, KeepsWhatIsWonWhenTheDiskFillsUp) {
    const TestFolder folder;
    const pid_t player = fork();
    if (player == 0) {
        const Hush hush;
        if (!mountDisk(folder.path))
            _exit(NoDisk);
        const char* const levels[] = {"s_new_beginnings", "s_side_trip", "s_keep_apart"};
        for (const char* level : levels) {
            TestTables tables;
            ProgressStore store(folder.path + "/progress.db");
            store.restore();
            fillDisk(folder.path + "/film");
            winLevel(level, {.ducks = 3});
            store.endFrame();
            if (store.hasToWait())
                _exit(Lost);
        }
        TestTables tables;
        ProgressStore(folder.path + "/progress.db").restore();
        _exit(std::ranges::all_of(levels, isLevelCompleted) ? Kept : Lost);
    }
    int status = 0;
    waitpid(player, &status, 0);
    if (WEXITSTATUS(status) == NoDisk)
        GTEST_SKIP() << "mounting a disk isn't allowed here";
    EXPECT_EQ(status, Kept);
}

TEST(Player, PlaysWhereNothingCanBeSaved) {
    TestFolder folder;
    TestTables tables;
    ProgressStore store(folder.write("file", "") + "/progress.db");
    store.restore();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    GameSettings::winLevel("s_new_beginnings", {.ducks = 2});
    store.endFrame();
    EXPECT_TRUE(store.hasToWait());
    EXPECT_TRUE(isLevelCompleted("s_new_beginnings"));
}

TEST(Player, RowsComeAndGoByMessage) {
    TestTables tables;
    auto send = [](int id, Tessaro::PropertyList values = {}) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, values);
    };
    send(Tessaro::kRowRestored, {{"_tableName", "LevelInfo"}, {"_key", "s_side_trip"}, {"Completed", "1"}});
    send(Tessaro::kRowRestored, {{"_tableName", "Settings"}, {"_key", "Age"}, {"Value", "5"}});
    EXPECT_TRUE(isLevelCompleted("s_side_trip"));
    EXPECT_EQ(tables->getCompletedLevelProgressRows().size(), 1u);
    EXPECT_EQ(tables->getLevelInfoRow("s_side_trip").getColumn("LevelOrder").asInt(), 2);
    EXPECT_EQ(getSettingValue("Age").asInt(), 5);
    EXPECT_EQ(loadAge(), -1);   // reads the content's table Settings, not the player's
    send(Tessaro::kDropPlayerRows);
    EXPECT_TRUE(tables->getCompletedLevelProgressRows().empty());
}

// With a wrong number in the file, the map would show that many ducks flying to the counter.
TEST(Player, HasAPossibleNumberOfDucksWhateverAFileSays) {
    TestTables tables;
    for (const char* ducks : {"-2147483648", "2147483647", "99999999999999999999", "nan", "a", ""}) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kRowRestored,
                                                      {{"_tableName", "LevelInfo"},
                                                       {"_key", "s_side_trip"},
                                                       {"DucksCollected", ducks},
                                                       {"DucksAnimated", "-2147483648"}});
        const LevelProgress progress = getLevelProgress("s_side_trip");
        EXPECT_GE(progress.ducks, 0) << ducks;
        EXPECT_LE(progress.ducks, 10) << ducks;
        EXPECT_EQ(progress.ducksAnimated, 0) << ducks;
    }
}

TEST(Player, KeepsHintsThatADamagedFileExaggerates) {
    TestTables tables;
    BroadcastManager::getInstancePtr()->messageTx(
        kGameMessages, Tessaro::kRowRestored,
        {{"_tableName", "HintInfo"}, {"_key", "VISUAL_HINTS_NAME"}, {"Count", "2147483647"}});
    hints().reset();
    hints().addCount(2);
    EXPECT_GT(hints().getCount(), 2);
}

TEST(Player, IsAskedAgainWhenAnOldDatabaseLacksTheQuestion) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(kGameDatabase, "DELETE FROM Settings WHERE Name = 'Age'");
    EXPECT_LE(loadAge(), 0);
    setAge(12);
    EXPECT_TRUE(hasSeenTrackingPermission());   // children aren't asked
    setAge(13);
    EXPECT_FALSE(hasSeenTrackingPermission());
    EXPECT_TRUE(isAgeOver12());
}

TEST(Player, FurthestLevelNeverGoesBackAndIgnoresChallenges) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase, "INSERT INTO LevelInfo (ID, Location, LevelType, LevelOrder) VALUES"
                        " ('two', 'location2', 'normal', 1), ('ten', 'location10', 'normal', 1)");
    winLevel("s_between_stones_C_zeroduck", {});
    EXPECT_EQ(getPlayerText("HighestLevelID"), "");
    for (const char* level : {"s_side_trip", "two", "s_duck_rush", "ten", "two"})
        winLevel(level, {});
    EXPECT_EQ(getPlayerText("HighestLevelID"), "ten");
}

TEST(Player, BestTimesAndScores) {
    TestTables tables;
    for (int seconds : {50, 70, 40, 0})
        winLevel("s_side_trip", {.seconds = seconds});
    EXPECT_EQ(getLevelProgress("s_side_trip").bestSeconds, 40);
    LevelScore score = computeLevelScore(10, 4, 3, 2);
    EXPECT_EQ(score.time, 0);
    EXPECT_EQ(score.total, 1540);
    EXPECT_EQ(computeLevelScore(4, 10, 0, 0).total, 120);
}

TEST(Levels, AreNumberedOverAllLocations) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase,
        "INSERT INTO LevelInfo (ID, Location, LevelType, LevelOrder, ExpertModeLevelID, MysteryLevelID)"
        " VALUES ('x', 'location2', 'normal', 5, 'x_expert', 'x_mystery')");
    EXPECT_EQ(getGlobalLevelNumber("s_side_trip"), 2);
    // The levels of location1 come first; challenges aren't counted.
    std::vector<LevelPlacementRecord> garden = getLevelsOfLocation("location1");
    std::erase_if(garden, [](const auto& level) { return level.levelType == kChallengeLevel; });
    for (const char* level : {"x", "x_expert", "x_mystery"})
        EXPECT_EQ(getGlobalLevelNumber(level), int(garden.size()) + 5) << level;
    EXPECT_EQ(getGlobalLevelNumber("'; DROP TABLE LevelInfo; --"), -1);
    EXPECT_EQ(getChallengeLevel("s_keep_apart"), "s_keep_apart_C_zeroduck");
    EXPECT_EQ(getNextLevel("s_keep_apart"), "s_moss_grows_fat");
    EXPECT_EQ(getNextLevel(garden.back().id), "");
}

TEST(Levels, CountTheirDucksAndThoseOfTheirDaresForTheirGate) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(kLevelDatabase, "DELETE FROM LevelInfo");
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase, "INSERT INTO LevelInfo (ID, Location, LevelOrder, DucksPossible, GateID) VALUES"
                        " ('first', 'location1', 1, 3, 0), ('dare', 'location1', 1, 2, NULL),"
                        " ('second', 'location1', 2, 3, 1), ('far', 'location2', 1, 5, -1)");
    EXPECT_EQ(getDucksPossibleByGate(), (std::map<int, int>{{0, 5}, {1, 3}, {2, 5}}));
}

TEST(Levels, HideLostThingsInLaterLevelsOnly) {
    EXPECT_FALSE(hasLostThings("location1", 12));
    EXPECT_FALSE(hasLostThings("location2", 5));
    EXPECT_TRUE(hasLostThings("location2", 6));
    EXPECT_TRUE(hasLostThings("location10", 1));
}

TEST(Levels, HaveTitlesAndBelongToAllFriends) {
    TestTables tables;
    Tessaro::TextManager::readScript(
        *Tessaro::FileHelper::readFile(SOURCE_FOLDER "/content/Fluvo/Script/WC.txt"));
    std::set<Character> friends;
    for (const LevelPlacementRecord& level : getLevelsOfLocation("location1")) {
        EXPECT_TRUE(Tessaro::TextManager::hasString(level.levelName)) << level.id;
        EXPECT_TRUE(level.description.empty() || Tessaro::TextManager::hasString(level.description))
            << level.id;
        friends.insert(level.character);
    }
    EXPECT_EQ(friends.size(), std::size_t(kCharacterCount));
    Tessaro::TextManager::clearAllTexts();
}

// Each version of a level has its own files and its own progress.
TEST(Levels, AreDescribedInTheirVersion) {
    TestTables tables;
    Tessaro::DatabaseManager::executeQuery(
        kLevelDatabase,
        "UPDATE LevelInfo SET ExpertModeLevelID = 'e_keep_apart', MysteryLevelID = 'm_keep_apart'"
        " WHERE ID = 's_keep_apart'");
    const TestFolder files;
    files.write("Fluvo/Levels/06_keep_apart_Myst.xml", "<Level/>");
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(files.path, 95);
    const struct {
        LevelChoice choice;
        const char *id, *kind, *things, *hints;
        int mastery;
    } cases[] = {
        {{.id = "s_keep_apart"}, "s_keep_apart", "gubbo", "", "06_keep_apart", 0},
        {{.id = "s_keep_apart_C_zeroduck"},
         "s_keep_apart_C_zeroduck",
         "zeroduck",
         "",
         "s_keep_apart_C_zeroduck",
         6},
        {{.id = "s_keep_apart", .version = LevelVersion::Expert},
         "e_keep_apart",
         "gubbo",
         "",
         "06_keep_apart_Night",
         0},
        {{.id = "s_keep_apart", .version = LevelVersion::Mystery},
         "m_keep_apart",
         "mysterty_duck",
         "/Fluvo/Levels/06_keep_apart_Myst.xml",
         "06_keep_apart_Myst",
         1},
        {{.id = "new", .draft = LevelDraft{.soil = "/Fluvo/Levels/x.png", .type = kDuckRush}},
         "new",
         "duckrush",
         "",
         "x",
         0},
    };
    for (const auto& expected : cases) {
        Tessaro::PropertyList push;
        expected.choice.writeTo(push);
        const LevelDescription level = LevelDescription::of(LevelChoice::of(push));
        EXPECT_EQ(level.id, expected.id);
        EXPECT_EQ(level.kind(), expected.kind) << level.id;
        EXPECT_EQ(level.things, expected.things) << level.id;
        EXPECT_EQ(level.hints(), "/Fluvo/Levels/" + std::string(expected.hints) + "_hints.xml") << level.id;
        EXPECT_EQ(level.mastery(), expected.mastery) << level.id;
        EXPECT_EQ(level.number, level.id == "new" ? -1 : 6) << level.id;
    }
}

TEST(Levels, MayHaveColumnsThatTheTableLacks) {
    TestTables tables;
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 0);
    tables->addLevelRow({{"ID", "x"}, {"Location", "location1"}, {"LevelOrder", "13"}, {"Sparkle; --", "1"}});
    EXPECT_TRUE(levelExists("x"));
    unlockLevel("s_side_trip");
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 2);
    unlockLevel("x");
    EXPECT_EQ(tables->getHighestUnlockedLevelNumber(), 13);
}

struct Energy : testing::Test {
    Energy() {
        Host::Clock::stop(kNow);
        set("RechargeRate", 300);
        set("MaxEnergy", 5);
    }
    void set(const char* name, int value) {
        tables->energySettings.getRow(name).getColumn("Value") = std::to_string(value);
    }
    static void put(float energy, int timerStart) {
        energySystem() = {};
        energySystem().setEnergy(energy);
        setPlayerValue("NextHeartDueToTimerStartTime", timerStart);
    }
    static int timerStart() { return getPlayerValue("NextHeartDueToTimerStartTime").asInt(); }

    static constexpr int kNow = 1800000000;
    TestTables tables;
};

TEST_F(Energy, ComesBackWithTime) {
    for (float energy : {3.0f, 4.0f}) {
        put(energy, kNow - 650);

        EXPECT_EQ(energySystem().getEnergy(), 5);
        EXPECT_EQ(timerStart(), kNow - 50);
    }
    put(3, kNow - 10);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "04:50");
    set("RechargeRate", 7200);
    EXPECT_EQ(energySystem().getRechargeRate(), 3600);
    put(3, kNow);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "60:00");
    set("RechargeRate", 100);
    EXPECT_EQ(energySystem().getRechargeRate(), 300);
    put(3, -1);   // -1 switches recharging off

    EXPECT_EQ(energySystem().getEnergy(), 3);
}

// All energy is spent, and then its amount isn't read for 700 seconds.
TEST_F(Energy, ComesBackWhileNothingAsksForIt) {
    put(5, 0);
    for (int level = 0; level < 5; ++level)
        EXPECT_TRUE(energySystem().spendEnergy(1));
    Host::Clock::advance(700);
    EXPECT_TRUE(energySystem().hasEnoughEnergy(2));
    EXPECT_EQ(energySystem().getEnergy(), 2);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "03:20");
}

TEST_F(Energy, ImpossibleValuesDoNoHarm) {
    for (const char* mad : {"9223372036854775807", "-9223372036854775808", "nan", "1e99"}) {
        put(3, kNow);
        setPlayerValue("NextHeartDueToTimerStartTime", mad);
        setPlayerValue("HeartCount", mad);
        EXPECT_GE(energySystem().getEnergy(), 0);
        energySystem().spendEnergy(1);
        EXPECT_LE(energySystem().getEnergy(), 1e6f);
        EXPECT_EQ(energySystem().getTimeRemainingText().size(), 5u) << mad;
    }
}

TEST_F(Energy, StaysBetweenNothingAndItsMaximum) {
    put(3, kNow);
    EXPECT_TRUE(energySystem().spendEnergy(10));
    EXPECT_FALSE(energySystem().spendEnergy(0));
    EXPECT_EQ(energySystem().getEnergy(), 0);
    put(12, kNow);
    EXPECT_TRUE(energySystem().addEnergy(0));
    EXPECT_TRUE(energySystem().isFull());
    setPlayerValue("MaxEnergy", 5);
    energySystem().addMaxEnergyBonus(2);
    EXPECT_EQ(getPlayerValue("MaxEnergy").asFloat(), 9);
    EXPECT_EQ(energySystem().getMaxEnergy(), 7);
}

TEST_F(Energy, IsOnlyNeededForWhatHasAPrice) {
    const LevelChoice level = {.id = "s_side_trip"};
    set("PlayCost", 1);
    put(0, kNow);
    for (int price : {0, 1}) {
        set("RetryCost", price);
        EXPECT_EQ(canPay(level, Try::Further), price == 0);
        EXPECT_FALSE(canPay(level, Try::First));
    }
    EXPECT_TRUE(canPay({.id = "s_ten_in_a_row", .from = LevelOrigin::Gift}, Try::First));
}

TEST_F(Energy, AClockSetBackDoesNoHarm) {
    put(2, kNow + 100000);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "05:00");
    EXPECT_TRUE(energySystem().isFull());
    put(2, kNow + 40000);

    EXPECT_EQ(energySystem().getEnergy(), 2);
    EXPECT_EQ(energySystem().getTimeRemainingText(), "05:00");
}

struct Powerups : testing::Test {
    // The three power-ups are unlocked from the levels 3, 5 and 7 on.
    Powerups() {
        Tessaro::DatabaseManager::runScript(
            kGameDatabase, "UPDATE HintPowerupInfo SET Value = 3 WHERE Variable = 'VaccumUnlockFromLevel';"
                           "UPDATE HintPowerupInfo SET Value = 5 WHERE Variable = 'DropUnlockFromLevel';"
                           "UPDATE HintPowerupInfo SET Value = 7 WHERE Variable = 'AbsorberUnlockFromLevel'");
        powerups().reset();
    }
    static int check(const char* level, LevelType type = kNormalLevel) {
        return powerups().checkUnlocksForLevel(level, type);
    }
    TestTables tables;
};

TEST_F(Powerups, AreIntroducedOnceAtTheirLevel) {
    EXPECT_EQ(check("s_between_stones", kChallengeLevel), -1);
    EXPECT_FALSE(powerups().isUnlocked(kMagnet));
    EXPECT_EQ(check("s_between_stones"), kMagnet);
    powerups().addCount(kDrop, 2);
    EXPECT_EQ(check("s_two_springs"), -1);   // owned early, introduced later
    EXPECT_TRUE(powerups().isUnlocked(kDrop));
    powerups().reset();   // the program starts again
    EXPECT_EQ(check("s_turn_the_wheel"), kDrop);
    EXPECT_EQ(check("s_turn_the_wheel"), -1);
    powerups().reset();
    EXPECT_TRUE(powerups().isUnlocked(kDrop));
    EXPECT_EQ(check("s_moss_grows_fat"), kAdapter);
}

TEST_F(Powerups, AreOfferedOnlyWhenOneCanBeTaken) {
    powerups().addCount(kMagnet, 2);   // from a gate
    EXPECT_TRUE(powerups().hasAny("s_side_trip", kNormalLevel));
    EXPECT_FALSE(powerups().hasAny("s_side_trip_C_melody", kChallengeLevel)) << "there they stay locked";
    check("s_side_trip");
    EXPECT_TRUE(powerups().hasAny("s_side_trip_C_melody", kChallengeLevel));
}

// A player who leaves the garden early still gets the first power-up of each kind.
TEST_F(Powerups, WaitAsGiftsInLaterPlaces) {
    EXPECT_FALSE(powerups().hasAny("s_new_beginnings", kNormalLevel));
    EXPECT_TRUE(powerups().hasAny("s_cold_nose", kNormalLevel));
    EXPECT_EQ(check("s_cold_nose"), -1);
    for (const int powerup : {kMagnet, kDrop, kAdapter}) {
        EXPECT_TRUE(powerups().hasGift(powerup));
        powerupTutorial().showPowerup(powerup);
        EXPECT_FALSE(powerups().hasGift(powerup));
        EXPECT_EQ(powerups().getCount(powerup), 1);
    }
}

TEST_F(Powerups, CountsAreNeverNegative) {
    int before = -1, after = -1;
    powerups().useOne(kMagnet);
    EXPECT_EQ(powerups().getCount(kMagnet), 0);
    powerups().addCount(kMagnet, 1);
    EXPECT_TRUE(powerups().takeCountChange(kMagnet, before, after));
    EXPECT_EQ(before * 10 + after, 1);
    EXPECT_FALSE(powerups().takeCountChange(kMagnet, before, after));
    EXPECT_EQ(tables->getPowerupRow("VACUUM_POWERUP_NAME").getColumn("Count").asInt(), 1);
}

TEST(Player, IsAskedForARatingOncePerLocationUntilTheyAnswer) {
    const TestTables tables;
    const int age = loadAge();
    setAge(30);
    setRatingPage(true);
    const auto isAskedAfter = [](const char* place) {
        for (const LevelPlacementRecord& level : getLevelsOfLocation(place))
            winLevel(level.id, {});
        return isRatingDue();
    };
    EXPECT_FALSE(isRatingDue());
    EXPECT_TRUE(isAskedAfter("location1"));
    markRatingAsked();
    EXPECT_FALSE(isRatingDue());
    EXPECT_TRUE(isAskedAfter("location2"));
    markRatingAnswered();
    EXPECT_FALSE(isAskedAfter("location3"));
    setRatingPage(false);
    setAge(age);
}

}
}
