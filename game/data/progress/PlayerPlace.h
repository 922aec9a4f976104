#pragma once

#include <string>

namespace Fluvo::GameSettings {

// Where the player is: the location whose map is open or opens next, and the last level that they chose.
struct PlayerPlace {
    std::string location = "location1";
    std::string level;   // id under which its progress is saved; empty: none chosen since the start
    bool isInSecondStory = false;   // the story of Vexo, which can't be reached yet
};

PlayerPlace& playerPlace();

}
