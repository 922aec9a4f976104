/*
 * Reads whole files as bytes and derives names and neighbouring files from the path of a source.
 */
#include "content/baker/Task.h"

#include <fstream>
#include <iterator>

namespace Baker {

std::string readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Without a slash, rfind() gives npos, and npos + 1 is 0: the folder is empty.
std::string Source::folder() const { return path.substr(0, path.rfind('/') + 1); }
std::string Source::pathWithout(const std::string& end) const {
    return path.substr(0, path.size() - end.size());
}
std::string Source::neighbour(const std::string& name) const {
    return readFile(root + "/" + folder() + name);
}

}
