#pragma once

#include <string>

namespace Fluvo::Downloads {

// Takes in the content pack that lies in the folder of downloads, under the name it is to have there. False,
// and nothing is touched, when there is none or the name leads elsewhere.
bool install(const std::string& name);

}
