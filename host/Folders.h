#pragma once

#include <string>

namespace Host {

// Where the game's files are. No path ends in a slash.
struct Folders {
    std::string bundle;      // what ships with the game, in Content/; never written
    std::string library;     // progress, databases, downloads
    std::string documents;   // files that the player adds or takes away
    std::string caches;      // may be deleted at any time
    std::string settings;    // preferences of this device

    // The name of the game's folders. Another game sets its own name before it uses anything else.
    static inline const char* game = "puddlefind";
    static Folders ofUser();                         // follows the desktop's rules (XDG)
    static Folders below(const std::string& root);   // for tests: everything in `root`, except the bundle
    bool make() const;   // creates all but the bundle; false if one can't be created
};

// The user's folders, unless a test or a script has replaced them.
Folders& folders();

// Expands a folder that the player has entered: "~/" is their home folder. Empty for a relative path, because
// its meaning would depend on where the game was started.
std::string fullPath(const std::string& written);

}
