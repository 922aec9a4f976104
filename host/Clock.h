#pragma once

#include <cstdint>

// The one source of time. A script or a test stops it and moves it by hand.
namespace Host::Clock {

double seconds();          // since some moment in the past, never goes back
std::int64_t unixTime();   // whole seconds since 1970
std::int64_t unixMilliseconds();
std::int64_t localTime();   // the same, moved by the offset of the player's time zone

void stop(std::int64_t unixTime);   // from now on only advance() moves it; local time is then world time
void advance(double seconds);
void resume();   // the device's own again
bool isStopped();

}
