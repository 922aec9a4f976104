#pragma once

#include <map>
#include <memory>
#include <string>

namespace Host {

// A folder that the player's own tools copy between machines, or that several players share. Each device or
// player writes only its own file and reads the others, so nothing can be overwritten. Files that are
// incomplete, altered or foreign are ignored. Links aren't followed, and nothing in the folder is run.
//
// The folder may be on a slow network drive, or on one that never answers. So only a thread of its own
// touches it, and the game works with copies.
class SharedFolder {
public:
    using Texts = std::map<std::string, std::string>;

    // This device's or player's file is named `own` + `ending`. Files of more than `largest` bytes are
    // ignored, and so are those beyond the first `most` files. Reads the folder, unless that takes too long.
    SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                 std::size_t most);
    ~SharedFolder();   // writes what is still to be written, unless that takes too long
    SharedFolder(const SharedFolder&) = delete;

    // Replaces the whole file, as soon as it can, but never a text that the game doesn't know yet. After
    // hasChanged(), the game should write again, with what was new in it.
    void write(const std::string& text);

    // The texts of all files, by name without the ending. Those of invalid files are empty.
    const Texts& getTexts() const { return mTexts; }
    bool hasChanged();   // whether there are new texts, also the first ones; looks every two seconds at most
    bool isKnown() const { return mIsKnown; }   // false: the folder was out of reach until now
    bool isWithinReach() const;

private:
    struct Drive;

    void _take();

    std::shared_ptr<Drive> mDrive;   // shared with the thread, which may have to stay behind
    Texts mTexts;
    bool mIsKnown = false;
    double mNextLook = 0;
};

}
