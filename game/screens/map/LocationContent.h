#pragma once

#include "engine/core/PropertyList.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// All that can be seen in a location besides its levels and gates, placed in pixels from the upper left
// corner of its map. "/Fluvo/Locations/location1.xml" tells it, or the tables of the game database;
// content/locations.md describes the file.
struct LocationContent {
    struct Background {
        std::string texture, expertTexture;
        int layer = 0;
        Vector2 parallax;
        Vector2 corner;
        Vector2 size;
        bool expertOnly = false;
    };
    struct Picture {        // or a sign that can be tapped, or both
        std::string role;   // "start" and "end" lead to the neighbours; "rock_overlay" lies on the way in
        std::string texture, expertTexture;
        std::string text;
        int layer = 0;
        Vector2 parallax;
        Vector2 centre;
        Vector2 size;
        Vector2 velocity;   // pixels a second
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
        std::string type;                      // "tappable", "tappableFinite", "intermittent"; else it idles
        std::vector<std::string> animations;   // groups, one for each tap
        std::vector<std::string> idle;
        Vector2 wait;   // seconds between two plays, at least and at most
        Vector2 tapCentre;
        Vector2 tapSize;
        bool expertOnly = false;
        bool dayOnly = false;
    };
    using Path = std::vector<Vector2>;   // a chain of Bezier curves
    struct Place {                       // on the map of all places
        std::string location;
        std::string texture, lockedTexture;
        int layer = 0;
        Vector2 parallax;
        Vector2 centre;
        Vector2 size;
        Vector2 button;   // from the centre
        Path water;       // from the place before
        Vector2 gate;
    };

    std::vector<Background> backgrounds;
    std::vector<Picture> pictures;
    std::vector<FlipBook> flipBooks;
    std::vector<Armature> armatures;
    std::vector<Path> waterPaths;       // in the order of the levels that they lead to
    std::map<int, Vector2> standings;   // where the friend stands while the level of that order is next
    std::vector<std::string> atlases, expertAtlases;
    std::vector<Place> places;

    float getWidth() const;
};

// Of one entry, as it is stored.
LocationContent::Background readBackground(const Tessaro::PropertyList& stored);
LocationContent::Picture readPicture(const Tessaro::PropertyList& stored);

// What can't be read leaves the location bare, with a line in the log. A file may also bring levels, gates
// and sounds: those go to the tables and to the sound manager.
LocationContent readLocationFile(const std::string& location);
LocationContent readLocationText(const std::string& location, std::string_view text);   // that of a file
LocationContent readLocationTables(const std::string& location);
LocationContent readOverworldTables();   // the map of all places

}
