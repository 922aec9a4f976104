#pragma once

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

class OdwinGameViewController;

// Answers the editors' messages about files in the bundle.
namespace DeveloperFiles {

// Sends the names of all files in a folder that have the "extension": "count", "0", "1" ... The folder is
// "dir", followed by the parts "Folder0", "Folder1" ..., if there is a "FolderSize". In that case, its
// subfolders are listed, too.
bool listFolder(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

// Sends the paths of the two files of the level "levelfile" in that folder.
bool fetchLevel(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

}

}
