/*
 * Gives the system's time or, between stop() and resume(), a time that moves only through
 * advance(). The stopped time has two parts: the start given to stop(), and the seconds passed
 * since, which begin at 0 again with each stop(). seconds() returns the second part alone, the
 * other functions add both.
 */
#include "host/Clock.h"

#include <atomic>
#include <ctime>

namespace Host::Clock {
namespace {

// Atomic, because other threads read the clock, too.
std::atomic<bool> sStopped = false;
std::atomic<std::int64_t> sStart = 0;
std::atomic<double> sPassed = 0;

double read(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

}

double seconds() { return sStopped ? sPassed.load() : read(CLOCK_MONOTONIC); }

std::int64_t unixTime() {
    // Rounding errors must not make sixty frames of 1/60 s shorter than a second.
    return sStopped ? sStart + std::int64_t(sPassed + 0.001) : std::int64_t(std::time(nullptr));
}

std::int64_t unixMilliseconds() {
    // Rounds to the nearest millisecond: after 1/60 s, 16.67 + 0.5 is cut to 17.
    return sStopped ? sStart * 1000 + std::int64_t(sPassed * 1000 + 0.5)
                    : std::int64_t(read(CLOCK_REALTIME) * 1000);
}

std::int64_t localTime() {
    const std::time_t now = unixTime();
    std::tm local{};
    // A stopped clock has no time zone, so its local time is the same on each machine.
    if (sStopped || !localtime_r(&now, &local))
        return now;
    return now + local.tm_gmtoff;
}

void stop(std::int64_t unixTime) {
    sStopped = true;
    sStart = unixTime;
    sPassed = 0;
}

void advance(double seconds) { sPassed = sPassed + seconds; }
void resume() { sStopped = false; }

bool isStopped() { return sStopped; }

}
