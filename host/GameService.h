#pragma once

#include <string>

// The player's account with the system's game service. A desktop has none, so isSignedIn() is always false.
namespace Host::GameService {

void signIn();
bool isSignedIn();
std::string playerId();
void reportAchievement(const std::string& identifier, float percent);
void showAchievements();

}
