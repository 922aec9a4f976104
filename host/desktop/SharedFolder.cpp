#include "host/SharedFolder.h"

#include "host/Clock.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <utility>

namespace Host {
namespace {

namespace fs = std::filesystem;

constexpr double kLookEvery = 2;   // seconds
constexpr std::size_t kSealLength = 21;
constexpr int kMostLooks = 5000;   // later entries of the folder are ignored, in case somebody fills it

std::uint64_t mix(std::uint64_t hash, std::string_view text) {
    for (char c : text)
        hash = (hash ^ std::uint8_t(c)) * 0x100000001b3;
    return hash;
}

// The last line of each file. It shows that the file is complete and comes from the game.
std::string seal(std::string_view text) {
    char line[kSealLength + 1];
    std::snprintf(line, sizeof line, "end %016llx\n",
                  static_cast<unsigned long long>(mix(0xcbf29ce484222325, text)));
    return line;
}

}

SharedFolder::SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                           std::size_t most)
    : mFolder(std::move(folder)), mOwn(std::move(own)), mEnding(std::move(ending)), mLargest(largest),
      mMost(most) {}

// Writes a temporary file and then renames it. The temporary file is always newly created, because another
// player could have put a link in its place.
bool SharedFolder::write(const std::string& text) const {
    std::error_code error;
    fs::create_directories(mFolder, error);
    const std::string path = mFolder + "/" + mOwn + mEnding, beside = path + ".part",
                      whole = text + seal(text);
    ::unlink(beside.c_str());
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
    if (file < 0)
        return false;
    const bool isWritten = ::write(file, whole.data(), whole.size()) == ssize_t(whole.size());
    if (::close(file) == 0 && isWritten && ::rename(beside.c_str(), path.c_str()) == 0)
        return true;
    ::unlink(beside.c_str());
    return false;
}

// Doesn't follow links and doesn't wait, because somebody may have put a link or a pipe in the place of the
// file.
std::string SharedFolder::read(const std::string& name) const {
    const int file =
        ::open((mFolder + "/" + name + mEnding).c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0)
        return {};
    std::string text;
    struct stat about = {};
    if (::fstat(file, &about) == 0 && S_ISREG(about.st_mode) && about.st_size >= off_t(kSealLength) &&
        about.st_size <= off_t(mLargest + kSealLength)) {
        text.resize(std::size_t(about.st_size));
        if (::read(file, text.data(), text.size()) != about.st_size)
            text.clear();
    }
    ::close(file);
    if (text.empty())
        return {};
    const std::string end = text.substr(text.size() - kSealLength);
    text.resize(text.size() - kSealLength);
    return end == seal(text) ? text : "";
}

std::vector<std::string> SharedFolder::getNames() const {
    std::vector<std::string> names;
    std::error_code error;
    int looks = kMostLooks;
    for (fs::directory_iterator entry(mFolder, error), end;
         !error && entry != end && names.size() < mMost && looks-- > 0; entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        if (name.ends_with(mEnding) && !name.starts_with('.'))
            names.push_back(name.substr(0, name.size() - mEnding.size()));
    }
    std::ranges::sort(names);
    return names;
}

std::map<std::string, std::string> SharedFolder::readOthers() const {
    std::map<std::string, std::string> texts;
    for (const std::string& name : getNames())
        if (std::string text; name != mOwn && !(text = read(name)).empty())
            texts[name] = std::move(text);
    return texts;
}

bool SharedFolder::hasChanged() {
    const double now = Clock::seconds();
    if (now < mNextLook)
        return false;
    mNextLook = now + kLookEvery;
    std::uint64_t seen = 1;
    for (const std::string& name : getNames()) {
        if (name == mOwn)
            continue;
        std::error_code error;
        const fs::path path = mFolder + "/" + name + mEnding;
        seen = mix(seen, name);
        seen = mix(seen, std::to_string(fs::file_size(path, error)));
        seen = mix(seen, std::to_string(fs::last_write_time(path, error).time_since_epoch().count()));
    }
    return std::exchange(mSeen, seen) != seen;
}

}
