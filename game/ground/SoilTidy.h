#pragma once

#include "game/ground/Grid.h"

namespace Fluvo {

class Soil;

// Removes crumbs, spikes and thin slivers of soil, and makes cracks of one cell two cells wide. Looks at the
// cells from `first` to `last`, both included. Thin walls of rock stay, unless `rockCrumbles`.
void tidySoil(Soil& soil, GridCell first, GridCell last, bool rockCrumbles);

}
