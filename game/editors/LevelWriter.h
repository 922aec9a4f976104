#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"

#include <string>
#include <vector>

namespace Fluvo {

struct LevelFile;

// Writes the files that LevelFile reads, and elements that other files use, too. Reading a file that was
// written here, and writing it again, changes no byte.
namespace LevelWriter {

std::string toFixedString(int digits, float value);           // `digits` after the decimal point
std::string vector2ToString(const Tessaro::Vector2& place);   // the format for points of paths

Tessaro::XmlElement toElement(const Tessaro::PropertyList& properties,
                              const std::string& name = "Properties");
Tessaro::XmlElement toElement(const LevelFile& level);

// For levels without challenges: returns three challenges that list all possible rules, to be filled in.
Tessaro::XmlElement makeEmptyChallenges();

}

}
