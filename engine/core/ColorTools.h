#pragma once

#include "engine/core/Color.h"

#include <string>

namespace Tessaro {

// Reads "255 128 0" or "255 128 0 64". Numbers are clamped to 0..255, missing ones are 0. strToColorRGB
// always returns an alpha of 255.
Color strToColorRGB(const std::string& text);
Color strToColorRGBA(const std::string& text);

Color colorFromHSV(float degrees, float saturation, float value);   // saturation and value from 0 to 1

// The index of the nearest colour, ignoring alpha; -1 if the palette is empty.
int nearestPaletteColor(Color color, const Color* palette, int count);

}
