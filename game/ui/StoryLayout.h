#pragma once

#include <string>

namespace Fluvo::StoryLayout {

// Returns "SN_X_vexo.xml" for "SN_X.xml" if the second story is being played and that file exists, else
// `layout`.
std::string find(const std::string& layout);

// `own` if the file exists, else `standIn`.
std::string orElse(const std::string& own, const std::string& standIn);

}
