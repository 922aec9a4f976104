#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"
#include "game/ground/Grid.h"
#include "game/world/LevelRules.h"

#include <string>
#include <vector>

namespace Fluvo {

struct LevelStart;

// A place in a level: a cell of the soil, or a point.
struct LevelPlace {
    bool isCell = false;
    GridCell cell;
    Vector2 point;

    Vector2 on(const Grid& grid) const { return isCell ? grid.getCellCenter(cell) : point; }
};

// What lies in a level, as it is written beside the picture of its soil.
struct LevelFile {
    struct Thing {
        std::string name;
        LevelPlace place;
        Tessaro::PropertyList properties;
        std::vector<Tessaro::XmlElement> others = {};    // that nobody here knows
        std::vector<Tessaro::XmlElement> remarks = {};   // comments before it
    };
    struct Region {   // whose fluid flows from the start
        GridCell topLeft;
        GridCell bottomRight;
        FluidType fluid;
        Vector2 velocity;   // units a second
    };

    LevelRules rules;   // of the challenge that is played
    Tessaro::PropertyList properties;
    std::vector<Thing> things;
    std::vector<Region> regions;
    std::vector<LevelPlace> rooms;   // for a friend whom the soil gives no place
    // All but things and properties, as it is written, regions and rooms too: whoever saves the level puts
    // these back.
    std::vector<Tessaro::XmlElement> others;
    std::vector<std::string> preface;   // comments before all of it

    // Whom a drain is said to lead to, for the editor: a new level stands in no table yet.
    std::optional<Character> findFriend() const;

    // A missing or broken file is one line in the log and a level without things.
    static LevelFile read(const std::string& path, const LevelStart& start);
};

}
