/*
 * Merges a new value into an old one by the rule that the type's name selects. Sums are handled in
 * update() itself, and the other types go through betterThan().
 */
#include "publisher/account/PellStatistic.h"

#include <strings.h>

#include <limits>

namespace PellStatistic {

bool isType(const PellValue& type, const char* name) { return strcasecmp(type.getText().c_str(), name) == 0; }

bool betterThan(const PellValue& old, const PellValue& value, const PellValue& type) {
    if (value.isNull() || type.isNull())
        return false;
    if (old.isNull())
        return true;
    const std::int64_t before = old.getInteger(), now = value.getInteger();
    // An equal value isn't better under any type.
    return isType(type, "Min") ? now < before : isType(type, "Replace") ? now != before : now > before;
}

PellValue update(const PellValue& old, const PellValue& value, const PellValue& type) {
    if (value.isNull() || type.isNull() || old.isNull())
        return type.isNull() || value.isNull() ? old : value;
    if (!isType(type, "Add"))
        return betterThan(old, value, type) ? value : old;
    std::int64_t sum = 0;
    // A sum overflows only if both numbers have the same sign, so the sign of the new one tells at
    // which limit to stop.
    if (__builtin_add_overflow(old.getInteger(), value.getInteger(), &sum))
        return value.getInteger() > 0 ? std::numeric_limits<std::int64_t>::max()
                                      : std::numeric_limits<std::int64_t>::min();
    return sum;
}

}
