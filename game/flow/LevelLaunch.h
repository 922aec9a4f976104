#pragma once

#include "engine/core/PropertyList.h"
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

// Starts a level of the game; false when there is none of that id. The gameplay screen gets these properties
// and all that the level's row says.
bool loadLevelFromInfo(const std::string& levelID, Tessaro::PropertyList properties = {});

// Starts, or starts again, the level that "Level" names: "/Fluvo/Levels/01_new_beginnings.png".
void playLevel(const Tessaro::PropertyList& properties);

// Where a new player begins.
void playFirstLevel();

}

namespace ScreenSettings {

// Plays a movie, then the level that waits for it, or shows the map. What has no movie goes on at once.
void goGame(const std::string& movieName, bool goGame, const std::string& levelID);

// Where such a movie leads: to the first level of a new player, the level that waits for it, or the map.
void goOn(bool goGame, Cover cover);

}

}
