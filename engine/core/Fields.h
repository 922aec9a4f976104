#pragma once

#include "engine/core/PropertyList.h"

#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace Tessaro {

// Converts a struct to a PropertyList and back. The struct lists its fields once, each with its key:
//
//     struct MapVisit {
//         std::string location = {};
//         bool goesNext = false;
//
//         void list(auto&& field) {
//             field("Location", location);
//             field("GoNext", goesNext);
//         }
//     };
//
//     screen.loadPropertyList(toProperties(MapVisit{.location = "location2"}));
//     const auto visit = fromProperties<MapVisit>(properties);
//
// A missing key leaves its field unchanged, and an empty optional isn't written. A field that is listed
// without a key is a struct that converts itself with `of` and `writeTo`, such as LevelChoice.

class FieldWriter {
public:
    explicit FieldWriter(PropertyList& properties) : mProperties(properties) {}

    template <class T> void operator()(const char* key, const T& value) {
        if constexpr (std::is_enum_v<T>)
            mProperties.setValueForKey(key, int(value));
        else
            mProperties.setValueForKey(key, value);
    }
    template <class T> void operator()(const char* key, const std::optional<T>& value) {
        if (value)
            (*this)(key, *value);
    }
    template <class T> void operator()(const T& part) { part.writeTo(mProperties); }

private:
    PropertyList& mProperties;
};

class FieldReader {
public:
    explicit FieldReader(const PropertyList& properties) : mProperties(properties) {}

    void operator()(const char* key, std::string& value) { value = mProperties.getString(key, value); }
    void operator()(const char* key, bool& value) { value = mProperties.getBool(key, value); }
    void operator()(const char* key, int& value) { value = mProperties.getInt(key, value); }
    void operator()(const char* key, float& value) { value = mProperties.getFloat(key, value); }
    void operator()(const char* key, Vector2& value) { value = mProperties.getVector2(key, value); }
    void operator()(const char* key, Color& value) { value = mProperties.getColor(key, value); }
    template <class T>
    requires std::is_enum_v<T>
    void operator()(const char* key, T& value) { value = T(mProperties.getInt(key, int(value))); }
    template <class T> void operator()(const char* key, std::optional<T>& value) {
        if (mProperties.keyExists(key))
            (*this)(key, value.emplace());
    }
    template <class T> void operator()(T& part) { part = T::of(mProperties); }

private:
    const PropertyList& mProperties;
};

template <class Fields> std::vector<std::string> keysOf() {
    std::vector<std::string> keys;
    Fields{}.list([&](const char* key, const auto&) { keys.emplace_back(key); });
    return keys;
}

template <class Fields> PropertyList toProperties(Fields fields) {
    PropertyList properties;
    fields.list(FieldWriter(properties));
    return properties;
}

template <class Fields> Fields fromProperties(const PropertyList& properties) {
    Fields fields;
    fields.list(FieldReader(properties));
    return fields;
}

}
