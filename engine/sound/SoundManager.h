#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/sound/MusicPlayer.h"
#include "engine/sound/SoundEffectInstance.h"
#include "engine/sound/SoundLibrary.h"

#include <functional>
#include <string>

namespace Tessaro {

// Plays sounds and music by the number of their group in the sound list. If a group contains several sounds,
// a random one is played. Unknown groups, missing files and machines without sound output aren't errors:
// nothing is played.
class SoundManager {
public:
    static SoundManager* getInstancePtr();
    static void destroyInstance();

    // Reads the sound list, "/Fluvo/Audio/sounds.xml" in the game. Without a `speaker`, the machine's sound
    // output is used. Returns false if the list can't be read.
    bool init(const std::string& listPath, std::unique_ptr<Host::Speaker> speaker = nullptr);
    void update();   // call it once per frame

    // Plays a sound to its end. Returns its index in the group, -1 if there is none. The same sound starts at
    // most once every 0.05 seconds, so that many drops at once aren't too loud.
    int playSound(int group, float volume = 1, float pitch = 1);
    int playSound(int group, int index, float volume, float pitch);

    // For the end of a level. While the jingle plays, the music's volume is multiplied by `musicShare`.
    void playJingle(int group, float musicShare);

    // For loops, and for sounds that are paused, stopped or changed while they play. Call play() on the
    // result to start the sound. Never null: if there is no such sound, the instance plays nothing.
    SharedPtr<SoundEffectInstance> requestSoundFromGroup(int group);
    SharedPtr<SoundEffectInstance> requestSoundFromGroup(int group, int index);

    // For sounds without a group, by the path of the file. Voices have their own volume setting, and
    // subtitles.
    void playSoundFile(const std::string& path, bool isVoice = false, float volume = 1, float pitch = 1);
    SharedPtr<SoundEffectInstance> addSoundFile(const std::string& path, bool isVoice = false);

    // The sound of a film. The part after `loopsFrom` seconds is repeated. Null if it can't be played.
    SharedPtr<Host::Voice> playFilm(std::string wav, float loopsFrom, float volume);

    // One track plays at a time, in a loop. If the group is already playing, it goes on, unless `force` is
    // true.
    bool playMusic(int group, bool force = false);
    bool playMusicTrack(int group, int track);
    int countMusicTracks(int group) const { return mMusic.countTracks(group); }
    void stopMusic() { mMusic.stop(); }
    void pauseMusic() { mMusic.pause(); }
    void resumeMusic() { mMusic.resume(); }
    bool isMusicPlaying() const { return mMusic.isPlaying(); }
    bool isMusicPaused() const { return mMusic.isPaused(); }
    int getMusicTrackIndex() const { return mMusic.track(); }   // index in its group; -1 without music
    int getMusicGroup() const { return mMusic.group(); }        // -1 without music

    // Volumes from 0 to 1, for all sounds of that kind.
    void setSoundEffectVolume(float volume) { _setVolume(Host::SoundBus::Effects, volume); }
    void setVoiceOverVolume(float volume) { _setVolume(Host::SoundBus::Voices, volume); }
    void setMusicVolume(float volume) { _setVolume(Host::SoundBus::Music, volume); }
    float getSoundEffectVolume() const { return mVolumes[int(Host::SoundBus::Effects)]; }
    float getVoiceOverVolume() const { return mVolumes[int(Host::SoundBus::Voices)]; }
    float getMusicVolume() const { return mVolumes[int(Host::SoundBus::Music)]; }

    void pauseAll(bool paused);
    void pauseSfxGroup(bool paused);
    void pauseMusicGroup(bool paused);
    bool isSystemMusicPlaying() const { return false; }   // the game's music needn't stop for other programs

    // For files that are added while the game runs, by a map location or a download.
    void addSound(int group, const std::string& path, bool loop, bool loadNow, bool isMusic, float volume);
    bool hasSound(int group, const std::string& path, bool isMusic) const;
    void makeSoundAvailable(const std::string& path, bool load, int group = -1);
    void makeTrackAvailable(const std::string& path, int group = -1) { mMusic.makeAvailable(path, group); }

    // Frees memory; sounds are loaded again when they are needed. Groups with a sound in use, and groups that
    // the sound list keeps in memory, are only freed with `force`.
    void freeGroup(int group, bool force) { mLibrary.free(group, force); }
    void freeAllGroups(bool force) { mLibrary.freeAll(force); }

    // Called when a voice with a subtitle starts, with the key of the subtitle's text and the voice's length.
    void setSubtitleCallback(std::function<void(const std::string& key, float seconds)> callback);
    void showSubtitle(const std::string& key, float seconds) const;
    void updateSubtitleKeys() { mLibrary.findSubtitles(); }

private:
    SharedPtr<SoundEffectInstance> _instanceOf(SoundLibrary::Entry* entry);
    void _setVolume(Host::SoundBus bus, float volume);
    void _applyVolume(Host::SoundBus bus);
    void _balanceMusic();

    SharedPtr<Host::Speaker> mSpeaker;   // null before init()
    SoundLibrary mLibrary;
    MusicPlayer mMusic;
    float mVolumes[Host::kSoundBuses] = {1, 1, 0.3f, 1};
    SharedPtr<SoundEffectInstance> mJingle;   // the last jingle
    float mShareBehindJingle = 0;
    float mMusicShare = 1;    // factor of the music's volume
    double mLastUpdate = 0;   // time of Host::Clock
    std::function<void(const std::string&, float)> mSubtitleCallback;
};

}
