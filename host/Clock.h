#pragma once

#include <cstdint>

// The game's clock. Scripts and tests can stop it and move it by hand.
namespace Host::Clock {

double seconds();          // since an arbitrary moment; only stop() and resume() can set it back
std::int64_t unixTime();   // whole seconds since 1970
std::int64_t unixMilliseconds();
std::int64_t localTime();   // unixTime() plus the offset of the player's time zone

void stop(std::int64_t unixTime);   // from now on, only advance() moves the clock, and localTime() is UTC
void advance(double seconds);
void resume();   // returns to the device's clock
bool isStopped();

}
