#pragma once

#include "engine/core/Property.h"

#include <string>

namespace Fluvo::GameSettings {

// One number and one text under each of the player's keys ("HeartCount", "LevelsPlayed"). Saved at once.
Tessaro::Property getPlayerValue(const std::string& key);
std::string getPlayerText(const std::string& key);
void setPlayerValue(const std::string& key, const Tessaro::Property& value, const std::string& text = "null");

// The player's switches: "AudioOn", "MusicOn", "VoiceOn", "CloudSync" ...
Tessaro::Property getSettingValue(const std::string& name);
void setSettingValue(const std::string& name, const Tessaro::Property& value);
bool isCloudSyncEnabled();
void setCloudSyncEnabled(bool enabled);

constexpr int kLongestNickname = 21;   // letters

// From when the game shows friends and films to pay with, in place of the children's privacy; and from when
// the device's game service may be used.
constexpr int kGrownUpAge = 13, kAccountAge = 14;

// First questions. An age of -1 or 0 was not given yet.
int loadAge();
void setAge(int age);
bool isAgeOver12();
bool hasSeenNewPublisher();
void setSeenNewPublisher(bool seen);
bool hasSeenTrackingPermission();
void setSeenTrackingPermission(bool seen);
bool isTrackingAllowed();   // false until a player of 13 or older has agreed
void setTrackingAllowed(bool allowed);
bool getRemovedEnergyScreenFlag();
void setRemovedEnergyScreenFlag(bool seen);
bool allowGameServicesLoginPrompt();

// Numbers that tune hints and power-ups: "VacuumForce", "DropPercentage"... They stand in HintPowerupInfo of
// content/Fluvo/Data/odwin.db.sql alone; what is missing there is 0.
float getTuningValue(const std::string& variable);

bool isExpertModeAvailable();

}
