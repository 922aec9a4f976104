#pragma once

#include "content/baker/Image.h"
#include "content/baker/Task.h"

#include <string>
#include <vector>

namespace Baker {

// Many pictures on one page, and the list by which the game finds them.
class Atlas {
public:
    void add(const std::string& name, Image image) { mPictures.push_back({name, std::move(image)}); }

    // `path` without an ending gets ".webp" and ".imagelist"; pictures are drawn at `drawScale` of their
    // pixels.
    std::vector<File> files(const std::string& path, double drawScale) const;

private:
    struct Picture {
        std::string name;
        Image image;
    };
    std::vector<Picture> mPictures;
};

}
