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

int colorDistance(Color a, Color b) {
    const int red = a.r - b.r, green = a.g - b.g, blue = a.b - b.b;
    return red * red + green * green + blue * blue;
}

}
