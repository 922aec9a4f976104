#pragma once

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

class OdwinGameViewController;

// Files of the bundle that the editors ask for by message.
namespace DeveloperFiles {

// Answers with the names that have the "extension" in the folder "dir": "count", "0", "1" ...
bool listFolder(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

}

}
