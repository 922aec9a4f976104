#pragma once

#include <string>

namespace Fluvo {

constexpr const char* kVersion = "1.0";
constexpr const char* kBuildNumber = "1";
constexpr const char* kBuildDate = "2026-12-31";
constexpr const char* kBuildInfo = "desktop";

bool isOlder(const std::string& version, const std::string& than);   // "1.9" than "1.10"

}
