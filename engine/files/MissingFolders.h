#pragma once

#include <string>

namespace Tessaro {

// While an instance exists, each missing folder is looked up only once, however many files are asked for in
// it. For code that reads many files and writes none.
class MissingFolders {
public:
    MissingFolders();
    ~MissingFolders();
    MissingFolders(const MissingFolders&) = delete;

    static bool hasFile(const std::string& path);   // takes a real path; also works without an instance
};

}
