#pragma once

#include <cstdint>

// All code reads the time here, so that scripts and tests can stop the clock and move it by hand.
namespace Host::Clock {

double seconds();          // since an arbitrary moment; never goes back
std::int64_t unixTime();   // whole seconds since 1970
std::int64_t unixMilliseconds();
std::int64_t localTime();   // unixTime() plus the offset of the player's time zone

void stop(std::int64_t unixTime);   // from now on, only advance() moves it, and localTime() is UTC
void advance(double seconds);
void resume();   // returns to the device's clock
bool isStopped();

}
