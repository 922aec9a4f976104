#pragma once

#include "host/secret/SecretService.h"

#include <string>

// Small secrets that the publisher's games of one player share. They are in the desktop's own keychain, or in
// a file that only the player can read if there is no keychain. The player is never asked to unlock one: if
// it is locked, secrets are kept in memory until the game ends. Calls may take a while, so they belong on a
// single thread that isn't the main one.
namespace Host::Keychain {

std::string find(const std::string& name);   // empty when there is none
bool store(const std::string& name, const std::string& secret);

// For tests, each call like a new start of the game. Null: the player's own keychain again.
void replaceDesktop(FindSecret find, StoreSecret store);

}
