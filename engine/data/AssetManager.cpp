#include "engine/data/AssetManager.h"

#include <unordered_map>

namespace Tessaro::AssetManager {

namespace {

std::unordered_map<std::uint32_t, std::string> sPaths;

}

void addAsset(const std::string& path) { sPaths[idOf(path)] = path; }

const std::string& getPathForId(std::uint32_t id) {
    static const std::string sNothing;
    auto found = sPaths.find(id);
    return found == sPaths.end() ? sNothing : found->second;
}

}
