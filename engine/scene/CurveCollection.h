#pragma once

#include "engine/core/SharedPtr.h"

#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tessaro {

class Curve;

using NamedCurves = std::vector<std::pair<std::string, SharedPtr<Curve>>>;

// Reads a curve collection of any of the three versions. With `folders`, only curves that are directly in a
// folder of such a name are kept. False if anything in the file is broken.
bool readCurveCollection(std::string_view bytes, const std::set<std::string>& folders, NamedCurves& curves);

}
