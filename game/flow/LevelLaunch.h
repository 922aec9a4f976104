#pragma once

#include "game/flow/Navigation.h"
#include "game/ui/ScreenArguments.h"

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

// Starts a level, or starts it again; false when the game has none of that id.
bool playLevel(const LevelChoice& choice, const PlayOptions& options = {.hasPresentation = true});

void playFirstLevel();   // of a new player

}

namespace ScreenSettings {

std::string movieFile(const std::string& movieName);   // of "location1_gubbo"
void goGame(const Film& film);                         // without its file, the film is left out
void goOn(const Film& film, Cover cover);              // to what comes after it

}

}
