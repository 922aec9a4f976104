#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Baker {

struct File {
    std::string path;   // below Content/
    std::string bytes;
};

// One thing to bake. It is baked again when its ingredients have changed: the text of its sources and of the
// code that bakes it.
struct Task {
    std::string name;
    std::string ingredients;
    std::function<std::vector<File>()> bake;
};

// A file below content/.
struct Source {
    std::string root;   // content/
    std::string path;   // relative to `root`: "Fluvo/Textures/white.svg"
    std::string bytes;

    std::string folder() const;                              // "Fluvo/Textures/"
    std::string pathWithout(const std::string& end) const;   // "Fluvo/Textures/white"
    std::string neighbour(const std::string& name) const;    // the bytes of a file in the same folder
};

std::string readFile(const std::string& path);   // empty if there is none

}
