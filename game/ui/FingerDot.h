#pragma once

namespace Tessaro {
class WidgetManager;
}

namespace Fluvo::FingerDot {

// A dot under each finger, for recording films and finding faults. Screens that are open already don't
// change.
void show(bool isShown);
bool isShown();
void addTo(Tessaro::WidgetManager& widgets);   // does nothing unless the dots are shown

}
