#include "engine/core/ColorTools.h"

#include "engine/core/Property.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

Color strToColorRGBA(const std::string& text) { return Property(text).asColor(); }

Color strToColorRGB(const std::string& text) {
    Color color = strToColorRGBA(text);
    color.a = 255;
    return color;
}

Color colorFromHSV(float degrees, float saturation, float value) {
    // Red, green and blue are the same function of the hue, 120 degrees apart.
    const auto channel = [&](float shift) {
        const float sector = std::fmod(std::fmod(degrees / 60 + shift, 6.0f) + 6, 6.0f);
        const float distance = std::clamp(std::min(sector, 4 - sector), 0.0f, 1.0f);
        return std::uint8_t(std::clamp(value * (1 - saturation * distance) * 255, 0.0f, 255.0f));
    };
    return {channel(5), channel(3), channel(1)};
}

int nearestPaletteColor(Color color, const Color* palette, int count) {
    const auto distance = [color](Color other) {
        const int r = color.r - other.r, g = color.g - other.g, b = color.b - other.b;
        return r * r + g * g + b * b;
    };
    const Color* nearest = std::min_element(palette, palette + count,
                                            [&](Color a, Color b) { return distance(a) < distance(b); });
    return count > 0 ? int(nearest - palette) : -1;
}

}
