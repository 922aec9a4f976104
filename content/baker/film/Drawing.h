#pragma once

#include "content/baker/Task.h"

#include <string>

namespace Baker {

// The text of a drawing, including all elements of other drawings that it uses: <use
// href="../Textures/rooms.svg#bath"/>. Ids from other files begin with the name of the file: "rooms-bath".
std::string withOthers(const Source& source, const std::string& drawing);

}
