#pragma once

#include <optional>
#include <string>

// The number of a screen by its name in game/ui/ScreenIds.h, such as "kScreenGame".
std::optional<int> findScreenId(const std::string& name);
