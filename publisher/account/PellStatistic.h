#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// How a statistic takes a new value: it keeps the largest ("Max", and every unknown type), the smallest
// ("Min") or the last one ("Replace"), or adds them up ("Add"). Null stands for no value. If the type is
// null, nothing changes.
namespace PellStatistic {

bool betterThan(const PellValue& old, const PellValue& value, const PellValue& type);
PellValue update(const PellValue& old, const PellValue& value, const PellValue& type);
bool isType(const PellValue& type, const char* name);   // ignores case

}
