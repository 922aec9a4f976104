#pragma once

#include "engine/core/Color.h"

namespace Tessaro::Inks {

// What code draws with where no layout gives a colour or a picture.
constexpr Color kBark(59, 34, 25);       // words and outlines
constexpr Color kCream(252, 236, 206);   // things made by hands
constexpr Color kCoral(224, 112, 90);    // what is chosen
constexpr Color kHollow(74, 53, 71);     // what they lie in
constexpr Color kWater(85, 200, 204);    // what is on, or full
constexpr Color kDark(44, 23, 20);       // veils, and around a picture; never black, which would tear a hole

// Laid over a picture at 0.6 and 0.4.
constexpr Color kShade(44, 32, 43, 153);
constexpr Color kGleam(90, 102, 102, 102);

}
