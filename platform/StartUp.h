#pragma once

namespace Fluvo {

class OdwinGameViewController;

// Prepares everything that the first screen needs. The steps are listed in a table in StartUp.cpp, in their
// order.
namespace StartUp {

void run(OdwinGameViewController& viewController);

}

}
