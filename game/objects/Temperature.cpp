/*
 * Turns a word into a temperature, whatever its case, and a temperature into degrees for a drop.
 */
#include "game/objects/Temperature.h"

#include "engine/core/StringHelper.h"

namespace Fluvo {

Temperature parseTemperature(const std::string& word, Temperature otherwise) {
    // A word's index becomes the enum value, so keep both in the same order.
    static const char* const kWords[] = {"normal", "hot", "cold", "any"};
    for (int i = 0; i < 4; ++i)
        if (Tessaro::StringHelper::toLowerCase(word) == kWords[i])
            return Temperature(i);
    return otherwise;
}

float degreesOf(Temperature temperature) {
    return temperature == Temperature::Hot ? 4.0f : temperature == Temperature::Cold ? -4.0f : 0.0f;
}

}
