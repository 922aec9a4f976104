#pragma once

#include <string>

// Shares small named texts between the player's devices, through a folder that the player synchronizes with
// tools of their own. Each device writes one file, and reads those of all devices. It reads its own, too,
// because that may hold progress that was lost on the device itself.
namespace Host::CloudStore {

void open(const std::string& folder);   // an empty path: nothing is shared
bool isAvailable();
bool isKnown();            // false: the folder was out of reach until now, as on a missing or slow drive
std::string getDevice();   // this device's name, which can be used as a file name
std::string getPlayer();   // identifies the player: the same on all their devices
bool hasChanged();         // whether another device has written since the last call; true at first
bool hasShared();          // whether this device has written since the last beginAnew()

std::string get(const std::string& key);   // the texts of all devices, joined; empty if there are none
// get() leaves out devices whose texts may still hold what was shared before beginAnew(). `after` is what
// these devices have now. `before` is what all devices had at beginAnew().
struct Change {
    std::string before, after;
};
Change getChange(const std::string& key);
void set(const std::string& key, const std::string& value);
bool synchronize();   // writes what was set

// This device no longer gets what was shared until now, only what the others add from now on.
void beginAnew();

}
