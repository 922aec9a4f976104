#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Gives the player what a location's table of achievements holds for levels won there, or ducks, and he
// hasn't got yet: one at a time, since each is shown by itself. False when there is nothing new.
bool awardLocationAchievement(const std::string& location, bool isExpert);

}
