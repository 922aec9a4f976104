#pragma once

#include "engine/core/Property.h"

#include <string>

namespace Fluvo::GameSettings {

// Each key ("HeartCount", "LevelsPlayed") has a number and a text. Changes are saved at once.
Tessaro::Property getPlayerValue(const std::string& key);
std::string getPlayerText(const std::string& key);
void setPlayerValue(const std::string& key, const Tessaro::Property& value, const std::string& text = "null");

// The player's switches: "AudioOn", "MusicOn", "VoiceOn", "CloudSync" ...
Tessaro::Property getSettingValue(const std::string& name);
void setSettingValue(const std::string& name, const Tessaro::Property& value);
bool isCloudSyncEnabled();
void setCloudSyncEnabled(bool enabled);

constexpr int kLongestNickname = 21;   // in characters

// Players younger than kGrownUpAge get the privacy of children: no friends, and no videos for rewards.
// Players of kAccountAge or older may use the device's game service.
constexpr int kGrownUpAge = 13, kAccountAge = 14;

// Answers to the questions of the first start. An age of -1 or 0: not answered yet.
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

// Numbers that tune hints and power-ups: "VacuumForce", "DropPercentage" ... They are in the table
// HintPowerupInfo, see content/Fluvo/Data/odwin.db.sql.
float getTuningValue(const std::string& variable, float missing = 0);

bool isExpertModeAvailable();

}
