#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Of all music: it is baked as loud as the effects, and plays behind them.
constexpr float kMusicVolume = 0.5f;

// Pieces of music by their number in Audio/sounds.xml, which names their files. Places have theirs by
// getLocationSoundGroup, levels by game/play/LevelMusic.
enum Music {
    kGardenMusic = 0,   // of the first map; settings have it, too
    kMenuMusic = 500,
    kRushMusic = 501,
    kRushWonMusic = 502,
    kMysteryMusic = 504,
    kResultsMusic = 505   // of the first friend; the others follow
};

// Loads the sound list, sets the volumes that the player wants, and begins the menu's music.
void loadAudioSettings();

// The player's three switches; a change is heard and saved at once.
bool areSoundEffectsOn();
bool isMusicOn();
bool isVoiceOn();
void setSoundEffectsOn(bool on);
void setMusicOn(bool on);
void setVoiceOn(bool on);

// The sound group of what a location plays by the name of its category ("location", "level", "ambient_day").
// Locations count from 1. -1: there is no such category.
int getLocationSoundGroup(const std::string& category, bool isMusic, int location);

}
