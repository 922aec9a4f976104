#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Host {

// A folder that the player's own tools copy between machines, or that several players share. Each device or
// player writes only its own file and reads the others, so nothing can be overwritten. Files that are
// incomplete, altered or foreign are ignored. Links aren't followed, and nothing in the folder is run.
class SharedFolder {
public:
    // This device's or player's file is named `own` + `ending`. Files of more than `largest` bytes are
    // ignored, and so are those beyond the first `most` files.
    SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                 std::size_t most);

    bool write(const std::string& text) const;               // replaces the whole file
    std::map<std::string, std::string> readOthers() const;   // by name, without the ending
    std::vector<std::string> getNames() const;               // of all files, without the ending; sorted
    std::string read(const std::string& name) const;         // empty if the file isn't valid
    std::string readOwn() const { return read(mOwn); }
    bool hasChanged();   // whether other files have changed; true at first; looks every two seconds at most

private:
    std::string mFolder, mOwn, mEnding;
    std::size_t mLargest, mMost;
    std::uint64_t mSeen = 0;
    double mNextLook = 0;
};

}
