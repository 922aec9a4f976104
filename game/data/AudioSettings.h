#pragma once

namespace Fluvo::GameSettings {

// Loads the sound list, sets the volumes that the player wants, and begins the menu's music.
void loadAudioSettings();

// The player's three switches; a change is heard and saved at once.
bool areSoundEffectsOn();
bool isMusicOn();
bool isVoiceOn();
void setSoundEffectsOn(bool on);
void setMusicOn(bool on);
void setVoiceOn(bool on);

}
