#pragma once

#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <map>
#include <string>

namespace Fluvo {

// Buttons beside the levels whose films the player has seen, to watch them again.
class FilmButtons {
public:
    static constexpr int kFirstId = 3601;
    static constexpr int kLastId = 3699;

    FilmButtons(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    // Returns the film's name, such as "location1_gubbo".
    const std::string& findFilm(int widgetId) const { return mFilms.at(widgetId); }

private:
    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, std::string> mFilms;
};

}
