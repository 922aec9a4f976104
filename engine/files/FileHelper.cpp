#include "engine/files/FileHelper.h"

#include "engine/core/Logger.h"
#include "host/Device.h"

#include <cstdio>
#include <filesystem>

namespace Tessaro::FileHelper {

std::optional<std::string> readFile(const std::string& path) {
    std::error_code error;
    std::uintmax_t size = std::filesystem::file_size(path, error);   // also fails if it isn't a regular file
    std::FILE* file = error ? nullptr : std::fopen(path.c_str(), "rb");
    if (!file)
        return {};
    // The file may have been replaced by a longer one since its size was read.
    std::string bytes(size + 1, '\0');
    std::size_t count = 0;
    while ((count += std::fread(&bytes[count], 1, bytes.size() - count, file)) == bytes.size())
        bytes.resize(2 * bytes.size());
    bytes.resize(count);
    const bool isWhole = !std::ferror(file);
    std::fclose(file);
    return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
}

bool writeFile(const std::string& path, std::string_view bytes) {
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    // A unique temporary name, since two running games may write the same file.
    const std::string draft = path + "." + Host::Device::newIdentifier();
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
