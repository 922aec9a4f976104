#pragma once

#include "host/Picture.h"

#include <string>
#include <vector>

// Many small pictures on one, to look through what a change did to every screen.
class ContactSheet {
public:
    void add(const Host::Picture& picture);   // at half its size
    bool save(const std::string& path);       // and begins a new one

private:
    std::vector<Host::Picture> mPictures;   // all as large as the first
};
