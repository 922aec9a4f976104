/*
 * Starts a level twelve times at each of three locations, whose music groups hold one, two and
 * three tracks, and compares the track index after each start. A track stays for three starts,
 * then the next takes over, and the last gives way to the first.
 */
#include "game/play/LevelMusic.h"

#include "engine/files/FileManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/levels/LevelDescription.h"

#include <gtest/gtest.h>

#include <string>

namespace Fluvo {
namespace {

TEST(LevelMusic, ChangesAfterThreeTriesIfThereAreOtherTracks) {
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 80);
    Tessaro::SoundManager* sounds = Tessaro::SoundManager::getInstancePtr();
    ASSERT_TRUE(sounds->init("/Fluvo/Audio/sounds.xml", Host::openSilence()));
    constexpr int kLocation11 = 40;   // music group of its levels
    const char* heard[] = {"000000000000", "000111000111", "000111222000"};
    for (int more = 0; more < 3; ++more) {
        for (int i = 0; i <= more; ++i)
            sounds->addSound(kLocation11 + more, "/Fluvo/Audio/night.ogg", false, false, true, 1);
        LevelDescription level;
        // Moves in step with the group: location11 plays group 40, location13 plays group 42.
        level.location = "location" + std::to_string(11 + more);
        std::string tracks;
        for (int i = 0; i < 12; ++i) {
            LevelMusic::play(level);
            tracks += std::to_string(sounds->getMusicTrackIndex());
        }
        EXPECT_EQ(tracks, heard[more]);
    }
    Tessaro::SoundManager::destroyInstance();
}

}
}
