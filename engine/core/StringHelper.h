#pragma once

#include "engine/core/PropertyList.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Tessaro::StringHelper {

// "a;;b;" gives "a", "", "b": a delimiter at the end opens no last piece.
std::vector<std::string> split(std::string_view text, char delimiter);
std::string toLowerCase(std::string_view text);   // bytes of ASCII only
bool startsWith(std::string_view text, std::string_view prefix);
std::string removePrefix(const std::string& text, std::string_view prefix);
bool contains(std::string_view text, std::string_view part);
bool isYes(std::string_view word);   // as files say it: "true" and "yes", also "True" and "TRUE"

// "dir/name.ext": the extension has its dot, the directory its slash. A dot anywhere counts, the last one
// wins.
std::string getExtension(std::string_view name);
std::string removeExtension(std::string_view name);
std::string changeExtension(std::string_view name, std::string_view extension);
std::string getDirectory(std::string_view path);         // "a/b" gives "a/", "b" nothing
std::string getParentDirectory(std::string_view path);   // "a/b/" and "a/b" give "a/", "b" itself
std::string dirname(std::string_view path);              // "a/b" gives "a", "b" itself
std::string basename(std::string_view path);
std::string appendPath(std::string_view directory, std::string_view relative);   // one slash between them

// Fills one-letter places: with {"name", "Ada"}, "Hello %n!" becomes "Hello Ada!". "100% sure" stays.
std::string replaceTokens(std::string_view text, const PropertyList& values);

// Takes the next character off the front of the text; 0 when the text is empty. Bytes that are no UTF-8 come
// out one at a time as U+FFFD.
std::uint32_t takeCharacter(std::string_view& text);

}
