#pragma once

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

class OdwinGameViewController;

// Files of the bundle that the editors ask for by message.
namespace DeveloperFiles {

// Answers with the names that have the "extension" in a folder of the bundle: "count", "0", "1" ... The
// folder is "dir", or stands in parts: "FolderSize", "Folder0", "Folder1" ... and then its folders count,
// too.
bool listFolder(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

// The two files of a level, "levelfile", there.
bool fetchLevel(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

}

}
