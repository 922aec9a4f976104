// What is left of the player's progress after power cuts, full disks and other accidents.

#include "game/data/progress/ProgressStore.h"

#include "engine/files/FileManager.h"
#include "game/data/progress/LevelProgress.h"
#include "tests/FullDisk.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <functional>
#include <optional>
#include <random>
#include <sched.h>
#include <sys/mount.h>
#include <sys/wait.h>

namespace Fluvo {
namespace {

using namespace GameSettings;
using Tessaro::BroadcastManager;
using Tessaro::kGameMessages;

// A sector is lost or overwritten, or the file ends there. All other levels are kept, and so is the next win.
TEST(ProgressStore, KeepsWhatIsLeftOfADamagedFile) {
    // Each kind of damage hits 30 files, so 90 files with 60 levels each are tried.
    constexpr int kLevels = 60, kFilesOfAKind = 30;
    constexpr std::size_t kSector = 512;
    const auto levelName = [](int number) { return "s_level_" + std::to_string(number); };
    Hush hush;
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    {
        // The store and its tables end with this scope, so the bytes read below are those of a
        // finished file that no running store changes.
        TestTables tables;
        ProgressStore store(path);
        for (int i = 0; i < kLevels; ++i) {
            unlockLevel(levelName(i));
            winLevel(levelName(i), {.ducks = 3, .seconds = 30 + i});
        }
    }
    const std::string sound = *Tessaro::FileHelper::readFile(path);
    // The seed is fixed, so each run of the test makes the same noise and the same cuts.
    std::mt19937 chance(7);
    int kept = 0, files = 0;
    for (const char* damage : {"zeros", "noise", "end"})
        for (int i = 0; i < kFilesOfAKind; ++i, ++files) {
            // Spreads the damage evenly over the file, always at the start of a sector. With 40
            // sectors and i = 10, 10 * 40 / 30 is 13, so the place is 13 * 512 = 6656. As i stays
            // below 30, a whole sector always fits behind the place.
            const std::size_t place = i * (sound.size() / kSector) / kFilesOfAKind * kSector;
            std::string bytes = sound;
            // Compares the text, because two const char* would be compared by address. The cut
            // falls anywhere within the chosen sector, so the first files may keep less than 512
            // bytes, or none.
            if (damage == std::string("end"))
                bytes.resize(place + chance() % kSector);
            else
                std::generate_n(bytes.begin() + place, kSector,
                                [&] { return *damage == 'z' ? 0 : char(chance()); });
            SCOPED_TRACE(damage + std::to_string(place));
            // These belong to the previous round. If they stayed, levels could come back from
            // them, and the test would say nothing about the damaged file itself.
            for (const char* part : {"-wal", "-shm", ".copy"})
                std::filesystem::remove(path + part);
            folder.write("progress.db", bytes);
            int found = 0;
            // The first start counts what is left and wins one more level. The second must find
            // exactly one more, which shows that the file can still be saved into after the
            // damage. The new level's name is not among the sixty, so it can't replace one of
            // them.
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
            // Losing one sector may cost at most 30 of the 60 levels. A cut file has no such
            // limit, since a cut near the start may leave nothing.
            if (damage != std::string("end")) {
                EXPECT_GE(found, kLevels / 2);
            }
        }
    // 90 files * 60 levels * 2 / 3 is 3600. If the 30 cut files keep half, they give 900, so the
    // other 60 must keep more than 2700 of their 3600 levels.
    EXPECT_GT(kept, files * kLevels * 2 / 3) << "a cut file holds half of them on average";
}

// After a power cut, the newest progress may be only in the database's log, the file progress.db-wal.
TEST(ProgressStore, KeepsWhatOnlyTheLogHolds) {
    const Hush hush;
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    {
        TestTables tables;
        ProgressStore store(path);
        winLevel("s_side_trip", {.ducks = 2});
        store.endFrame();
        // Both copies are taken while the store is still open, because SQLite moves the log into
        // the file and deletes it when the last connection closes. The log of cut.db gets an empty
        // file beside it, that of lost.db gets none.
        folder.write("cut.db", "");
        for (const char* log : {"/cut.db-wal", "/lost.db-wal"})
            std::filesystem::copy(path + "-wal", folder.path + log);
    }
    for (const char* file : {"/cut.db", "/lost.db"}) {
        TestTables tables;
        // This store is gone at the end of the statement. What it restored stays in the tables,
        // which must therefore be created first and outlive it.
        ProgressStore(folder.path + file).restore();
        EXPECT_EQ(getLevelDucksCollected("s_side_trip"), 2) << file;
    }
}

// Results are merged value by value: the larger number of ducks, the shorter time, each flag that
// either program set, and the higher percentage. The row that was saved last doesn't simply win.
TEST(ProgressStore, KeepsTheBetterResultOfTwoProgramsAtOnce) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    // There is no restore() here, so the second call knows nothing of the first one's results and
    // can't merge them in its own tables. The merging has to happen while saving.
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
    // 3 ducks come from the first program and 30 seconds from the second. Both percentages can be
    // stored exactly in a float, so comparing them with == is sound.
    EXPECT_EQ(getLevelDucksCollected("s_side_trip"), 3);
    EXPECT_EQ(getLevelProgress("s_side_trip").bestSeconds, 30);
    EXPECT_TRUE(tables->getCollectibleRow(1).getColumn("Unlocked").asBool());
    EXPECT_TRUE(tables->getCollectibleRow(1).getColumn("Viewed").asBool());
    EXPECT_EQ(tables->getAchievementProgressRow("x").getColumn("PercentComplete").asFloat(), 62.5f);
}

// After a reset, old progress doesn't return.
TEST(ProgressStore, FindsALostOrRuinedFileAgain) {
    const Hush hush;
    const TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    // Tells whether the earlier level was known right after restoring, before the new win changes
    // the tables. The store ends with the call, so the next call is a new start of the game.
    const auto play = [&](const char* level, const char* earlier = "s_new_beginnings") {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        const bool isKnown = isLevelCompleted(earlier);
        winLevel(level, {.ducks = 3});
        return isKnown;
    };
    play("s_new_beginnings");
    // Only the main file goes. Whatever else the store keeps in this folder stays, and the
    // progress must come from there.
    std::filesystem::remove(path);
    EXPECT_TRUE(play("s_side_trip"));
    // A file full of zeros and an empty one. SQLite takes an empty file for a new database and
    // reports no error, so an empty file has to be noticed in another way.
    for (const int bytes : {20000, 0}) {
        folder.write("progress.db", std::string(std::size_t(bytes), '\0'));
        EXPECT_TRUE(play("s_side_trip")) << bytes;
    }
    {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        resetProgress();
        winLevel("s_keep_apart", {.ducks = 3});
        store.endFrame();
        // Moves the log into the file and empties the log. Without this, the log would still hold
        // the level after the file is cut, and the test would be too easy.
        Tessaro::DatabaseManager::runScript(kPlayerTables, "PRAGMA wal_checkpoint(TRUNCATE)");
        std::filesystem::resize_file(path, 0);
        winLevel("s_big_quack", {.ducks = 3});
    }
    EXPECT_TRUE(play("s_side_trip", "s_keep_apart"));
    // "s_new_beginnings" was won only before the reset. With the main file gone once more, nothing
    // that the store falls back on may bring it back.
    std::filesystem::remove(path);
    EXPECT_FALSE(play("s_side_trip"));
}

// The player may delete or empty the file, or restore an old copy of it, while the game runs.
TEST(ProgressStore, KeepsAllWhenTheFileDisappearsWhileTheGameRuns) {
    const Hush hush;
    TestFolder folder;
    const std::string home = folder.path + "/home", path = home + "/progress.db",
                      aside = folder.path + "/aside";
    // Runs meanwhile() after a frame has been saved but with the store still open. The store ends
    // after that, and this is its last chance to put things right.
    const auto play = [&](const char* level, const std::function<void()>& meanwhile) {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        winLevel(level, {.ducks = 3});
        store.endFrame();
        meanwhile();
    };
    constexpr int kOtherGame = 1;
    // A second connection plays the part of another game: it writes a row, moves the whole log
    // into the file and then cuts the file to the given size. The running game wins a level
    // afterwards, on the damaged file. The connection stays open, so the callers decide when the
    // other game ends.
    const auto damageAfterLog = [&](std::uintmax_t bytes) {   // the log has been moved into the file
        Tessaro::DatabaseManager::openDatabase(path, kOtherGame);
        Tessaro::DatabaseManager::runScript(
            kOtherGame, "INSERT INTO CommandURI VALUES (''); PRAGMA wal_checkpoint(TRUNCATE)");
        std::filesystem::resize_file(path, bytes);
        winLevel("s_fresh_wind", {.ducks = 3});
    };
    play("s_crossing", [&] {   // before there is a backup
        damageAfterLog(0);
        Tessaro::DatabaseManager::closeDatabase(kOtherGame);
    });
    // This creates the folder aside while the game runs. Its progress.db is then replaced by the
    // one that the finished store has left, which holds the first levels but none of those won
    // later.
    play("s_new_beginnings", [&] { std::filesystem::copy(home, aside); });
    std::filesystem::copy_file(path, aside + "/progress.db",
                               std::filesystem::copy_options::overwrite_existing);
    // Everything in the folder goes, the log included, and only the old file returns. Levels won
    // since then can come only from the running game.
    const auto replace = [&] {
        std::filesystem::remove_all(home);
        std::filesystem::create_directory(home);
        std::filesystem::copy_file(aside + "/progress.db", path);
    };
    play("s_rain_again", [&] {   // another running game has noticed the damage first
        damageAfterLog(0);
        replace();
    });
    // The folder itself is gone too, so the store has to create it again before it can save.
    play("s_side_trip", [&] { std::filesystem::remove_all(home); });
    play("s_keep_apart", replace);
    // Unlike damageAfterLog, this leaves the other game's row in the log when the file is emptied.
    play("s_two_springs", [&] {   // another running game has written last
        Tessaro::DatabaseManager::openDatabase(path, kOtherGame);
        Tessaro::DatabaseManager::executeQuery(kOtherGame, "INSERT INTO CommandURI VALUES ('')");
        std::filesystem::resize_file(path, 0);
        winLevel("s_big_quack", {.ducks = 3});
    });
    Tessaro::DatabaseManager::closeDatabase(kOtherGame);
    play("s_turn_the_wheel", [&] { damageAfterLog(0); });
    // The size is taken before the call, so before the log is moved into the file. If the file
    // grows by that, less than half of it remains.
    play("s_hungry_ooze", [&] { damageAfterLog(std::filesystem::file_size(path) / 2); });
    Tessaro::DatabaseManager::closeDatabase(kOtherGame);
    TestTables tables;
    // One last start must find the levels of all the accidents above, so a loss in any of them
    // shows up here.
    ProgressStore(path).restore();
    for (const char* level :
         {"s_crossing", "s_new_beginnings", "s_rain_again", "s_side_trip", "s_keep_apart", "s_two_springs",
          "s_big_quack", "s_turn_the_wheel", "s_hungry_ooze", "s_fresh_wind"})
        EXPECT_EQ(getLevelDucksCollected(level), 3) << level;
}

// Several copies of the game run at once, and each wins other levels. They start, end and are killed in any
// order.
TEST(ProgressStore, KeepsAllThatSeveralGamesWinAtOnce) {
    constexpr int kGames = 40, kAtOnce = 3, kLevels = 25;
    const TestFolder folder;
    // The game's number is part of the name, as in "g7_12", so no two games win the same level and
    // each loss can be traced to one game.
    const auto level = [](int game, int number) {
        return "g" + std::to_string(game) + "_" + std::to_string(number);
    };
    // The pipe is read only after all games have ended. That works because at most 40 * 25
    // messages of 8 bytes, 8000 bytes, are waiting in it, which fits into a Linux pipe. Such short
    // writes are never mixed with those of other games.
    int told[2];   // a pipe with the levels that the games have saved
    ASSERT_EQ(pipe(told), 0);
    const auto play = [&](int game) {
        {
            // _exit() runs no destructors, so this inner scope is what ends the store properly in
            // the games that aren't killed.
            TestTables tables;
            ProgressStore store(folder.path + "/progress.db");
            store.restore();
            for (int i = 0; i < kLevels; ++i) {
                winLevel(level(game, i), {.ducks = 3});
                store.endFrame();
                const int saved[] = {game, i};
                // A level is reported only once nothing is waiting to be saved. A game killed
                // between saving and reporting does no harm: its level is just not checked.
                if (!store.hasToWait() && write(told[1], saved, sizeof saved) != sizeof saved)
                    _exit(1);
                // The pauses alone make a game last 25 * 300 microseconds, 7.5 ms. The parent
                // waits up to 20 ms, so kills hit games at the start, in the middle and after the
                // end.
                usleep(300);
            }
        }
        _exit(0);
    };
    std::mt19937 chance(7);
    std::vector<pid_t> games;
    // Fills up to three running games, then picks one at random and either kills it or waits for
    // its own end. The other two go on meanwhile. The loop ends when all 40 have started and none
    // is left.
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
    // The parent's own writing end must be closed, or the last read() below would wait forever
    // instead of returning 0.
    close(told[1]);
    TestTables tables;
    ProgressStore(folder.path + "/progress.db").restore();
    int count = 0;
    for (int saved[2]; read(told[0], saved, sizeof saved) == sizeof saved; ++count)
        EXPECT_EQ(getLevelDucksCollected(level(saved[0], saved[1])), 3) << saved[0] << " " << saved[1];
    close(told[0]);
    // Guards against a test that passes because hardly anything was reported.
    EXPECT_GT(count, kGames);
}

// The second start must read, and save into, a table with a column that this program doesn't know.
TEST(ProgressStore, SavesIntoAFileOfALaterVersion) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    for (int start = 0; start < 2; ++start) {
        TestTables tables;
        ProgressStore store(path);
        store.restore();
        // 0 ducks at the first start, 2 at the second, which reads them from the changed table.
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
        // The number is sent only after endFrame(), so each number in the pipe stands for a frame
        // that must survive the kill.
        if (write(pipe, &frame, sizeof frame) != sizeof frame)
            _exit(1);
    }
}

