#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Music is played at half its volume, since its files are as loud as those of sound effects.
constexpr float kMusicVolume = 0.5f;

// Ids of music groups in Audio/sounds.xml. getLocationSoundGroup() gives those of locations,
// game/play/LevelMusic those of levels.
enum Music {
    kGardenMusic = 0,   // for the first map and the menus
    kMenuMusic = 500,
    kRushMusic = 501,
    kRushWonMusic = 502,
    kMysteryMusic = 504,
    kResultsMusic = 505   // for the first friend; the next ids are for the others
};

// Loads the sound list, applies the player's volumes and starts the menu's music.
void loadAudioSettings();

// The player's three switches. Changes apply at once and are saved.
bool areSoundEffectsOn();
bool isMusicOn();
bool isVoiceOn();
void setSoundEffectsOn(bool on);
void setMusicOn(bool on);
void setVoiceOn(bool on);

// The sound group of a location, by category: "location", "level", "ambient_day" ... Locations are numbered
// from 1. Returns -1 for an unknown category.
int getLocationSoundGroup(const std::string& category, bool isMusic, int location);

}
