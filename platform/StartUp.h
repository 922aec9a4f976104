#pragma once

namespace Fluvo {

class OdwinGameViewController;

// All that must stand before the first screen. The source is one table of named steps, in their order; a room
// that needs one adds a row.
namespace StartUp {

void run(OdwinGameViewController& viewController);

}

}
