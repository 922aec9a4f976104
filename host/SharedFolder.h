#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Host {

// A folder that the player's own tools carry between machines, or that several players share. Each writes a
// file of his own, and reads those of the others: nobody can overwrite anybody. What is half carried, altered
// or not ours is passed over until it is whole; nothing in the folder is followed or run.
class SharedFolder {
public:
    // Files are called `own` + ending. Larger ones than `largest` bytes are not read, nor more than `most`.
    SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                 std::size_t most);

    bool write(const std::string& text) const;               // whole, in place of the one before
    std::map<std::string, std::string> readOthers() const;   // by their names, without the ending
    std::vector<std::string> getNames() const;               // of all, in their order
    std::string read(const std::string& name) const;         // empty when it isn't whole
    std::string readOwn() const { return read(mOwn); }
    bool hasChanged();   // since it was asked last; looks every few seconds at most

private:
    std::string mFolder, mOwn, mEnding;
    std::size_t mLargest, mMost;
    std::uint64_t mSeen = 0;
    double mNextLook = 0;
};

}
