#pragma once

#include <string>

namespace Fluvo::Downloads {

// Installs the content pack in the folder of downloads, and renames its description to
// "archive_desc-NAME.xml". If there is no pack, or the name could lead out of the folder, this changes
// nothing and returns false.
bool install(const std::string& name);

}
