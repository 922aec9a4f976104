#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"

#include <string>
#include <vector>

namespace Fluvo {

struct LevelFile;

// Writes what LevelFile reads, and the parts that other files have in common with it. All of it can be read
// by people, and reading and writing it again changes no byte.
namespace LevelWriter {

std::string toFixedString(int digits, float value);           // behind the point
std::string vector2ToString(const Tessaro::Vector2& place);   // of paths

Tessaro::XmlElement toElement(const Tessaro::PropertyList& properties,
                              const std::string& name = "Properties");
Tessaro::XmlElement toElement(const LevelFile& level);

// What a level without challenges gets: three of them, with all the rules that there are, to be filled in.
Tessaro::XmlElement makeEmptyChallenges();

}

}
