#include "engine/files/FileHelper.h"

#include "engine/core/Logger.h"
#include "host/Device.h"

#include <cstdio>
#include <filesystem>

namespace Tessaro::FileHelper {

std::optional<std::string> readFile(const std::string& path) {
    std::error_code error;
    std::uintmax_t size = std::filesystem::file_size(path, error);   // fails for what is no plain file
    std::FILE* file = error ? nullptr : std::fopen(path.c_str(), "rb");
    if (!file)
        return {};
    std::string bytes(size, '\0');
    bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
    std::fclose(file);
    return bytes;
}

bool writeFile(const std::string& path, std::string_view bytes) {
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    const std::string draft = path + "." + Host::Device::newIdentifier();   // two games may write at once
    std::FILE* file = std::fopen(draft.c_str(), "wb");
    bool written = file && std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    if (file && std::fclose(file) != 0)
        written = false;
    if (written)
        std::filesystem::rename(draft, path, error);
    if (written && !error)
        return true;
    std::filesystem::remove(draft, error);
    Logger::printf("Tessaro", Logger::Error, "can't write %s\n", path.c_str());
    return false;
}

}
