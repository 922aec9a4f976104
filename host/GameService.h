#pragma once

#include <string>

// The player's account with the system's game service. A desktop has none, so nobody is ever signed in.
namespace Host::GameService {

void signIn();
bool isSignedIn();
std::string playerId();
void reportAchievement(const std::string& identifier, float percent);
void showAchievements();

}
