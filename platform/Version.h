#pragma once

#include <string>

namespace Fluvo {

constexpr const char* kVersion = "1.0";   // a plain number: "minimumversion" is compared with it
extern const char* const kBuildNumber;   // how many commits led to it; 0 if it wasn't built from a git folder
extern const char* const kBuildDate;     // of its last commit, or else the day of the build
constexpr const char* kBuildInfo = "desktop";

bool isOlder(const std::string& version, const std::string& than);   // "1.9" than "1.10"

}
