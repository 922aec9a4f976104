#pragma once

#include "engine/app/PushCommandManager.h"

// Links that the player opens outside the game: "puddlefind://screen:LocationMap" opens a screen.
namespace Fluvo::Links {

// From now on, links are followed. Those that open something on the map are passed to `openMap`.
void follow(std::function<void(const Tessaro::PushCommand&)> openMap);
void forgetMap();   // from now on, `openMap` isn't called

}
