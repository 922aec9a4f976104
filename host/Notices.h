#pragma once

#include <string>

// Reminders that the system shows while the game is closed, and the number on its icon. A desktop shows none.
namespace Host::Notices {

void requestPermission();
bool hasPermission();
void schedule(const std::string& identifier, const std::string& text, int secondsFromNow);
void clearAll();
void setBadge(int number);

}
