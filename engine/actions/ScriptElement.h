#pragma once

#include "engine/core/PropertyList.h"

#include <string>
#include <vector>

namespace Tessaro {

class XMLNodeIterator;

// An element of a layout's scripts, kept after its file is closed.
struct ScriptElement {
    std::string name;
    PropertyList attributes;
    std::vector<ScriptElement> children;

    explicit ScriptElement(const XMLNodeIterator& node);

    bool isNamed(const char* other) const;       // whatever the case of the letters
    bool getFlag(const char* attribute) const;   // "true" or "yes"
    int getInt(const char* attribute, int missing = 0) const;
};

}
