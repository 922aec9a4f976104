#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class Curve;
class WidgetManager;
}

namespace Fluvo {

struct MapLocation;

// The tray with the number of the player's ducks. Ducks that were won since the last visit are added one by
// one. At night, the tray shows the ducks that were won at night, and a small tray below it the number of all
// ducks.
class DuckCounter {
public:
    DuckCounter(Tessaro::WidgetManager& widgets, const MapLocation& location);

    void setPending(int ducks);   // ducks that are still flying to the tray, and aren't counted yet
    void startCounting() { mCounts = true; }
    void refresh();   // updates the number
    bool nudge();     // makes the tray's duck wobble; false: it is still wobbling
    void update(float dt);

private:
    Tessaro::WidgetManager& mWidgets;
    const MapLocation& mLocation;
    Tessaro::SharedPtr<Tessaro::Curve> mBounce;
    int mPending = 0;
    bool mCounts = false;
    float mInterval = 0;   // seconds between two ducks that are added
    float mTime = 0;
    float mPulse = 1;   // 0 to 1 while the number swells
    float mNudge = 1;   // 0 to 1 while the duck wobbles
};

// The tray with the player's energy. It shows how many drops are left or, if there are none, the time until
// the next drop. On the map of all locations, a small tray shows this time while some drops are left.
class EnergyTray {
public:
    explicit EnergyTray(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    void update(float dt);

private:
    void _refresh();

    Tessaro::WidgetManager& mWidgets;
    float mWait = 0;   // seconds until the next refresh
};

}
