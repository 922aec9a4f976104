#pragma once

#include "content/baker/Image.h"
#include "content/baker/Task.h"

#include <string>
#include <vector>

namespace Baker {

// Many pictures on one page, and the list by which the game finds them.
class Atlas {
public:
    explicit Atlas(std::string path) : mPath(std::move(path)) {}   // without an ending

    void add(const std::string& name, Image image) { mPictures.push_back({name, std::move(image)}); }
    std::string listPath() const { return mPath + ".imagelist"; }
    void write(std::vector<File>& files) const;   // nothing when it is empty

private:
    struct Picture {
        std::string name;
        Image image;
    };
    struct Layout {
        int width, height;
        std::vector<std::pair<int, int>> corners;
    };
    static Layout _layOut(const std::vector<const Picture*>& pictures, int width);

    std::string mPath;
    std::vector<Picture> mPictures;
};

}
