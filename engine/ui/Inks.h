#pragma once

#include "engine/core/Color.h"

namespace Tessaro::Inks {

// Colours for what code draws without a colour or a picture from a layout.
constexpr Color kBark(59, 34, 25);       // texts and outlines
constexpr Color kCream(252, 236, 206);   // handmade things
constexpr Color kCoral(224, 112, 90);    // selected things
constexpr Color kHollow(74, 53, 71);     // hollows and boxes for other things
constexpr Color kWater(85, 200, 204);    // things that are on, or full
// Dimmed backgrounds and borders of pictures; black would look like a hole.
constexpr Color kDark(44, 23, 20);

// Drawn over a picture, with an opacity of 0.6 and 0.4.
constexpr Color kShade(44, 32, 43, 153);
constexpr Color kGleam(90, 102, 102, 102);

}
