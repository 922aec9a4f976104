#pragma once

#include "engine/core/PropertyList.h"
#include "engine/core/Vector2.h"
#include "engine/ui/ScreenChange.h"

namespace Fluvo {

// The screen below the menus. Its layers slide when another menu opens.
class GlidingBackground {
public:
    virtual void setScrollDirection(Tessaro::Vector2 direction, bool singlePhase, float seconds) = 0;

protected:
    ~GlidingBackground() = default;
};

// The game's transitions. Each hides the view while `change` is made. False: one of the new screens doesn't
// exist, so nothing happens.
namespace ScreenSettings {

constexpr int kNoTransition = -1;
constexpr float kFadeSeconds = 0.5f, kWipeSeconds = 2, kSlideSeconds = 1;

bool startFade(bool withLoadingText, float seconds, Tessaro::ScreenChange change = {});
bool startWaterWipe(bool withLoadingText, Tessaro::ScreenChange change = {});
bool startIris(Tessaro::ScreenChange change = {});

// First a transition of type `firstType`, then the widgets slide in.
bool startSlides(Tessaro::PropertyList properties, int firstType, Tessaro::ScreenChange change = {});

}

}
