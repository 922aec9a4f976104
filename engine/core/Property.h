#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

#include <string>
#include <type_traits>

namespace Tessaro {

// A small typed value that keeps itself as text, the way it stands in files, messages and databases.
// Reading never fails: a type that a getter doesn't accept gives its default.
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
    Property& operator=(const Property& other) {   // a setter like the others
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
    bool hasChanged() const { return mChanged; }   // a setter stored another text than the one before
    void clearChanged() { mChanged = false; }

    const std::string& asString() const { return mValue; }
    bool asBool() const;         // of text, bool and int: "1", "true" and "True"
    int asInt() const;           // of text, bool and int
    float asFloat() const;       // of text and float
    Vector2 asVector2() const;   // of text and vector, "x y"
    Color asColor() const;       // of text and colour, "r g b a" from 0 to 255, missing parts 0

private:
    void _store(Type type, std::string text);

    Type mType = String;
    bool mChanged = false;
    std::string mValue;
};

}
