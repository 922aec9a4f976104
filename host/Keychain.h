#pragma once

#include "host/secret/SecretService.h"

#include <string>

// Small secrets of the player that all the publisher's games share. They are stored in the desktop's own
// keychain, or, if there is none, in a file that only the player can read. The player is never asked to
// unlock the keychain: if it is locked, secrets are kept in memory until the game ends. Calls may take a
// while, so make them all on one thread that isn't the main one.
namespace Host::Keychain {

std::string find(const std::string& name);   // empty if there is none
bool store(const std::string& name, const std::string& secret);

// For tests: replaces the desktop's keychain and forgets all secrets, as if the game had been started again.
// Null restores the player's own keychain.
void replaceDesktop(FindSecret find, StoreSecret store);

}
