#pragma once

#include "engine/core/PropertyList.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Tessaro::StringHelper {

// "a;;b;" gives "a", "", "b": a delimiter at the end adds no empty piece.
std::vector<std::string> split(std::string_view text, char delimiter);
std::string toLowerCase(std::string_view text);   // changes ASCII letters only
bool startsWith(std::string_view text, std::string_view prefix);
std::string removePrefix(const std::string& text, std::string_view prefix);
bool contains(std::string_view text, std::string_view part);
bool isYes(std::string_view word);   // "true" or "yes", also "True" or "TRUE"

// An extension starts at the last dot of the path, even if that dot is in a folder's name. A directory ends
// with its slash.
std::string getExtension(std::string_view name);
std::string removeExtension(std::string_view name);
std::string changeExtension(std::string_view name, std::string_view extension);
std::string getDirectory(std::string_view path);         // "a/b" gives "a/", "b" gives ""
std::string getParentDirectory(std::string_view path);   // "a/b/" and "a/b" give "a/", "b" gives "b"
std::string dirname(std::string_view path);              // "a/b" gives "a", "b" gives "b"
std::string basename(std::string_view path);
std::string appendPath(std::string_view directory, std::string_view relative);   // joins them with one slash

// Replaces "%n" by the value whose key begins with n: with {"name", "Ada"}, "Hello %n!" becomes "Hello Ada!".
// "100% sure" stays as it is.
std::string replaceTokens(std::string_view text, const PropertyList& values);

// Removes the first character of the text and returns it; 0 if the text is empty. Each byte that isn't valid
// UTF-8 gives U+FFFD.
std::uint32_t takeCharacter(std::string_view& text);

}
