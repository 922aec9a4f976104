#include "host/SharedFolder.h"

#include "host/Clock.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string_view>
#include <thread>
#include <utility>

namespace Host {
namespace {

namespace fs = std::filesystem;

constexpr double kLookEvery = 2;               // seconds
constexpr std::chrono::seconds kPatience(2);   // with a slow drive, when the game starts and when it ends
constexpr std::size_t kSealLength = 21;
constexpr int kMostLooks = 5000;   // later entries of the folder are ignored, in case somebody fills it

// The last line of each file. It shows that the file is complete and comes from the game.
std::string seal(std::string_view text) {
    std::uint64_t hash = 0xcbf29ce484222325;
    for (char c : text)
        hash = (hash ^ std::uint8_t(c)) * 0x100000001b3;
    char line[kSealLength + 1];
    std::snprintf(line, sizeof line, "end %016llx\n", static_cast<unsigned long long>(hash));
    return line;
}

}

struct SharedFolder::Drive {
    Drive(std::string place, std::string device, std::string end, std::size_t longest, std::size_t count)
        : folder(std::move(place)), own(std::move(device)), ending(std::move(end)), largest(longest),
          most(count) {}

    const std::string folder, own, ending;
    const std::size_t largest, most;

    std::mutex mutex;   // for all that follows
    std::condition_variable news;
    Texts texts;                       // what the thread has found
    std::string known;                 // what the game knows of its own file
    std::optional<std::string> next;   // the text to write to that file
    bool isAsked = true, hasAnswered = false, hasChanged = false;
    bool isThere = false, canWrite = true;
    bool isClosed = false, hasEnded = false;

    void run();
    bool write(const std::string& text) const;
    std::string read(const std::string& name) const;
    std::optional<Texts> readAll() const;
};

// When a drive comes back, the device's own file may hold progress that was lost on the device. So the file
// is only replaced once the game knows its text.
void SharedFolder::Drive::run() {
    std::unique_lock lock(mutex);
    for (bool isLast = false; !isLast;) {
        news.wait(lock, [this] { return isAsked || isClosed; });
        if (isClosed && !next)
            break;
        isAsked = false;
        isLast = isClosed;
        const std::optional<std::string> text = next;
        const std::string before = known;
        lock.unlock();

        std::error_code error;   // ignored: without the folder, nothing below finds or writes a file
        fs::create_directories(folder, error);
        const std::string old = text ? read(own) : "";
        const bool mayWrite = text && (old.empty() || old == before);
        const bool isWritten = mayWrite && (old == *text || write(*text));
        std::optional<Texts> found;
        if (!isLast)
            found = readAll();

        lock.lock();
        if (isWritten) {
            texts[own] = known = *text;
            if (next == text)
                next.reset();
        }
        if (found && (!isThere || texts != *found)) {
            texts = std::move(*found);
            hasChanged = true;
        }
        isThere = found.has_value();
        canWrite = isWritten || !mayWrite;
        hasAnswered = true;
        news.notify_all();
    }
    hasEnded = true;
    news.notify_all();
}

// Writes a temporary file and then renames it. The temporary file is always newly created, because another
// player could have put a link in its place.
bool SharedFolder::Drive::write(const std::string& text) const {
    const std::string path = folder + "/" + own + ending, beside = path + ".part", whole = text + seal(text);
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
std::string SharedFolder::Drive::read(const std::string& name) const {
    const int file =
        ::open((folder + "/" + name + ending).c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0)
        return {};
    std::string text;
    struct stat about = {};
    if (::fstat(file, &about) == 0 && S_ISREG(about.st_mode) && about.st_size >= off_t(kSealLength) &&
        about.st_size <= off_t(largest + kSealLength)) {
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

// Nothing if the folder can't be read. The device's own file is always among the texts.
std::optional<SharedFolder::Texts> SharedFolder::Drive::readAll() const {
    std::error_code error;
    fs::directory_iterator entry(folder, error);
    Texts found;
    int looks = kMostLooks;
    for (const fs::directory_iterator end; !error && entry != end && found.size() < most && looks-- > 0;
         entry.increment(error)) {
        const std::string file = entry->path().filename().string();
        if (!file.ends_with(ending) || file.starts_with('.'))
            continue;
        const std::string name = file.substr(0, file.size() - ending.size());
        found[name] = read(name);
    }
    if (error)
        return {};
    if (std::string text = read(own); !text.empty())
        found[own] = std::move(text);
    return found;
}

SharedFolder::SharedFolder(std::string folder, std::string own, std::string ending, std::size_t largest,
                           std::size_t most)
    : mDrive(std::make_shared<Drive>(std::move(folder), std::move(own), std::move(ending), largest, most)) {
    std::thread([drive = mDrive] { drive->run(); }).detach();
    std::unique_lock lock(mDrive->mutex);
    mDrive->news.wait_for(lock, kPatience, [this] { return mDrive->hasAnswered; });
    _take();
}

SharedFolder::~SharedFolder() {
    std::unique_lock lock(mDrive->mutex);
    mDrive->isClosed = true;
    mDrive->news.notify_all();
    mDrive->news.wait_for(lock, kPatience, [this] { return mDrive->hasEnded || !mDrive->next; });
}

void SharedFolder::_take() {
    mTexts = mDrive->texts;
    mIsKnown = mIsKnown || mDrive->isThere;
    const auto own = mTexts.find(mDrive->own);
    mDrive->known = own == mTexts.end() ? "" : own->second;
}

void SharedFolder::write(const std::string& text) {
    const std::lock_guard lock(mDrive->mutex);
    mDrive->next = text;
    mDrive->isAsked = true;
    mDrive->news.notify_all();
}

bool SharedFolder::hasChanged() {
    const std::lock_guard lock(mDrive->mutex);
    if (std::exchange(mDrive->hasChanged, false)) {
        _take();
        return true;
    }
    if (const double now = Clock::seconds(); now >= mNextLook) {
        mNextLook = now + kLookEvery;
        mDrive->isAsked = true;
        mDrive->news.notify_all();
    }
    return false;
}

bool SharedFolder::isWithinReach() const {
    const std::lock_guard lock(mDrive->mutex);
    return mDrive->isThere && mDrive->canWrite;
}

}
