#pragma once

#include "host/Picture.h"

#include <string>
#include <vector>

// Puts many small pictures into one image, to check how a change affects every screen.
class ContactSheet {
public:
    void add(const Host::Picture& picture);   // at half its size
    bool save(const std::string& path);       // and starts a new sheet

private:
    std::vector<Host::Picture> mPictures;   // all as large as the first
};