TEST(ProgressStore, KeepsEveryFinishedFrameWhenTheProgramIsKilled) {
    TestFolder folder;
    TestTables tables;
    const std::string path = folder.path + "/progress.db";
    int frame = 0;
    // The counter hides the function of the same name, hence ::kill below.
    for (int kill = 0; kill < 200; ++kill) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        pid_t player = fork();
        if (player == 0)
            playUntilKilled(path, frame + 1, pipes[1]);
        // With this end closed here, the player's death closes the last one, and the reading loop
        // below comes to its end.
        close(pipes[1]);
        // Kill it at a different moment each time: while it opens the file, or some frames later.
        for (int frames = kill % 5; frames > 0; --frames)
            ASSERT_EQ(read(pipes[0], &frame, sizeof frame), ssize_t(sizeof frame));
        // Waits 0 to 1980 microseconds in steps of 20. As 37 and 100 share no divisor, 100 kills
        // in a row use each of the 100 delays once. For kill = 3 it is 111 % 100 = 11, so 220
        // microseconds after the third frame.
        usleep(unsigned(kill * 37 % 100) * 20);
        ::kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        // Reads what the player still sent before it died. If there is nothing, frame keeps its
        // value from before.
        while (read(pipes[0], &frame, sizeof frame) == sizeof frame) {
        }
        close(pipes[0]);

        ProgressStore store(path);
        // The three rows of a frame carry the same number, so a half-saved frame would show as a
        // minimum below the maximum. A query of this kind gives one row even if the table is
        // empty.
        Tessaro::DatabaseIterator found(kPlayerTables,
                                        "SELECT MIN(CAST(Value AS INTEGER)), MAX(CAST(Value AS INTEGER)),"
                                        " COUNT(*) FROM Progress WHERE TableName = 'Frames'");
        ASSERT_TRUE(found.next());
        // Frames are saved completely or not at all.
        ASSERT_EQ(found.getIntAtIndex(0), found.getIntAtIndex(1));
        // No rows are fine only as long as no frame has ever been finished.
        ASSERT_TRUE(found.getIntAtIndex(2) == 3 || frame == 0);
        ASSERT_GE(found.getIntAtIndex(0), frame);   // no finished frame is lost
        // The player may have saved a frame and died before sending its number: 41 was sent, but
        // 42 is found. The next player then starts at 43, so the numbers keep rising.
        frame = found.getIntAtIndex(0);
    }
    // Every five kills wait for 0 + 1 + 2 + 3 + 4 frames, so 200 kills see at least 400.
    EXPECT_GT(frame, 200);
    EXPECT_FALSE(std::filesystem::exists(path + ".broken"));
}

