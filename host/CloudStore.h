#pragma once

#include <string>

// Small texts by name that the player's devices share, in a folder that his own tools carry from one to the
// next. Each device writes its own, and reads those of all, one after the other: its own may tell it what it
// has lost itself.
namespace Host::CloudStore {

void open(const std::string& folder);   // an empty name: there is none
bool isAvailable();
std::string getDevice();   // its own name, in a form that is good for a file
std::string getPlayer();   // that of one of his devices, on which all of them agree
bool hasChanged();         // another device has written; asked every frame
bool hasShared();          // this device has, since the last new beginning

std::string get(const std::string& key);   // of all devices; empty when nobody has it
void set(const std::string& key, const std::string& value);
bool synchronize();   // writes what was set

// A new beginning: what was shared until now counts no more, neither here nor where the others still have it.
void beginAnew();

}
