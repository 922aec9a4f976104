#include "game/play/LevelMusic.h"

#include "engine/sound/SoundManager.h"
#include "game/data/LevelDescription.h"

#include <map>
#include <string>
#include <utility>

namespace Fluvo {

namespace {

constexpr int kRushMusic = 501, kMysteryMusic = 504;
constexpr int kLocationMusic = 29, kExpertMusic = 119;   // plus the number of the location
constexpr int kTracks = 3, kStartsPerTrack = 3;

// Since the program began, by location and mode.
int nextTrack(const std::string& location, bool isExpert) {
    static std::map<std::pair<std::string, bool>, int> sStarts;
    return sStarts[{location, isExpert}]++ / kStartsPerTrack % kTracks;
}

void goOnWith(int group, int track) {
    auto* sounds = Tessaro::SoundManager::getInstancePtr();
    if (sounds->getMusicGroup() == group && sounds->getMusicTrackIndex() == track)
        sounds->resumeMusic();
    else
        sounds->playMusicTrack(group, track);
}

}

void LevelMusic::play(const LevelDescription& level) {
    if (level.type == kDuckRush)
        return goOnWith(kRushMusic, 0);
    if (level.isMystery())
        return goOnWith(kMysteryMusic, 0);
    goOnWith((level.isExpert() ? kExpertMusic : kLocationMusic) + level.locationNumber(),
             nextTrack(level.location, level.isExpert()));
}

}
