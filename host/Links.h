#pragma once

#include <string>

// Opens pages and mails outside the game.
namespace Host::Links {

bool canOpen(const std::string& url);          // web pages and mail addresses only
bool open(const std::string& url);             // false if nothing was opened; always false without a window
std::string encode(const std::string& text);   // escapes a text for use in an address
bool openFile(const std::string& path);        // a page that ships with the game

}
