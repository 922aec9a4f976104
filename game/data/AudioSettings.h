#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Of all music: it is baked as loud as the effects, and plays behind them.
constexpr float kMusicVolume = 0.5f;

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
