#pragma once

#include "engine/files/FileManager.h"

#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

namespace Tessaro {

// The folder of the test files. Tests run at the same time, so each process has its own.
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

// Writes a file where the game finds it, in "/scene/", and returns its path.
inline std::string gameFile(const std::string& name, const std::string& bytes) {
    const std::string file = "/scene/" + name;
    std::ofstream(gameFolder() + file, std::ios::binary) << bytes;
    if (!FileManager::getInstancePtr()->fileExists(file))   // the folder isn't known yet
        FileManager::getInstancePtr()->addFileSystemRoot(gameFolder(), 0);
    return file;
}

}
