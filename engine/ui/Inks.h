#pragma once

#include "engine/core/Color.h"

namespace Tessaro::Inks {

// Colours for everything that has no colour or picture from a layout.
constexpr Color kBark(59, 34, 25);       // texts and outlines
constexpr Color kCream(252, 236, 206);   // light texts and the thumbs of scroll bars
constexpr Color kCoral(224, 112, 90);    // selected things
constexpr Color kHollow(74, 53, 71);     // backgrounds of lists, bars and captions
constexpr Color kWater(85, 200, 204);    // the filled part of bars and timers
// For dimmed backgrounds and the borders of pictures, instead of black.
constexpr Color kDark(44, 23, 20);

// For darkening and lightening a picture; their opacities are 0.6 and 0.4.
constexpr Color kShade(44, 32, 43, 153);
constexpr Color kGleam(90, 102, 102, 102);

}
