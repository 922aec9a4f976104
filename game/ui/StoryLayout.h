#pragma once

#include <string>

namespace Fluvo::StoryLayout {

// "SN_X_vexo.xml" of "SN_X.xml" while the second story is played, if there is one.
std::string find(const std::string& layout);

// The second story's own, or what stands in for it.
std::string orElse(const std::string& own, const std::string& standIn);

}
