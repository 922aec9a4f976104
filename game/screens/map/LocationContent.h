#pragma once

#include "engine/core/PropertyList.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// Everything that is seen in a location besides levels and gates, in pixels from the upper left corner of its
// map. It is read from a file such as "/Fluvo/Locations/location1.xml", which content/locations.md describes,
// or from the tables of the game database.
struct LocationContent {
    struct Background {
        std::string texture, expertTexture;
        int layer = 0;
        Vector2 parallax;
        Vector2 corner;
        Vector2 size;
        bool expertOnly = false;
    };
    struct Picture {        // a picture, or a sign that can be tapped
        std::string role;   // "start", "end", "all": signs to other maps; "rock_overlay": left of the map
        std::string texture, expertTexture;
        std::string text;
        int layer = 0;
        Vector2 parallax;
        Vector2 centre;
        Vector2 size;
        Vector2 velocity;   // pixels per second
        bool isButton = false;
        bool isFlipped = false;
        bool expertOnly = false;
    };
    struct FlipBook {
        std::string file, animation;
        int layer = 0;
        Vector2 parallax;
        Vector2 place;
        Vector2 scale;
    };
    struct Armature {
        std::string actor, skeletonFile, animationFile;
        int layer = 0;
        Vector2 parallax;
        Vector2 place;
        Vector2 scale;
        std::string type;   // "tappable", "tappableFinite" or "intermittent"; other types only idle
        std::vector<std::string> animations;   // animation groups, one for each tap
        std::vector<std::string> idle;
        Vector2 wait;   // shortest and longest time between two plays, in seconds
        Vector2 tapCentre;
        Vector2 tapSize;
        bool expertOnly = false;
        bool dayOnly = false;
    };
    using Path = std::vector<Vector2>;   // a chain of Bezier curves
    struct Place {                       // a location on the map of all locations
        std::string location;
        std::string texture, lockedTexture;
        int layer = 0;
        Vector2 parallax;
        Vector2 centre;
        Vector2 size;
        Vector2 button;   // offset from the centre
        Path water;       // from the previous place
        Vector2 gate;
    };

    std::vector<Background> backgrounds;
    std::vector<Picture> pictures;
    std::vector<FlipBook> flipBooks;
    std::vector<Armature> armatures;
    std::vector<Path> waterPaths;       // in the order of the levels that they lead to
    std::map<int, Vector2> standings;   // by level order: where Gubbo waits while this level is next
    std::vector<std::string> atlases, expertAtlases;
    std::vector<Place> places;

    float getWidth() const;
};

// Read a single background or picture, with its values as in the file or the table.
LocationContent::Background readBackground(const Tessaro::PropertyList& stored);
LocationContent::Picture readPicture(const Tessaro::PropertyList& stored);

// If the content can't be read, these functions log an error and return an empty location. Levels, gates and
// sounds in a file aren't returned: they go to the tables and to the sound manager.
LocationContent readLocationFile(const std::string& location);
LocationContent readLocationText(const std::string& location, std::string_view text);   // the file's text
LocationContent readLocationTables(const std::string& location);
LocationContent readOverworldTables();   // the map of all locations

}
