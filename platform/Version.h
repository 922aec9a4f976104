#pragma once

#include <string>

namespace Fluvo {

constexpr const char* kVersion = "1.0";   // only digits and dots: it is compared with "minimumversion"
extern const char* const kBuildNumber;    // the number of commits; 0 if it wasn't built from a git folder
extern const char* const kBuildDate;      // of the last commit; without git, of the build
constexpr const char* kBuildInfo = "desktop";

bool isOlder(const std::string& version, const std::string& than);   // "1.9" is older than "1.10"

}
