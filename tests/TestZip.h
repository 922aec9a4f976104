/*
 * Writes a zip archive for tests from a map of member names to contents, creating its folder
 * first, replacing an older archive and compressing each member at level 9.
 */
#pragma once

#include <minizip/zip.h>

#include <filesystem>
#include <map>
#include <string>

inline void writeZip(const std::string& path, const std::map<std::string, std::string>& members) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    zipFile zip = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, bytes] : members) {
        zipOpenNewFileInZip(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9);
        zipWriteInFileInZip(zip, bytes.data(), unsigned(bytes.size()));
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
}
