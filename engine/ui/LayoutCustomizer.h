#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/Vector2.h"

#include <map>

namespace Tessaro {

class Widget;
class WidgetManager;

// Lets the player move the widgets of a screen. Fingers then drag widgets instead of pressing them. Near the
// edges of the screen, widgets snap into place.
class LayoutCustomizer {
public:
    explicit LayoutCustomizer(WidgetManager& manager) : mManager(manager) {}

    void touchDown(int fingerId, Vector2 position);
    void touchMoved(int fingerId, Vector2 position);
    void touchUp(int fingerId) { mHeld.erase(fingerId); }

    bool hasLayoutChanged() const { return mChanged; }
    // A random offset for drawing the widget: all movable widgets tremble until the player touches one.
    Vector2 getTremor(const Widget& widget) const;

private:
    struct Held {
        LivePtr<Widget> widget;
        Vector2 offset;   // from the widget to the finger
    };
    Vector2 _snapped(const Widget& widget, Vector2 place) const;

    WidgetManager& mManager;
    std::map<int, Held> mHeld;
    bool mChanged = false;
};

}
