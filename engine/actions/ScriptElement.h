#pragma once

#include "engine/core/PropertyList.h"

#include <string>
#include <vector>

namespace Tessaro {

class XMLNodeIterator;

// A copy of an element of a layout's scripts. It outlives the XML document.
struct ScriptElement {
    std::string name;
    PropertyList attributes;
    std::vector<ScriptElement> children;

    explicit ScriptElement(const XMLNodeIterator& node);

    bool isNamed(const char* other) const;       // ignores upper and lower case
    bool getFlag(const char* attribute) const;   // "true" or "yes"
    int getInt(const char* attribute, int missing = 0) const;
};

}
