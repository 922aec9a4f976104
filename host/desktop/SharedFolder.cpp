#include "host/SharedFolder.h"

#include "host/Clock.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <utility>

namespace Host {
namespace {

namespace fs = std::filesystem;

constexpr double kLookEvery = 2;   // seconds
constexpr std::size_t kSealLength = 21;

std::uint64_t mix(std::uint64_t hash, std::string_view text) {
    for (char c : text)
        hash = (hash ^ std::uint8_t(c)) * 0x100000001b3;
    return hash;
}

// The last line of a file: it is whole, and ours.
std::string seal(std::string_view text) {
    char line[kSealLength + 1];
    std::snprintf(line, sizeof line, "end %016llx\n",
                  static_cast<unsigned long long>(mix(0xcbf29ce484222325, text)));
    return line;
}

}

SharedFolder::SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                           std::size_t most)
    : mFolder(std::move(folder)), mOwn(own + ending), mEnding(std::move(ending)), mLargest(largest),
      mMost(most) {}

bool SharedFolder::write(const std::string& text) const {
    std::error_code error;
    fs::create_directories(mFolder, error);
    const std::string path = mFolder + "/" + mOwn, beside = path + ".part";
    std::ofstream file(beside, std::ios::binary | std::ios::trunc);
    file << text << seal(text);
    file.close();
    if (file)
        fs::rename(beside, path, error);
    if (!file || error)
        fs::remove(beside, error);
    return file && !error;
}

std::string SharedFolder::_read(const std::string& name) const {
    std::error_code error;
    const fs::path path = mFolder + "/" + name;
    const std::size_t size =
        fs::is_regular_file(fs::symlink_status(path, error)) ? fs::file_size(path, error) : 0;
    if (error || size < kSealLength || size > mLargest + kSealLength)
        return {};
    std::string text(size, 0);
    std::ifstream file(path, std::ios::binary);
    if (!file.read(text.data(), std::streamsize(size)))
        return {};
    const std::string end = text.substr(size - kSealLength);
    text.resize(size - kSealLength);
    return end == seal(text) ? text : "";
}

std::vector<std::string> SharedFolder::_names() const {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(mFolder, error), end; !error && entry != end && names.size() < mMost;
         entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        if (name.ends_with(mEnding) && !name.starts_with('.'))
            names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

std::vector<std::string> SharedFolder::readOthers() const {
    std::vector<std::string> texts;
    for (const std::string& name : _names())
        if (std::string text; name != mOwn && !(text = _read(name)).empty())
            texts.push_back(std::move(text));
    return texts;
}

std::string SharedFolder::readOwn() const { return _read(mOwn); }

bool SharedFolder::hasChanged() {
    const double now = Clock::seconds();
    if (now < mNextLook)
        return false;
    mNextLook = now + kLookEvery;
    std::uint64_t seen = 1;
    for (const std::string& name : _names()) {
        if (name == mOwn)
            continue;
        std::error_code error;
        const fs::path path = mFolder + "/" + name;
        seen = mix(seen, name);
        seen = mix(seen, std::to_string(fs::file_size(path, error)));
        seen = mix(seen, std::to_string(fs::last_write_time(path, error).time_since_epoch().count()));
    }
    return std::exchange(mSeen, seen) != seen;
}

}
