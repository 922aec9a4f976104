#include "engine/core/Property.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Tessaro {

namespace {

std::string formatted(const char* format, double a, double b = 0, double c = 0, double d = 0) {
    char text[128];
    std::snprintf(text, sizeof text, format, a, b, c, d);
    return text;
}

// "nan" and "inf" are read as numbers, but they are useless in calculations.
float finite(float value) { return std::isfinite(value) ? value : 0; }

std::uint8_t toByte(int value) { return static_cast<std::uint8_t>(std::clamp(value, 0, 255)); }

}

void Property::setValue(const std::string& value) { _store(String, value); }
void Property::setValue(const char* value) { _store(String, value ? value : ""); }
void Property::setValue(bool value) { _store(Bool, value ? "1" : "0"); }
void Property::setValue(int value) { _store(Int, std::to_string(value)); }
void Property::setValue(float value) { _store(Float, formatted("%g", value)); }
void Property::setValue(Vector2 value) { _store(Vector, formatted("%g %g", value.x, value.y)); }
void Property::setValue(Color v) { _store(ColorValue, formatted("%g %g %g %g", v.r, v.g, v.b, v.a)); }
void Property::setValue(float a, float b, float c, float d) {
    _store(Floats, formatted("%g %g %g %g", a, b, c, d));
}

bool Property::asBool() const {
    return mType <= Int && (mValue == "1" || mValue == "true" || mValue == "True");
}

int Property::asInt() const {
    int value = 0;
    if (mType <= Int)
        std::sscanf(mValue.c_str(), "%d", &value);
    return value;
}

float Property::asFloat() const {
    float value = 0;
    if (mType == String || mType == Float)
        std::sscanf(mValue.c_str(), "%f", &value);
    return finite(value);
}

Vector2 Property::asVector2() const {
    Vector2 value;
    if (mType == String || mType == Vector)
        std::sscanf(mValue.c_str(), "%f %f", &value.x, &value.y);
    return {finite(value.x), finite(value.y)};
}

Color Property::asColor() const {
    if (mType != String && mType != ColorValue)
        return {};
    int r = 0, g = 0, b = 0, a = 0;
    std::sscanf(mValue.c_str(), "%d %d %d %d", &r, &g, &b, &a);
    return {toByte(r), toByte(g), toByte(b), toByte(a)};
}

void Property::_store(Type type, std::string text) {
    mType = type;
    if (text == mValue)
        return;
    mValue = std::move(text);
    mChanged = true;
}

}
