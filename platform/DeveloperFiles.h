#pragma once

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

class OdwinGameViewController;

// Answers the editors' messages about files in the bundle.
namespace DeveloperFiles {

// Lists the files with the ending "extension" in the folder "dir". The answer has their number as "count" and
// their names as "0", "1" ... If the message has a "FolderSize", that many parts, "Folder0", "Folder1" ...,
// are appended to "dir", and subfolders are listed, too.
bool listFolder(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

// Sends the paths of the two files of the level "levelfile", which is in the folder "dir".
bool fetchLevel(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

}

}
