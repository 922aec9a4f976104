#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class Curve;
class WidgetManager;
}

namespace Fluvo {

struct MapLocation;

// The tray with all ducks of the player. What was won since the last visit is counted up. By night it has
// those of the night, and a small one below it all the others.
class DuckCounter {
public:
    DuckCounter(Tessaro::WidgetManager& widgets, const MapLocation& location);

    void setPending(int ducks);   // they are on their way, and don't count yet
    void startCounting() { mCounts = true; }
    void refresh();   // the words
    bool nudge();     // the duck is tapped; false while it still wobbles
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

// The tray with the drop of energy: as much water as there is, and when the next comes.
class EnergyTray {
public:
    explicit EnergyTray(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    void update(float dt);

private:
    void _refresh();

    Tessaro::WidgetManager& mWidgets;
    float mWait = 0;   // seconds, until it looks again
};

}
