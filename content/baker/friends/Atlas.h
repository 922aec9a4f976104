#pragma once

#include "content/baker/Image.h"
#include "content/baker/Task.h"

#include <string>
#include <vector>

namespace Baker {

// Puts many pictures on a few pages, and lists them for the game.
class Atlas {
public:
    explicit Atlas(std::string path) : mPath(std::move(path)) {}   // without an ending

    void add(const std::string& name, Image image) { mPictures.push_back({name, std::move(image)}); }
    std::string listPath() const { return mPath + ".imagelist"; }
    void write(std::vector<File>& files) const;   // writes nothing if there are no pictures

private:
    struct Picture {
        std::string name;
        Image image;
    };
    struct Page {
        int width, height;
        std::vector<const Picture*> pictures;
        std::vector<std::pair<int, int>> corners;
    };
    static Page _layOut(std::vector<const Picture*> pictures, int width);
    std::vector<Page> _layOutPages() const;

    std::string mPath;
    std::vector<Picture> mPictures;
};

}
