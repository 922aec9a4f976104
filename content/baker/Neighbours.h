#pragma once

#include "content/baker/Task.h"

namespace Baker {

// The text of a drawing, including other drawings in its folder that it uses: <use href="ducks.svg#tuft"/>.
// No id may occur in two of these drawings.
std::string withNeighbours(const Source& source);

}
