#pragma once

#include <string>
#include <string_view>

namespace Tessaro {

// Named tuning values from a table that designers edit. A variable that is mapped to a name gets its value at
// once, and again whenever the value changes.
namespace Tweakables {

enum Type { kString, kInt, kFloat, kVector2, kRect, kColor };

bool loadFromFile(const std::string& path);   // lines "name;type;value" below a header
void readTable(std::string_view table);
void setValue(const std::string& name, const std::string& value, Type type);

// Each owner can map one variable to a name. It must remove its mappings before the variable is destroyed.
void mapFloat(const std::string& name, float* variable, const void* owner);
void removeMappingsOfOwner(const void* owner);

}

}
