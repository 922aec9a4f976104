#pragma once

#include "game/ground/Grid.h"

namespace Fluvo {

class Soil;

// Clears away what a finger would: crumbs, spikes and thin slivers fall, cracks of one cell become two wide.
// Looks at the cells from `first` to `last`, both included.
void tidySoil(Soil& soil, GridCell first, GridCell last);

}
