/*
 * Holds the music groups together with the single voice that plays, and judges the player's state
 * by that voice rather than by a flag of its own.
 */
#pragma once

#include "engine/core/SharedPtr.h"
#include "host/Sound.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

// Groups of music tracks. One track plays at a time, in a loop.
class MusicPlayer {
public:
    void addTrack(int group, const std::string& path, float volume);
    bool hasTrack(int group, const std::string& name) const;
    int countTracks(int group) const;                         // those that can be played
    void makeAvailable(const std::string& path, int group);   // group -1: in all groups

    bool play(Host::Speaker& speaker, int group, bool force);
    bool playTrack(Host::Speaker& speaker, int group, int track);
    void stop();
    void pause();
    void resume();

    bool isPlaying() const { return mVoice && !mVoice->hasEnded() && !mVoice->isPaused(); }
    bool isPaused() const { return mVoice && mVoice->isPaused(); }
    // mTrack keeps its value when a voice ends by itself, so it only counts while there is a voice
    // playing or paused.
    int track() const { return isPlaying() || isPaused() ? mTrack : -1; }
    int group() const { return isPlaying() || isPaused() ? mGroup : -1; }

private:
    struct Group {
        // A track's number is its index in `found`.
        std::vector<std::string> found, missing;
        float volume = 1;
    };

    // `group` must exist and `track` must be an index in its `found` list.
    bool _start(Host::Speaker& speaker, int group, int track);

    std::map<int, Group> mGroups;
    SharedPtr<Host::Voice> mVoice;
    int mGroup = -1, mTrack = -1;
};

}
