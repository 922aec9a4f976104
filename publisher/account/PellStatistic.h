#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// How a statistic combines its value with a new one: it keeps the largest ("Max", and every unknown type),
// the smallest ("Min") or the last one ("Replace"), or adds them up ("Add"). A null value means that there is
// none yet. If the type is null, the old value stays.
namespace PellStatistic {

// Whether `value` is smaller ("Min"), different ("Replace") or larger (all other types) than `old`.
bool betterThan(const PellValue& old, const PellValue& value, const PellValue& type);
PellValue update(const PellValue& old, const PellValue& value, const PellValue& type);
bool isType(const PellValue& type, const char* name);   // ignores case

}
