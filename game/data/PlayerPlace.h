#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Where on the road the player stands: the location whose map is open, or will be, and the level he chose
// last.
struct PlayerPlace {
    std::string location = "location1";
    std::string level;              // under which its progress is kept; empty: none since the program began
    bool isInSecondStory = false;   // Vexo's, with tables and pictures of its own; no way leads there yet
};

PlayerPlace& playerPlace();

}
