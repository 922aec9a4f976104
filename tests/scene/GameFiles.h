#pragma once

#include "engine/files/FileManager.h"

#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

namespace Tessaro {

// Writes a file of a test where the game finds it, below "/scene/", and gives its path.
// Where they lie: tests run side by side, and each program has a folder of its own.
inline const std::string& gameFolder() {
    struct Folder {
        const std::string path =
            std::filesystem::temp_directory_path() / ("scenefiles-" + std::to_string(getpid()));
        Folder() { std::filesystem::create_directories(path + "/scene"); }
        ~Folder() { std::filesystem::remove_all(path); }
    };
    static const Folder sFolder;
    return sFolder.path;
}

inline std::string gameFile(const std::string& name, const std::string& bytes) {
    const std::string file = "/scene/" + name;
    std::ofstream(gameFolder() + file, std::ios::binary) << bytes;
    if (!FileManager::getInstancePtr()->fileExists(file))   // the first one of a suite
        FileManager::getInstancePtr()->addFileSystemRoot(gameFolder(), 0);
    return file;
}

}
