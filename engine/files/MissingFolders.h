#pragma once

#include <string>

namespace Tessaro {

// While one lives, a folder that isn't there is looked for once, however many files are asked for in it. For
// those who read many and write none.
class MissingFolders {
public:
    MissingFolders();
    ~MissingFolders();
    MissingFolders(const MissingFolders&) = delete;

    static bool hasFile(const std::string& path);   // of the system; also without one
};

}
