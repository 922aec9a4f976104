#pragma once

#include <string>

// Small texts by name that the player's devices share. On a desktop they stay in a file of the library
// folder, which a test may copy to a second device.
namespace Host::CloudStore {

bool isAvailable();
std::string get(const std::string& key);   // empty when absent
void set(const std::string& key, const std::string& value);
bool synchronize();

}
