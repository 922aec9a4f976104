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

// Where a new player begins: whoever has won nothing yet has no map to look at.
void playFirstLevel();
bool isNewcomer();

}

namespace ScreenSettings {

std::string movieFile(const std::string& movieName);

// Plays a movie, then the level that waits for it, or shows the map. What has no movie goes on at once.
void goGame(const std::string& movieName, bool goGame, const std::string& levelID);

// Where such a movie leads: to the first level of a new player, the level that waits for it, or the map.
void goOn(bool goGame, Cover cover);

}

}
