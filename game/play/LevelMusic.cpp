/*
 * Chooses the music and the ambience of a level and controls the music's volume. play() tries the
 * kind of level first, then the location, whose tracks take turns through a counter that lives as
 * long as the program. Fading and stopping work on the volume of the shared sound manager, and
 * leave it alone if music is switched off.
 */
#include "game/play/LevelMusic.h"

#include "engine/actions/ActionTimeline.h"
#include "engine/actions/Action_MusicFadeIn.h"
#include "engine/sound/SoundManager.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/settings/AudioSettings.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>

namespace Fluvo {

namespace {

constexpr int kMostTracks = 3, kStartsPerTrack = 3;

// Returns the number of the track. It depends on how often levels of this location were started, also after a
// loss, since the program began. Days and nights are counted separately.
int nextTrack(const LevelDescription& level, int group) {
    static std::map<std::pair<std::string, bool>, int> sStarts;
    const int tracks = Tessaro::SoundManager::getInstancePtr()->countMusicTracks(group);
    // With 3 tracks, starts 0 to 2 give track 0, 3 to 5 track 1, 6 to 8 track 2, and start 9 gives
    // track 0 again. The lower limit of 1 avoids a division by zero for a group without tracks.
    return sStarts[{level.location, level.isExpert()}]++ / kStartsPerTrack %
           std::clamp(tracks, 1, kMostTracks);
}

void goOnWith(int group, int track) {
    auto* sounds = Tessaro::SoundManager::getInstancePtr();
    // If the same track is already chosen, it is resumed instead of started anew, so a retry
    // doesn't interrupt it.
    if (sounds->getMusicGroup() == group && sounds->getMusicTrackIndex() == track)
        sounds->resumeMusic();
    else
        sounds->playMusicTrack(group, track);
}

}

void LevelMusic::fadeIn(Tessaro::ActionTimeline& timeline, int track) {
    constexpr float kSeconds = 1.8f;
    if (!GameSettings::isMusicOn())
        return;
    Tessaro::SoundManager::getInstancePtr()->setMusicVolume(0);   // silent until the fade begins
    timeline.add<Tessaro::Action_MusicFadeIn>(track, GameSettings::kMusicVolume, kSeconds);
}

void LevelMusic::stop() {
    Tessaro::SoundManager::getInstancePtr()->stopMusic();
    if (GameSettings::isMusicOn())   // an interrupted fade may have left it lower
        Tessaro::SoundManager::getInstancePtr()->setMusicVolume(GameSettings::kMusicVolume);
}

void LevelMusic::play(const LevelDescription& level) {
    if (level.type == kDuckRush)
        return goOnWith(GameSettings::kRushMusic, 0);
    if (level.isMystery())
        return goOnWith(GameSettings::kMysteryMusic, 0);
    const int group = GameSettings::getLocationSoundGroup(level.isExpert() ? "expert_60s" : "level", true,
                                                          level.locationNumber());
    goOnWith(group, nextTrack(level, group));
}

int LevelMusic::getBackgroundSound(const LevelDescription& level) {
    // Location numbers below 1 use the ambience of location 1.
    return GameSettings::getLocationSoundGroup(level.isExpert() ? "level_night" : "level_day", false,
                                               std::max(level.locationNumber(), 1));
}

}
