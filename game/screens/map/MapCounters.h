#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class Curve;
class WidgetManager;
}

namespace Fluvo {

struct MapLocation;

// The tray with the number of the player's ducks. Those won since the last visit are counted up. At night it
// shows the ducks of the night, and a small tray below it the number of all ducks.
class DuckCounter {
public:
    DuckCounter(Tessaro::WidgetManager& widgets, const MapLocation& location);

    void setPending(int ducks);   // ducks that are still flying to it, and don't count yet
    void startCounting() { mCounts = true; }
    void refresh();   // updates the number
    bool nudge();     // the duck wobbles; false: it still does
    void update(float dt);

private:
    Tessaro::WidgetManager& mWidgets;
    const MapLocation& mLocation;
    Tessaro::SharedPtr<Tessaro::Curve> mBounce;
    int mPending = 0;
    bool mCounts = false;
    float mInterval = 0;   // seconds from one duck to the next
    float mTime = 0;
    float mPulse = 1;   // 0 to 1 while the number swells
    float mNudge = 1;   // 0 to 1 while the duck wobbles
};

// The tray with the drop of energy. It shows how many drops are left; without any, the time until the next
// one.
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
