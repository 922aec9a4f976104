#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"
#include "game/ground/Grid.h"
#include "game/world/winning/LevelRules.h"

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

// The contents of a level, as written in the file beside the picture of its soil.
struct LevelFile {
    struct Thing {
        std::string name;
        LevelPlace place;
        Tessaro::PropertyList properties;
        std::vector<Tessaro::XmlElement> others = {};    // unknown elements
        std::vector<Tessaro::XmlElement> remarks = {};   // comments before the thing
    };
    struct Area {
        GridCell topLeft;
        GridCell bottomRight;
    };
    struct Region {   // fluid in this area already moves when the level starts
        Area area;
        FluidType fluid;
        Vector2 velocity;   // units a second
    };

    LevelRules rules;   // of the level, and of its challenge if that is played
    Tessaro::PropertyList properties;
    std::vector<Thing> things;
    std::vector<Region> regions;
    std::vector<Area> closed;        // the challenge has solid ground there, with only its own ducks in it
    std::vector<LevelPlace> rooms;   // where the friend is, if the picture of the soil has no markers
    // All elements except things and properties, including regions and rooms, as they were written. They are
    // needed to save the level again.
    std::vector<Tessaro::XmlElement> others;
    std::vector<std::string> preface;   // comments before the root element

    bool isClosed(GridCell cell) const;
    // Returns the friend in a thing's property "GoalPreset". For the editor: a new level isn't in any table
    // yet.
    std::optional<Character> findFriend() const;

    // If the file is missing or broken, this is logged and the level has no things.
    static LevelFile read(const std::string& path, const LevelStart& start);
};

}
