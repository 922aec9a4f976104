#pragma once

#include "engine/app/PushCommandManager.h"

// Where links lead that the player opens outside the game: "puddlefind://screen:LocationMap" goes to a
// screen.
namespace Fluvo::Links {

// From now on they are followed. Those that open something on the map are handed on to whoever can go there.
void follow(std::function<void(const Tessaro::PushCommand&)> openMap);
void forgetMap();   // he can't any more

}
