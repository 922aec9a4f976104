#pragma once

#include <string>
#include <string_view>

namespace Tessaro {

// Tuning values by name, from a table that a designer edits. A variable that is mapped to a name has its
// value from then on, also when it is set anew.
namespace Tweakables {

enum Type { kString, kInt, kFloat, kVector2, kRect, kColor };

bool loadFromFile(const std::string& path);   // lines "name;type;value" below a header
void readTable(std::string_view table);
void setValue(const std::string& name, const std::string& value, Type type);

// One variable for each name and owner. The owner takes its variables back before they die.
void mapFloat(const std::string& name, float* variable, const void* owner);
void removeMappingsOfOwner(const void* owner);

}

}
