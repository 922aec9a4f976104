#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/LevelChoice.h"
#include "game/flow/Navigation.h"

#include <string>

namespace Fluvo {

// A screen that must know that a level starts, again or from it: the map and the results.
class LevelLaunchWatcher {
public:
    virtual void levelLaunched() = 0;

protected:
    ~LevelLaunchWatcher() = default;
};

namespace GameSettings {

// Starts a level, or starts it again; false when the game has none of that id. The gameplay screen gets these
// properties, too: see game/play/PlayOptions.h.
bool playLevel(const LevelChoice& choice, Tessaro::PropertyList properties = {});

void playFirstLevel();   // of a new player

}

namespace ScreenSettings {

// A film, and what comes after it.
struct Film {
    enum Next {
        kMap,
        kChosenLevel,   // of the level popup, which waits below the film
        kFirstLevel     // of a new player
    };

    std::string name;   // "location1_gubbo"
    Next next = kMap;
    std::string location = {};   // of the map
    std::string level = {};      // counts as having shown its film; empty: none
};

std::string movieFile(const std::string& movieName);
void goGame(const Film& film);   // without its file, the film is left out
void goOn(const Film& film, Cover cover);

}

}
