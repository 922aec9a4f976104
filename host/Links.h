#pragma once

#include <string>

// Pages and mail that open outside the game.
namespace Host::Links {

bool canOpen(const std::string& url);   // web pages and mail addresses only
bool open(const std::string& url);      // false when nothing opened; off screen nothing ever does

}
