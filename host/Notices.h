#pragma once

#include <string>

// Reminders that the system shows while the game is closed, and the number on the game's icon. A desktop has
// neither.
namespace Host::Notices {

void requestPermission();
bool hasPermission();
void schedule(const std::string& identifier, const std::string& text, int secondsFromNow);
void clearAll();
void setBadge(int number);

}