// The unreadable file is kept whole under another name, and the game starts as a new one with its
// first level open.
TEST(ProgressStore, ABrokenStoreIsPutAside) {
    TestFolder folder;
    TestTables tables;
    const std::string path = folder.write("progress.db", std::string(5000, 'x'));
    ProgressStore store(path);
    store.restore();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    EXPECT_EQ(Tessaro::FileHelper::readFile(path + ".broken")->size(), 5000u);
}

// The first start saves normally, the second runs on a full disk, and the third checks that
// neither the old win nor the one made on the full disk is lost.
TEST(ProgressStore, AFullDiskTakesNoProgressAway) {
    TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    for (int start = 0; start < 3; ++start) {
        TestTables tables;
        std::optional<FullDisk> full;
        // The disk is full before the store opens its file, so opening and restoring have to cope
        // with it as well.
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
    // An administrator needs only a mount namespace of his own. Other users may create one only
    // together with a user namespace, which some systems forbid. Making all mounts private keeps
    // the new disk from showing up outside.
    return (unshare(CLONE_NEWNS) == 0 || unshare(CLONE_NEWUSER | CLONE_NEWNS) == 0) &&
           mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
           mount("none", folder.c_str(), "tmpfs", 0, kSize) == 0;
}

void fillDisk(const std::string& file) {
    // Appending lets a later call go on with the same file and take any room that has become free
    // since.
    std::ofstream filler(file, std::ios::app | std::ios::binary);
    const std::string bytes(512, 'x');
    // Without flush(), the bytes would stay in the stream's buffer, and the full disk would be
    // noticed late.
    while (filler.write(bytes.data(), std::streamsize(bytes.size())).flush()) {
    }
}

// The child's exit codes. Kept is 0, so comparing the raw status with it also fails if the child
// crashed.
enum Outcome { Kept, Lost, NoDisk };

// The last run was killed, so its progress is only in the database's log. Now the disk can't be written for
// a while.
TEST(ProgressStore, ReadsAllOnADiskThatCantBeWritten) {
    const TestFolder folder;
    const std::string path = folder.path + "/progress.db";
    // Mounting changes the whole process, so it is done in a child and the other tests don't
    // notice it.
    const pid_t player = fork();
    if (player == 0) {
        const Hush hush;
        if (!mountDisk(folder.path))
            _exit(NoDisk);
        // _exit() skips the store's destructor, which leaves the log as a kill would. A process of
        // its own is needed for that, and no file may stay open for writing, or the disk couldn't
        // be made read-only.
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
            // The old win must be readable from the log although nothing can be written, and the
            // new one must be marked as waiting.
            if (!store.hasToWait() || !isLevelCompleted("s_side_trip"))
                _exit(Lost);
            // Done before the scope ends, so that the store can still write the waiting win when
            // it is destroyed.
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
TEST(ProgressStore, KeepsProgressThoughTheFileBelongsToAnotherUser) {
    constexpr uid_t kNobody = 65534;
    // Asked before seteuid() changes the answer.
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
            // The folder goes to the other user but the file doesn't. Whoever may write to a
            // folder can replace a file in it, even one that he may not change. Each call gives 0
            // or -1, so the sum is 0 only if both succeed.
            ASSERT_EQ(chown(folder.path.c_str(), kNobody, kNobody) + seteuid(kNobody), 0);
        }
        {
            TestTables tables;
            ProgressStore store(path);
            store.restore();
            EXPECT_TRUE(isLevelCompleted("s_side_trip")) << rights;
            winLevel("s_keep_apart", {.ducks = 2});
            store.endFrame();
            // With 0444, the copy takes the file's place and the win is saved at once. With 0, the
            // file can't be read, so the win waits.
            EXPECT_EQ(store.hasToWait(), rights == 0);
            if (isAdministrator) {
                // Back to the administrator first, because only he or the owner may change the
                // file's rights.
                ASSERT_EQ(seteuid(0), 0);
            }
            // The store is still open here, so its end can write the waiting win into the file.
            std::filesystem::permissions(path, std::filesystem::perms(0644));
        }
        TestTables tables;
        ProgressStore(path).restore();
        EXPECT_TRUE(isLevelCompleted("s_side_trip") && isLevelCompleted("s_keep_apart")) << rights;
    }
}

// Nothing may even have to wait here, unlike on a disk that is full from the start or can't be
// written.
TEST(ProgressStore, KeepsWhatIsWonWhenTheDiskFillsUp) {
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
            // Filled after restoring and before the win, so the win must fit into room that the
            // store already holds. The film stays, so the later starts begin on a disk that is
            // nearly or entirely full.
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

TEST(ProgressStore, PlaysWhereNothingCanBeSaved) {
    TestFolder folder;
    TestTables tables;
    // The path leads through a plain file as if it were a folder, so no database can be created
    // there, whatever rights the user has.
    ProgressStore store(folder.write("file", "") + "/progress.db");
    store.restore();
    EXPECT_TRUE(isLevelUnlocked("s_new_beginnings"));
    GameSettings::winLevel("s_new_beginnings", {.ducks = 2});
    store.endFrame();
    // The win can't be saved, but it counts for as long as the game runs.
    EXPECT_TRUE(store.hasToWait());
    EXPECT_TRUE(isLevelCompleted("s_new_beginnings"));
}

}
}
