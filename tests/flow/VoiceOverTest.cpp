/*
 * Checks which spoken lines VoiceOverManager picks, how often it speaks, and how one line leads to
 * a reply. Each test adds rows to the VoiceInfo table and calls request(). The onStart callback
 * notes the speaker of each line that starts, so the tests can see what was chosen without any
 * sound.
 */
#include "engine/files/FileManager.h"
#include "engine/sound/SoundManager.h"
#include "game/flow/VoiceOverManager.h"
#include "host/Clock.h"
#include "tests/TestTables.h"

#include <gtest/gtest.h>

#include <set>

namespace Fluvo {
namespace {

class Voices : public testing::Test {
protected:
    Voices() {
        Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
        Tessaro::SoundManager::getInstancePtr()->init("/Fluvo/Audio/sounds.xml", Host::openSilence());
        // Called for each line that starts, and returns how long to wait before its sound. The
        // member is read at each call, so a test can still change it.
        voices.onStart = [this](const VoiceOverManager::Line& line) {
            speakers.push_back(line.speaker);
            return delay;
        };
    }
    ~Voices() override { Tessaro::SoundManager::destroyInstance(); }

    // Adds a line whose speaker carries its id, which shows later which row was picked. The
    // columns are raw SQL so that they can be NULL; the first is the place.
    void addLine(int id, const char* type, const char* columns) {
        EXPECT_TRUE(Tessaro::DatabaseManager::executeQuery(
            kGameDatabase, "INSERT INTO VoiceInfo VALUES (" + std::to_string(id) + ", 'gubbo-hoo', 'Speaker" +
                               std::to_string(id) + "', '" + type + "', " + columns + ")"));
    }

    TestTables tables;
    VoiceOverManager voices;
    std::vector<std::string> speakers;
    float delay = 1000;   // seconds; so many that no sound is played
};

TEST_F(Voices, UseTheFirstPlaceThatHasALineOrALineForAllPlaces) {
    addLine(100, "LevelWin", "'here', NULL, NULL, 0, -1, 0");
    addLine(101, "LevelWin", "NULL, NULL, NULL, 0, -1, 0");
    addLine(102, "LevelFail", "NULL, NULL, NULL, 0, -1, 0");
    addLine(103, "LevelIntro", "'here', NULL, NULL, 1, -1, 0");   // only a reply
    addLine(104, "LevelIntro", "'here', NULL, NULL, 0, 2, 0");    // from a pack that isn't installed
    // "nowhere" has no line of its own, so the next place is asked before the line for all places,
    // 101, is considered.
    EXPECT_TRUE(voices.request(VoiceOverManager::LevelWin, {"nowhere", "here"}));
    EXPECT_TRUE(voices.request(VoiceOverManager::LevelWin, {"nowhere"}));
    // The last argument forbids lines for all places, and there is no other for "nowhere".
    EXPECT_FALSE(voices.request(VoiceOverManager::LevelWin, {"nowhere"}, false, false));
    // After a loss, the friend says a line for all places even if the last argument is false.
    EXPECT_TRUE(voices.request(VoiceOverManager::LevelFail, {"nowhere"}, false, false));
    // The quote in the first name must be compared as text. If it ended the SQL string, the
    // condition would match other rows. For "here" itself, neither of the two intro lines may be
    // used.
    EXPECT_FALSE(voices.request(VoiceOverManager::LevelIntro, {"here' OR 1=1 --", "here"}));
    EXPECT_EQ(speakers, (std::vector<std::string>{"Speaker100", "Speaker101", "Speaker102"}));
}

TEST_F(Voices, DontRepeatThemselves) {
    // There are 17 lines for 12 requests, so enough unused ones are left each time.
    for (int id = 200; id < 217; ++id)
        addLine(id, "LevelEvent", "'here', NULL, NULL, 0, -1, 0");
    for (int i = 0; i < 12; ++i)
        EXPECT_TRUE(voices.request(VoiceOverManager::LevelEvent, {"here"}));
    EXPECT_GE(std::set<std::string>(speakers.begin(), speakers.end()).size(), 11u);   // one may come twice

    // With 3 and 3, two requests after a line are refused and the third speaks. The forced line
    // starts this count again, which is why two more refusals follow it.
    voices.setPatience(VoiceOverManager::LevelEvent, 3, 3);
    voices.request(VoiceOverManager::LevelEvent, {"here"});
    EXPECT_FALSE(voices.request(VoiceOverManager::LevelEvent, {"here"}));
    EXPECT_TRUE(voices.request(VoiceOverManager::LevelEvent, {"here"}, true));   // forced
    EXPECT_FALSE(voices.request(VoiceOverManager::LevelEvent, {"here"}));
    EXPECT_FALSE(voices.request(VoiceOverManager::LevelEvent, {"here"}));
    EXPECT_TRUE(voices.request(VoiceOverManager::LevelEvent, {"here"}));
}

TEST_F(Voices, ReplyToEachOtherUntilTheyAreStopped) {
    // The third column names who replies, here after half a second.
    addLine(300, "LevelEvent", "'here', NULL, 'ferra-echo', 0, -1, 0.5");
    // Without the long wait, lines start and end within the time that listen() lets pass, 200
    // steps of 0.02 or 4 seconds.
    delay = 0;
    const auto listen = [&] {
        for (int i = 0; i < 200; ++i)
            voices.update(0.02f);
        return speakers.size();
    };
    voices.request(VoiceOverManager::LevelEvent, {"here"});
    EXPECT_TRUE(voices.isPlaying());
    // The line and one reply, which isn't answered in turn.
    EXPECT_EQ(listen(), 2u);
    EXPECT_EQ(speakers.back(), "Ferra");
    voices.request(VoiceOverManager::LevelEvent, {"here"});
    voices.stop();
    EXPECT_FALSE(voices.isPlaying());
    // The third line had started before stop(), but its reply never comes, otherwise there would
    // be four.
    EXPECT_EQ(listen(), 3u);
}

}
}
