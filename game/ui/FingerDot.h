#pragma once

namespace Tessaro {
class WidgetManager;
}

namespace Fluvo::FingerDot {

// For those who film the game, or look for a fault: a dot under each finger, on every screen from then on.
void show(bool isShown);
bool isShown();
void addTo(Tessaro::WidgetManager& widgets);   // if it is shown

}
