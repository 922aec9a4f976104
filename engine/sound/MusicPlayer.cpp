/*
 * Plays one streamed track from numbered groups of music. Tracks are sorted into found and missing
 * ones when they are added, and makeAvailable() moves them over once their file is there. play()
 * picks a random found track and playTrack() a certain one; both check the group and the index and
 * then leave the work to _start(), which replaces the current voice.
 */
#include "engine/sound/MusicPlayer.h"

#include "engine/core/Logger.h"
#include "engine/core/Random.h"
#include "engine/files/FileManager.h"

namespace Tessaro {

void MusicPlayer::addTrack(int group, const std::string& path, float volume) {
    Group& tracks = mGroups[group];
    (FileManager::getInstancePtr()->fileExists(path) ? tracks.found : tracks.missing).push_back(path);
    // The volume belongs to the whole group, so the track added last determines it.
    tracks.volume = volume;
}

bool MusicPlayer::hasTrack(int group, const std::string& name) const {
    const auto tracks = mGroups.find(group);
    if (tracks == mGroups.end())
        return false;
    // Missing tracks count as well, and a part of the path is enough for a match.
    for (const auto* list : {&tracks->second.found, &tracks->second.missing})
        for (const std::string& path : *list)
            if (path.find(name) != std::string::npos)
                return true;
    return false;
}

int MusicPlayer::countTracks(int group) const {
    const auto tracks = mGroups.find(group);
    return tracks == mGroups.end() ? 0 : int(tracks->second.found.size());
}

void MusicPlayer::makeAvailable(const std::string& path, int group) {
    // Without a slash, rfind() returns npos, and adding 1 wraps around to 0, so the whole path is
    // the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    for (auto& [id, tracks] : mGroups) {
        if (group != -1 && group != id)
            continue;
        const auto moved = std::erase_if(
            tracks.missing, [&](const std::string& track) { return track.find(name) != std::string::npos; });
        // One copy of the new path is added for each entry removed from `missing`. They go to the
        // end, so the numbers of the tracks already there don't change.
        tracks.found.insert(tracks.found.end(), moved, path);
    }
}

bool MusicPlayer::play(Host::Speaker& speaker, int group, bool force) {
    // A paused track doesn't count as playing, so the same group then starts afresh with a random
    // track.
    if (isPlaying() && mGroup == group && !force)
        return true;
    const auto tracks = mGroups.find(group);
    // This returns before _start(), so music from another group goes on playing.
    if (tracks == mGroups.end() || tracks->second.found.empty())
        return false;
    const bool hasStarted = _start(speaker, group, Chance::show().below(int(tracks->second.found.size())));
    // The bus is paused if nothing could be started and released otherwise.
    speaker.setPaused(Host::SoundBus::Music, !hasStarted);
    return hasStarted;
}

bool MusicPlayer::playTrack(Host::Speaker& speaker, int group, int track) {
    const auto tracks = mGroups.find(group);
    if (tracks == mGroups.end()) {
        Logger::printf("Tessaro-Sound", Logger::Info, "Muisc group does not exist group: %i\n", group);
        return false;
    }
    if (track < 0 || track >= int(tracks->second.found.size())) {
        Logger::printf("Tessaro-Sound", Logger::Info, "not in live music group: %i  track id: %i\n", group,
                       track);
        return false;
    }
    return _start(speaker, group, track);
}

void MusicPlayer::stop() {
    if (mVoice)
        mVoice->stop();
    mVoice.reset();
    mGroup = mTrack = -1;
}

void MusicPlayer::pause() {
    if (mVoice)
        mVoice->pause();
}

void MusicPlayer::resume() {
    if (mVoice)
        mVoice->resume();
}

bool MusicPlayer::_start(Host::Speaker& speaker, int group, int track) {
    // The old track ends even if the new one can't be started; group() and track() then return -1.
    stop();
    // The callers have made sure that the group exists and that the index is valid, so this
    // neither creates a group nor reads past the list.
    const Group& tracks = mGroups[group];
    const std::string& path = tracks.found[std::size_t(track)];
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    mVoice = speaker.playStream(std::move(file.bytes), Host::SoundBus::Music, tracks.volume);
    if (!mVoice) {
        Logger::printf("Tessaro-Sound", Logger::Error, "ERROR loading streamed audio file {%s} - [%s]\n",
                       path.c_str(), file ? "not a sound" : "file not found");
        return false;
    }
    mGroup = group;
    mTrack = track;
    return true;
}

}
