#pragma once

#include "content/baker/Task.h"

#include <string>

namespace Baker {

// The text of a drawing, with everything that it uses of others: <use href="../Textures/rooms.svg#bath"/>.
// Ids from other files begin with the name of the file: "rooms-bath".
std::string withOthers(const Source& source, const std::string& drawing);

}
