#pragma once

#include "engine/core/Color.h"

#include <string>

namespace Tessaro {

// "255 128 0" and "255 128 0 64"; numbers beyond a byte are cut to it, missing ones are 0.
Color strToColorRGB(const std::string& text);
Color strToColorRGBA(const std::string& text);

Color colorFromHSV(float degrees, float saturation, float value);   // the last two from 0 to 1

// Where in the palette the nearest colour stands, whatever its alpha; -1 in an empty one.
int nearestPaletteColor(Color color, const Color* palette, int count);

}
