#pragma once

namespace Fluvo {

constexpr const char* kVersion = "1.0";
constexpr const char* kBuildNumber = "1";
constexpr const char* kBuildDate = "2026-12-31";
constexpr const char* kBuildInfo = "desktop";

}
