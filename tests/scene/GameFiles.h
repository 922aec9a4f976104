#pragma once

#include "engine/files/FileManager.h"

#include <filesystem>
#include <fstream>
#include <string>

namespace Tessaro {

// Writes a file of a test where the game finds it, below "/scene/", and gives its path.
inline std::string gameFile(const std::string& name, const std::string& bytes) {
    static const bool sMounted = [] {
        std::filesystem::create_directories("scenefiles/scene");
        FileManager::getInstancePtr()->addFileSystemRoot("scenefiles", 0);
        return true;
    }();
    (void)sMounted;
    std::ofstream("scenefiles/scene/" + name, std::ios::binary) << bytes;
    return "/scene/" + name;
}

}
