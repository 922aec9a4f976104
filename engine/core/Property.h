#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

#include <string>
#include <type_traits>

namespace Tessaro {

// A small typed value. It is stored as text, as in files and databases. Getters never fail: one that doesn't
// accept the value's type returns a default-constructed result, such as 0 or false.
class Property {
public:
    enum Type {
        String = 0,
        Bool = 1,
        Int = 2,
        Float = 3,
        Vector = 4,
        Floats = 5,
        ColorValue = 6,
        Rectangle = 7
    };

    Property() = default;
    template <class T>
    requires(!std::is_base_of_v<Property, std::decay_t<T>>) Property(const T& value) { setValue(value); }
    Property(const Property&) = default;
    Property& operator=(const Property& other) {   // affects hasChanged(), like the setters
        _store(other.mType, other.mValue);
        return *this;
    }

    void setValue(const std::string& value);
    void setValue(const char* value);
    void setValue(bool value);
    void setValue(int value);
    void setValue(float value);
    void setValue(Vector2 value);
    void setValue(Color value);
    void setValue(float a, float b, float c, float d);

    Type getType() const { return mType; }
    bool hasChanged() const { return mChanged; }   // whether the text has changed since clearChanged()
    void clearChanged() { mChanged = false; }

    const std::string& asString() const { return mValue; }
    bool asBool() const;         // accepts text, bool and int; true for "1", "true" and "True"
    int asInt() const;           // accepts text, bool and int
    float asFloat() const;       // accepts text and float
    Vector2 asVector2() const;   // accepts text and vector, "x y"
    Color asColor() const;       // accepts text and colour, "r g b a" from 0 to 255; missing parts are 0

private:
    void _store(Type type, std::string text);

    Type mType = String;
    bool mChanged = false;
    std::string mValue;
};

}
