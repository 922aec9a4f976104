#include "engine/core/PropertyList.h"

#include "engine/core/Assert.h"

namespace Tessaro {

Property* PropertyList::getValueForKey(std::string_view key) {
    auto found = mPropertyMap.find(key);
    return found == mPropertyMap.end() ? nullptr : &found->second;
}

const Property* PropertyList::getValueForKey(std::string_view key) const {
    auto found = mPropertyMap.find(key);
    return found == mPropertyMap.end() ? nullptr : &found->second;
}

void PropertyList::removeValueForKey(std::string_view key) {
    auto found = mPropertyMap.find(key);
    if (found != mPropertyMap.end())
        mPropertyMap.erase(found);
}

const Property& PropertyList::operator[](std::string_view key) const {
    TESSARO_ASSERT(mPropertyMap.find(key) != mPropertyMap.end());
    return *getValueForKey(key);
}

std::string PropertyList::getString(std::string_view key, const std::string& missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asString() : missing;
}

bool PropertyList::getBool(std::string_view key, bool missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asBool() : missing;
}

int PropertyList::getInt(std::string_view key, int missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asInt() : missing;
}

float PropertyList::getFloat(std::string_view key, float missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asFloat() : missing;
}

Vector2 PropertyList::getVector2(std::string_view key, Vector2 missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asVector2() : missing;
}

Color PropertyList::getColor(std::string_view key, Color missing) const {
    const Property* value = getValueForKey(key);
    return value ? value->asColor() : missing;
}

}
