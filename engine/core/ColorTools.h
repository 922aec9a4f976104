#pragma once

#include "engine/core/Color.h"

#include <algorithm>
#include <functional>
#include <string>

namespace Tessaro {

// Reads "255 128 0" or "255 128 0 64". Numbers are clamped to 0..255, missing ones are 0. strToColorRGB
// always returns an alpha of 255.
Color strToColorRGB(const std::string& text);
Color strToColorRGBA(const std::string& text);

Color colorFromHSV(float degrees, float saturation, float value);   // saturation and value from 0 to 1

int colorDistance(Color a, Color b);   // ignores alpha; only for comparing distances

// The entry with the most similar colour; of two equally similar ones, the first. `colorOf` is the member
// with the colour, if the palette doesn't consist of colours.
template <class Palette, class ColorOf = std::identity>
const auto& nearestPaletteColor(Color color, const Palette& palette, ColorOf colorOf = {}) {
    return *std::ranges::min_element(
        palette, {}, [&](const auto& entry) { return colorDistance(color, std::invoke(colorOf, entry)); });
}

}
