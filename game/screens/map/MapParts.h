/*
 * Builds the parts of a location's map together and keeps them for the screen. The parts that
 * belong on the map get the ground, while the duck counter and the energy tray get the widget
 * manager instead. update() passes the frame time on to four of the parts.
 */
#pragma once

#include "game/screens/map/Decorations.h"
#include "game/screens/map/DuckFlights.h"
#include "game/screens/map/FilmButtons.h"
#include "game/screens/map/LevelNodes.h"
#include "game/screens/map/MapCounters.h"
#include "game/screens/map/MapFinds.h"
#include "game/screens/map/MapFriends.h"
#include "game/screens/map/MapGates.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapGubbo.h"
#include "game/screens/map/MapStrangeDuck.h"
#include "game/screens/map/Screen_LocationMap.h"

namespace Fluvo {

// Only the sources of Screen_LocationMap include this file.
struct Screen_LocationMap::Parts {
    Parts(Tessaro::WidgetManager& widgets, const MapLocation& location, float width)
        : ground(widgets, width), decorations(ground, location), gates(ground, location),
          nodes(ground, location), films(ground, location), gubbo(ground, location),
          friends(ground, location), strangeDuck(ground, location), finds(ground, location),
          ducks(widgets, location), energy(widgets) {}

    // Call it after the widgets' update, as the ground requires.
    void update(float dt) {
        ground.update(dt);
        decorations.update(dt);
        ducks.update(dt);
        energy.update(dt);
    }

    // Members are built in the order of their declaration, so the ground has to stay first: the
    // constructors of other parts receive a reference to it. For the same reason it is destroyed
    // last.
    MapGround ground;
    Decorations decorations;
    MapGates gates;
    LevelNodes nodes;
    FilmButtons films;
    MapGubbo gubbo;
    MapFriends friends;
    MapStrangeDuck strangeDuck;
    MapFinds finds;
    DuckCounter ducks;
    EnergyTray energy;
};

}
