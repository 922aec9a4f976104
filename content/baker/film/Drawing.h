#pragma once

#include "content/baker/Task.h"

#include <string>

namespace Baker {

// The text of a drawing with all that it takes from others: <use href="../Textures/rooms.svg#bath"/>. What
// comes from elsewhere has its file before its id, "rooms-bath".
std::string withOthers(const Source& source, const std::string& drawing);

}
