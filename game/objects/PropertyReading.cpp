/*
 * Builds numbered property keys and splits property texts at white space into lists.
 */
#include "game/objects/PropertyReading.h"

#include <sstream>

namespace Fluvo {

namespace {

template <class T> std::vector<T> readAll(const std::string& text) {
    std::istringstream stream(text);
    std::vector<T> found;
    // Stops at the first item that doesn't fit the type: as numbers, "3 5 x 8" gives 3 and 5.
    for (T item; stream >> item;)
        found.push_back(item);
    return found;
}

}

std::string numbered(const char* key, int number) { return key + std::to_string(number); }

std::vector<std::string> readWords(const Tessaro::PropertyList& properties, const char* key) {
    return readAll<std::string>(properties.getString(key));
}

std::vector<int> readNumbers(const Tessaro::PropertyList& properties, const char* key) {
    return readAll<int>(properties.getString(key));
}

}
