#pragma once

#include <string>

// Pages and mail that open outside the game.
namespace Host::Links {

bool canOpen(const std::string& url);          // web pages and mail addresses only
bool open(const std::string& url);             // false when nothing opened; off screen nothing ever does
std::string encode(const std::string& text);   // to stand in an address
bool openFile(const std::string& path);        // a page that ships with the game

}
