/*
 * Lists the members of a zip file once, when it is opened, and later unpacks single members into
 * memory. The constructor records where each usable member stands in the zip's directory, and
 * readFile() jumps there instead of searching. All reads share one minizip handle, which has a
 * single current member, so they must not overlap.
 */
#include "engine/files/ZipArchive.h"

#include "engine/core/Logger.h"

#include <minizip/unzip.h>

namespace Tessaro {

namespace {

constexpr const char* kTag = "Tessaro.IO.ZipArchive";
// The format can't compress data further than this: a member that claims more is damaged or malicious.
constexpr std::uint64_t kHighestRatio = 1032;

}

void ZipArchive::Close::operator()(void* archive) const { unzClose(archive); }

ZipArchive::ZipArchive(const std::string& path) : mArchive(unzOpen64(path.c_str())) {
    if (!mArchive) {
        Logger::printf(kTag, Logger::Error, "can't open the archive %s\n", path.c_str());
        return;
    }
    for (int result = unzGoToFirstFile(mArchive.get()); result == UNZ_OK;
         result = unzGoToNextFile(mArchive.get())) {
        unz_file_info64 info;
        // minizip ends the name with a zero only if it is shorter than the buffer. The length
        // check below therefore has to come before the name is used as a key.
        char name[256];
        unz_file_pos position;
        // The ratio check divides because multiplying a huge claimed size could overflow. With 100
        // compressed bytes, a claim of up to 104231 bytes passes, since 104231 / 1032 is 100.
        if (unzGetCurrentFileInfo64(mArchive.get(), &info, name, sizeof name, nullptr, 0, nullptr, 0) !=
                UNZ_OK ||
            unzGetFilePos(mArchive.get(), &position) != UNZ_OK)
            break;
        // Skip members whose names were cut off or whose sizes are impossible.
        if (info.size_filename < sizeof name &&
            info.uncompressed_size / kHighestRatio <= info.compressed_size)
            mMembers[name] = {position.pos_in_zip_directory, position.num_of_file, info.uncompressed_size};
    }
}

std::optional<std::string> ZipArchive::readFile(const std::string& name) {
    // An archive that failed to open has no members, so its null handle is never used below.
    auto found = mMembers.find(name);
    if (found == mMembers.end()) {
        Logger::printf(kTag, Logger::Error, "openFile(%s) ERROR! File not found in archive!\n", name.c_str());
        return {};
    }
    const Member& member = found->second;
    unz_file_pos position{member.positionInDirectory, member.number};
    std::optional<std::string> bytes;
    if (unzGoToFilePos(mArchive.get(), &position) == UNZ_OK && unzOpenCurrentFile(mArchive.get()) == UNZ_OK) {
        // From here on an empty member yields an empty string, which differs from the missing
        // result of a failure.
        bytes.emplace();
        char block[1 << 16];
        int count;
        // Ends with 0 at the end of the member or a negative number on an error, so `count` is
        // checked again after the loop.
        while ((count = unzReadCurrentFile(mArchive.get(), block, sizeof block)) > 0)
            bytes->append(block, std::size_t(count));
        // Closing a member checks its checksum.
        if (unzCloseCurrentFile(mArchive.get()) != UNZ_OK || count < 0 || bytes->size() != member.size)
            bytes.reset();
    }
    if (!bytes)
        Logger::printf(kTag, Logger::Error, "%s is damaged\n", name.c_str());
    return bytes;
}

}
