// Preferences survive a crash at any moment, and may contain any text.

#include "host/Preferences.h"
#include "host/Folders.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

namespace {

class PreferencesTest : public testing::Test {
protected:
    PreferencesTest() {
        // Clears what a crashed run with the same process number may have left.
        std::filesystem::remove_all(mFolder);
        std::filesystem::create_directories(mFolder);
    }
    ~PreferencesTest() override { std::filesystem::remove_all(mFolder); }

    // The process number keeps test programs that run at the same time apart. mPath is built from
    // this folder, so it must be declared after it.
    const std::string mFolder = testing::TempDir() + "preferences-" + std::to_string(getpid());
    const std::string mPath = mFolder + "/preferences";
};

TEST_F(PreferencesTest, AnyTextIsKept) {
    Host::Preferences written(mPath);
    // The value holds a real line break and also a backslash followed by n. Reading must not
    // confuse the two, and the equals sign in the key must not end it early.
    written.setString("a=b\\", "two\nlines = \\n");
    written.setString("empty", "");
    written.setInt("step", -7);
    written.setInt("gone", 1);
    // The value has to be in the file before it is removed, so that the second synchronize()
    // really has something to take out.
    ASSERT_TRUE(written.synchronize());
    written.remove("gone");
    ASSERT_TRUE(written.synchronize());

    const Host::Preferences read(mPath);
    EXPECT_EQ(read.getString("a=b\\"), "two\nlines = \\n");
    EXPECT_TRUE(read.contains("empty"));
    EXPECT_EQ(read.getInt("step"), -7);
    EXPECT_EQ(read.getInt("gone", 3), 3);
}

TEST_F(PreferencesTest, TwoCopiesOfAGameKeepTheChangesOfBoth) {
    Host::Preferences other(mPath);
    other.setInt("beginning", 0);
    ASSERT_TRUE(other.synchronize());
    Host::Preferences one(mPath);
    one.setInt("beginning", 1);
    ASSERT_TRUE(one.synchronize());
    // This copy still knows 0 for "beginning", while the file already holds 1. Only its own change
    // may be written, or the other copy's value would be lost.
    other.setInt("step", 2);
    ASSERT_TRUE(other.synchronize());
    const Host::Preferences read(mPath);
    EXPECT_EQ(read.getInt("beginning"), 1);
    EXPECT_EQ(read.getInt("step"), 2);
}

TEST_F(PreferencesTest, WhatWasWrittenSurvivesAKillAtAnyMoment) {
    Host::Preferences first(mPath);
    // The file must be complete before the first round, or a writer killed before its first write
    // would leave no filler to measure.
    first.setString("filler", std::string(20000, '-'));
    ASSERT_TRUE(first.synchronize());
    for (int round = 0; round < 40; ++round) {
        const pid_t writer = fork();
        if (writer == 0) {
            Host::Preferences preferences(mPath);
            // The child never leaves this loop. It ends only by the signal, so it doesn't run the
            // rest of the tests.
            for (int i = 0;; ++i) {
                preferences.setInt("first", i);
                preferences.setString("filler", std::string(20000, char('a' + i % 26)));
                preferences.setInt("last", i);   // comes after the filler in the file
                preferences.synchronize();
            }
        }
        // Waits from 3 ms in the first round to 22.5 ms in the last, so that the kills hit
        // different moments of writing.
        usleep(3000 + round * 500);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        const Host::Preferences read(mPath);
        // Both are -1 if the writer never got to write. Different numbers would mean a mixture of
        // two versions.
        ASSERT_EQ(read.getInt("first", -1), read.getInt("last", -1)) << "round " << round;
        ASSERT_EQ(read.getString("filler").size(), 20000u) << "round " << round;
    }
}

TEST_F(PreferencesTest, WritesOnAnotherThreadKeepTheirOrder) {
    {
        Host::Preferences written(mPath);
        for (int i = 1; i <= 20; ++i) {
            written.setInt("step", i);
            written.synchronizeSoon();
        }
    }
    EXPECT_EQ(Host::Preferences(mPath).getInt("step"), 20);
}

TEST_F(PreferencesTest, AnUnwritableFileIsReported) {
    Host::Preferences preferences(mFolder + "/missing/preferences");
    preferences.setInt("step", 1);
    EXPECT_FALSE(preferences.synchronize());
    preferences.synchronizeSoon();
    // The failed attempt on the other thread doesn't make the change count as written, so this one
    // fails again. The value stays readable in memory.
    EXPECT_FALSE(preferences.synchronize());
    EXPECT_EQ(preferences.getInt("step"), 1);
}

}
