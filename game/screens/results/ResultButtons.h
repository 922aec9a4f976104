#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

namespace Tessaro {
class Texture;
class Widget;
class WidgetManager;
}

namespace Fluvo {

// The row of buttons below the results: play again, play the level's challenge (its "dare"), or go to the
// map. The buttons that are shown share the row's width.
class ResultButtons {
public:
    enum Id { kAgain = 50, kOnward = 53, kDare = 56, kAgainWide = 58 };
    enum class Again { Hidden, Small, Wide };   // Wide: as wide as the button to the map

    explicit ResultButtons(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    void show(Again again, const Tessaro::SharedPtr<Tessaro::Texture>& dareSign);   // null: no challenge
    void leadToDresser() const;             // for levels that aren't on a map
    void fade(float secondsToWork) const;   // they are pale until they work
    Tessaro::Vector2 getPlaceOfDare() const;

private:
    void _show(int id, bool isShown) const;
    void _narrowOnward() const;

    Tessaro::WidgetManager& mWidgets;
};

}
