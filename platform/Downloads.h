#pragma once

#include <string>

namespace Fluvo::Downloads {

// Installs the content pack that is in the folder of downloads, and gives its description this name. If there
// is no pack, or the name would lead out of the folder, this changes nothing and returns false.
bool install(const std::string& name);

}
