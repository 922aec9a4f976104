/*
 * Lets fingers drag the customizable widgets and snaps them to places near the screen's edges.
 * Until a widget is first grabbed, getTremor() makes them shiver.
 */
#include "engine/ui/LayoutCustomizer.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/ui/WidgetManager.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

void LayoutCustomizer::touchDown(int fingerId, Vector2 position) {
    Widget* found = nullptr;
    mManager.visitWidgets([&](Widget& widget) {
        // The first match in visiting order wins; `!found` makes the remaining visits pass by.
        if (!found && widget.isVisible() && widget.allowCustomize && widget.getDrawRect().contains(position))
            found = &widget;
    });
    if (!found)
        return;
    // The offset keeps the widget from jumping to the finger. Grabbed at x 110 while standing at
    // 100, it moves to 140 when the finger reaches 150.
    mHeld[fingerId] = {found, position - found->getLocalPosition2D()};
    mChanged = true;
}

void LayoutCustomizer::touchMoved(int fingerId, Vector2 position) {
    const auto held = mHeld.find(fingerId);
    if (held == mHeld.end() || !held->second.widget)
        return;
    Widget& widget = *held->second.widget.get();
    widget.setLocalPosition(_snapped(widget, position - held->second.offset));
}

Vector2 LayoutCustomizer::_snapped(const Widget& widget, Vector2 place) const {
    constexpr float kReach = 12;
    const Vector2 screen = mManager.getScreenSize();
    // Half the size plus 4 leaves a gap of 4 pixels between a snapped widget and the edge, as
    // positions are centres here.
    const Vector2 inset = widget.snapWithoutInset ? Vector2() : widget.getScaledSize() * 0.5f + Vector2(4, 4);
    // With a screen 800 wide and an inset of 54, 42 to 66 becomes 54, and 734 to 758 becomes 746.
    // Other places stay, but are clamped to the screen.
    const auto snap = [](float at, float inset, float size) {
        if (std::fabs(at - inset) <= kReach)
            at = inset;
        else if (std::fabs(at - (size - inset)) <= kReach)
            at = size - inset;
        return std::clamp(at, 0.f, size);
    };
    return {snap(place.x, inset.x, screen.x), snap(place.y, inset.y, screen.y)};
}

// Each call draws a new direction and strength, so the result is an offset for drawing, not a
// place to store.
Vector2 LayoutCustomizer::getTremor(const Widget& widget) const {
    if (mChanged || !widget.allowCustomize)
        return {};
    const float strength = Chance::show().uniform();   // in pixels
    const float direction = Chance::show().between(0, 2 * kPi);
    return Vector2(std::cos(direction), std::sin(direction)) * strength;
}

}
