#pragma once

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

class OdwinGameViewController;

// Answers the editors' messages about files in the bundle.
namespace DeveloperFiles {

// Sends the names of a folder's files that have the ending "extension". The answer's keys are "count", "0",
// "1" ... The folder is "dir". If the message has a "FolderSize", the parts "Folder0", "Folder1" ... are
// appended to "dir", and subfolders are listed, too.
bool listFolder(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

// Sends the paths of the two files of the level "levelfile" in that folder.
bool fetchLevel(OdwinGameViewController& viewController, const Tessaro::PropertyList& message);

}

}
