#pragma once

#include <string>

// Small secrets that the publisher's games of one player share: in the desktop's own keychain when that is
// open already, else in a file that only the player can read. Nobody is ever asked to open anything. It may
// take a while: not for the main thread.
namespace Host::Keychain {

std::string find(const std::string& name);   // empty when there is none
bool store(const std::string& name, const std::string& secret);

}
