#pragma once

#include "content/baker/Task.h"

namespace Baker {

// The text of a drawing, and in it the others of its folder that it uses: <use href="ducks.svg#tuft"/>. Their
// ids must differ.
std::string withNeighbours(const Source& source);

}
