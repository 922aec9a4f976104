#pragma once

#include "engine/core/Property.h"

#include <initializer_list>
#include <map>
#include <string>
#include <utility>

namespace Tessaro {

// Named values for screens, messages, widgets, objects and database rows, sorted by name. Numbers are stored
// as text, so don't read them in every frame.
//
//     ScreenManager::pushScreen(kScreenLocationMap, {{"Location", "location1"}});
class PropertyList {
public:
    using Map = std::map<std::string, Property, std::less<>>;

    PropertyList() = default;
    PropertyList(std::initializer_list<std::pair<const std::string, Property>> values)
        : mPropertyMap(values) {}

    bool keyExists(std::string_view key) const { return mPropertyMap.find(key) != mPropertyMap.end(); }
    void setValueForKey(const std::string& key, const Property& value) { mPropertyMap[key] = value; }
    Property* getValueForKey(std::string_view key);   // null if the key is absent
    const Property* getValueForKey(std::string_view key) const;
    void removeValueForKey(std::string_view key);
    const Property& operator[](std::string_view key) const;   // the key must exist

    // The value, or `missing` if the key is absent.
    std::string getString(std::string_view key, const std::string& missing = {}) const;
    bool getBool(std::string_view key, bool missing = false) const;
    int getInt(std::string_view key, int missing = 0) const;
    float getFloat(std::string_view key, float missing = 0) const;
    Vector2 getVector2(std::string_view key, Vector2 missing = {}) const;
    Color getColor(std::string_view key, Color missing = {}) const;

    bool empty() const { return mPropertyMap.empty(); }
    std::size_t size() const { return mPropertyMap.size(); }
    void clear() { mPropertyMap.clear(); }
    Map::const_iterator begin() const { return mPropertyMap.begin(); }
    Map::const_iterator end() const { return mPropertyMap.end(); }
    Map::iterator begin() { return mPropertyMap.begin(); }
    Map::iterator end() { return mPropertyMap.end(); }

private:
    Map mPropertyMap;
};

}
