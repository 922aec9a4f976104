#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/sound/MusicPlayer.h"
#include "engine/sound/SoundEffectInstance.h"
#include "engine/sound/SoundLibrary.h"

#include <functional>
#include <string>

namespace Tessaro {

// Plays the groups and the music of the sound list, by number. A group holds one or several sounds, of which
// chance picks one. What doesn't exist is silent: an unknown number, a missing file and a machine without a
// loudspeaker are no errors to the caller.
class SoundManager {
public:
    static SoundManager* getInstancePtr();
    static void destroyInstance();

    // "/Fluvo/Audio/sounds.xml". Without a speaker of its own it takes the machine's. False without a list.
    bool init(const std::string& listPath, std::unique_ptr<Host::Speaker> speaker = nullptr);
    void update();   // once a frame

    // Fire and forget. Answers which of the group's sounds it is, -1 for none. The same sound starts at most
    // once in a twentieth of a second, so that a crowd of drops isn't a bang.
    int playSound(int group, float volume = 1, float pitch = 1);
    int playSound(int group, int index, float volume, float pitch);

    // For the end of a level: music keeps this share of its volume, and returns softly once it is over.
    void playJingle(int group, float musicShare);

    // For loops, and for all that is paused, stopped or bent while it plays: ready, but not started. Never
    // empty; where there is no such sound the instance is silent and always stopped.
    SharedPtr<SoundEffectInstance> requestSoundFromGroup(int group);
    SharedPtr<SoundEffectInstance> requestSoundFromGroup(int group, int index);

    // Single sounds by file name; voices have their own volume, and subtitles.
    void playSoundFile(const std::string& path, bool isVoice = false, float volume = 1, float pitch = 1);
    SharedPtr<SoundEffectInstance> addSoundFile(const std::string& path, bool isVoice = false);

    // The sound of a film; from a second on it comes again and again. Null when it can't be heard.
    SharedPtr<Host::Voice> playFilm(std::string wav, float loopsFrom, float volume);

    // One track at a time, in a loop. A group that plays already goes on, unless it is forced to start anew.
    bool playMusic(int group, bool force = false);
    bool playMusicTrack(int group, int track);
    void stopMusic() { mMusic.stop(); }
    void pauseMusic() { mMusic.pause(); }
    void resumeMusic() { mMusic.resume(); }
    bool isMusicPlaying() const { return mMusic.isPlaying(); }
    bool isMusicPaused() const { return mMusic.isPaused(); }
    int getMusicTrackIndex() const { return mMusic.track(); }   // in its group; -1 without music
    int getMusicGroup() const { return mMusic.group(); }        // likewise

    // 0 to 1, for all sounds of a kind.
    void setSoundEffectVolume(float volume) { _setVolume(Host::SoundBus::Effects, volume); }
    void setVoiceOverVolume(float volume) { _setVolume(Host::SoundBus::Voices, volume); }
    void setMusicVolume(float volume) { _setVolume(Host::SoundBus::Music, volume); }
    float getSoundEffectVolume() const { return mVolumes[int(Host::SoundBus::Effects)]; }
    float getVoiceOverVolume() const { return mVolumes[int(Host::SoundBus::Voices)]; }
    float getMusicVolume() const { return mVolumes[int(Host::SoundBus::Music)]; }

    void pauseAll(bool paused);
    void pauseSfxGroup(bool paused);
    void pauseMusicGroup(bool paused);
    bool isSystemMusicPlaying() const { return false; }   // a desktop mixes; nobody has to give way

    // Files that come later, with a location or a download.
    void addSound(int group, const std::string& path, bool loop, bool loadNow, bool isMusic, float volume);
    bool hasSound(int group, const std::string& path, bool isMusic) const;
    void makeSoundAvailable(const std::string& path, bool load, int group = -1);
    void makeTrackAvailable(const std::string& path, int group = -1) { mMusic.makeAvailable(path, group); }

    // Gives memory back; sounds load again when they are wanted. Only `force` takes those that the list keeps
    // and those in use.
    void freeGroup(int group, bool force) { mLibrary.free(group, force); }
    void freeAllGroups(bool force) { mLibrary.freeAll(force); }

    // Hears the text key and the seconds of every voice that begins and has a text.
    void setSubtitleCallback(std::function<void(const std::string& key, float seconds)> callback);
    void showSubtitle(const std::string& key, float seconds) const;
    void updateSubtitleKeys() { mLibrary.findSubtitles(); }

private:
    SharedPtr<SoundEffectInstance> _instanceOf(SoundLibrary::Entry* entry);
    void _setVolume(Host::SoundBus bus, float volume);
    void _applyVolume(Host::SoundBus bus);
    void _balanceMusic();

    SharedPtr<Host::Speaker> mSpeaker;   // none before init, and nothing sounds
    SoundLibrary mLibrary;
    MusicPlayer mMusic;
    float mVolumes[Host::kSoundBuses] = {1, 1, 0.3f, 1};
    SharedPtr<SoundEffectInstance> mJingle;   // the last one
    float mShareBehindJingle = 0;
    float mMusicShare = 1;    // of its volume
    double mLastUpdate = 0;   // on the clock
    std::function<void(const std::string&, float)> mSubtitleCallback;
};

}
