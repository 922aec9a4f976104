/*
 * Turns the player's saved switches for sound effects, music and voices into volumes of the
 * SoundManager. A setter saves its switch, then all three volumes are set again from the saved
 * values, so no second copy of the switches is kept here. A small table also gives the sound group
 * for a category and a location.
 */
#include "game/data/settings/AudioSettings.h"

#include "engine/core/Message.h"
#include "engine/sound/SoundManager.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"

namespace Fluvo::GameSettings {

namespace {

using Tessaro::SoundManager;

struct Category {
    const char* name;
    bool isMusic;
    int firstGroup;
};

// `firstGroup` belongs to location 1. The closest blocks are 30 apart, so location 31 of
// "location" would already get group 30, the first of "level".
const Category kCategories[] = {{"location", true, 0},          {"level", true, 30},
                                {"expert_60s", true, 120},      {"ambient_day", false, 1000},
                                {"ambient_night", false, 1030}, {"level_day", false, 1060},
                                {"level_night", false, 1090}};

void applySwitches() {
    SoundManager* sounds = SoundManager::getInstancePtr();
    // A switch is a bool, so it becomes a volume of 1 or 0.
    sounds->setSoundEffectVolume(areSoundEffectsOn());
    sounds->setMusicVolume(isMusicOn() ? kMusicVolume : 0);
    // No screen has a switch for voices, so the one for sound effects also turns them off.
    sounds->setVoiceOverVolume(isVoiceOn() && areSoundEffectsOn());
}

// Saves first, because applySwitches() reads the switches back from the settings.
void turn(const char* name, bool on) {
    setSettingValue(name, on);
    applySwitches();
}

}

void loadAudioSettings() {
    // Without the sound list, nobody is told that sounds are ready and no music starts.
    if (!SoundManager::getInstancePtr()->init("/Fluvo/Audio/sounds.xml"))
        return;
    SoundManager::getInstancePtr()->updateSubtitleKeys();
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kSoundsReady);
    // Comes before playMusic(), so that the music starts at the player's volume.
    applySwitches();
    if (isMusicOn())
        SoundManager::getInstancePtr()->playMusic(kMenuMusic);
}

// Both the name and `isMusic` must match. Location 3 of "ambient_day" gets 1000 + 3 - 1 = 1002.
int getLocationSoundGroup(const std::string& category, bool isMusic, int location) {
    for (const Category& known : kCategories)
        if (category == known.name && isMusic == known.isMusic)
            return known.firstGroup + location - 1;
    return -1;
}

bool areSoundEffectsOn() { return getSettingValue("AudioOn").asBool(); }
bool isMusicOn() { return getSettingValue("MusicOn").asBool(); }
bool isVoiceOn() { return getSettingValue("VoiceOn").asBool(); }
void setSoundEffectsOn(bool on) { turn("AudioOn", on); }
void setMusicOn(bool on) { turn("MusicOn", on); }
void setVoiceOn(bool on) { turn("VoiceOn", on); }

}
