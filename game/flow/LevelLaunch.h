#pragma once

#include "game/flow/Navigation.h"
#include "game/ui/ScreenArguments.h"

#include <string>

namespace Fluvo {

// For screens that must know when a level starts or restarts: the map and the results.
class LevelLaunchWatcher {
public:
    virtual void levelLaunched() = 0;

protected:
    ~LevelLaunchWatcher() = default;
};

namespace GameSettings {

// Starts or restarts a level. False: there is no level with this id.
bool playLevel(const LevelChoice& choice, const PlayOptions& options = {.hasPresentation = true});

void playFirstLevel();   // for a new player

}

namespace ScreenSettings {

std::string movieFile(const std::string& movieName);   // the path for a name such as "location1_gubbo"
void goGame(const Film& film);                         // skips the film if its file is missing
void goOn(const Film& film, Cover cover);              // opens what comes after the film

}

}
