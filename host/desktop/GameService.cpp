/*
 * Does without a game service: no player is ever signed in, the identifier is empty, and requests
 * are merely written to the record.
 */
#include "host/GameService.h"

#include "host/Record.h"

namespace Host::GameService {

void signIn() { Record::add("gameservice signIn"); }
bool isSignedIn() { return false; }
std::string playerId() { return {}; }

void reportAchievement(const std::string& identifier, float percent) {
    Record::add("gameservice achievement " + identifier + " " + std::to_string(int(percent)));
}

void showAchievements() { Record::add("gameservice showAchievements"); }

}
