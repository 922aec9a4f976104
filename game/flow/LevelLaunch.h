#pragma once

#include "engine/core/PropertyList.h"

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

// Starts, or starts again, the level that "Level" names: "/Fluvo/Levels/well.png".
void playLevel(const Tessaro::PropertyList& properties);

}

}
