#pragma once

#include <string>

namespace Host {

// Where files lie. No path ends in a slash.
struct Folders {
    std::string bundle;      // what ships with the game: holds Content/, is only read
    std::string library;     // progress, databases, downloads
    std::string documents;   // what the player puts there or takes away
    std::string caches;      // may vanish at any time
    std::string settings;    // preferences of this device

    static Folders ofUser();                         // by the rules of the desktop (XDG)
    static Folders below(const std::string& root);   // a player of a test's own, with the game's bundle
    bool make() const;                               // all but the bundle; false when one can't be made
};

// Those of the user, until a test or a script puts others there.
Folders& folders();

// A folder as a player writes it: "~/" is their home folder. Empty for a relative path, whose meaning would
// depend on where the game was started.
std::string fullPath(const std::string& written);

}
