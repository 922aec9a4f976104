#pragma once

#include "engine/core/PropertyList.h"
#include "engine/core/Vector2.h"

namespace Fluvo {

// A screen below the menus whose layers glide when the menus change.
class GlidingBackground {
public:
    virtual void setScrollDirection(Tessaro::Vector2 direction, bool singlePhase, float seconds) = 0;

protected:
    ~GlidingBackground() = default;
};

// The transitions of the game. What was queued before runs while the view is covered.
namespace ScreenSettings {

constexpr int kNoTransition = -1;

void startFade(bool withLoadingText, float seconds);
void startWaterWipe(bool withLoadingText);
void startSlides(Tessaro::PropertyList properties, int firstType);   // that one, then the widgets slide
void startIris();

}

}
