/*
 * Keeps settings as text in a map that is read from a file once, when the object is made. Setters
 * change only the map, note the key in mOwn and set mChanged. Saving merges the map with the
 * file's present contents and replaces the file, either at once in synchronize() or on another
 * thread in synchronizeSoon(). A failed background write comes to light in the next synchronize(),
 * which then writes again.
 */
#include "host/Preferences.h"

#include "host/Folders.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <memory>
#include <utility>

namespace Host {
namespace {

// One line for each entry: key=value, where \n, \= and \\ stand for a line break, an equals sign and a
// backslash.
std::string escaped(const std::string& text) {
    std::string result;
    for (char c : text) {
        // The equals sign is escaped in values too, although readAll() needs that only in keys.
        if (c == '\n' || c == '=' || c == '\\')
            result += '\\';
        result += c == '\n' ? 'n' : c;
    }
    return result;
}

bool writeWhole(const std::string& path, const std::string& text) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    std::size_t written = 0;
    while (written < text.size()) {
        const ssize_t count = write(file, text.data() + written, text.size() - written);
        // An interrupted write returns -1 with EINTR; it adds nothing to the count and is tried
        // again.
        if (count < 0 && errno != EINTR)
            break;
        written += count > 0 ? std::size_t(count) : 0;
    }
    // The data must reach the disk before replace() renames the file, or a crash could leave an
    // incomplete file under the final name.
    const bool isSafe = written == text.size() && fsync(file) == 0;
    // close() stands first so that it also runs after a failed write.
    return close(file) == 0 && isSafe;
}

// Writes a temporary file and then renames it, so that the file is complete at any moment. The temporary
// file's name has the process id, because two games may run at once.
bool replace(const std::string& path, const std::string& text) {
    const std::string beside = path + "." + std::to_string(getpid());
    if (writeWhole(beside, text) && std::rename(beside.c_str(), path.c_str()) == 0)
        return true;
    std::fprintf(stderr, "Can't write %s: %s\n", path.c_str(), std::strerror(errno));
    std::remove(beside.c_str());
    return false;
}

std::map<std::string, std::string> readAll(const std::string& path) {
    std::map<std::string, std::string> values;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        std::string parts[2];
        int part = 0;
        // Only the first bare equals sign divides the line: a\=b=c=d gives the key "a=b" and the
        // value "c=d". A backslash at the very end of a line is kept as it is.
        for (std::size_t i = 0; i < line.size(); ++i) {
            if (line[i] == '\\' && i + 1 < line.size())
                parts[part] += line[++i] == 'n' ? '\n' : line[i];
            else if (line[i] == '=' && part == 0)
                part = 1;
            else
                parts[part] += line[i];
        }
        // Lines without a bare equals sign are skipped, and of two lines with the same key the
        // later one counts. A file that can't be opened gives an empty map.
        if (part == 1)
            values[parts[0]] = parts[1];
    }
    return values;
}

}

Preferences::Preferences(std::string path) : mPath(std::move(path)), mValues(readAll(mPath)) {}

std::string Preferences::getString(const std::string& key, const std::string& missing) const {
    const auto found = mValues.find(key);
    return found == mValues.end() ? missing : found->second;
}

int Preferences::getInt(const std::string& key, int missing) const {
    const auto found = mValues.find(key);
    // Text that doesn't start with a number gives 0, not the value of missing.
    return found == mValues.end() ? missing : int(std::strtol(found->second.c_str(), nullptr, 10));
}

void Preferences::setString(const std::string& key, const std::string& value) {
    // isNew matters when a new key is set to an empty string: the fresh entry already equals it,
    // but the change must still be saved.
    const auto [entry, isNew] = mValues.try_emplace(key);
    if (!isNew && entry->second == value)
        return;
    entry->second = value;
    mOwn.insert(key);
    mChanged = true;
}

void Preferences::setInt(const std::string& key, int value) { setString(key, std::to_string(value)); }

void Preferences::remove(const std::string& key) {
    if (mValues.erase(key) == 0)
        return;
    // The key is noted even though it is gone, so that _print() doesn't bring it back from the
    // file.
    mOwn.insert(key);
    mChanged = true;
}

std::string Preferences::_print() const {
    std::map<std::string, std::string> values = mValues;
    // Another running game may have saved in the meantime. Its values win, except for keys changed
    // here: if the file says volume=3 and only the name was changed here, volume=3 is kept.
    for (const auto& [key, value] : readAll(mPath))
        if (!mOwn.contains(key))
            values[key] = value;
    std::string text;
    for (const auto& [key, value] : values)
        text += escaped(key) + "=" + escaped(value) + "\n";
    return text;
}

bool Preferences::synchronize() {
    // get() waits for the background write and leaves mWriting invalid, so each result is counted
    // once.
    if (mWriting.valid() && !mWriting.get())
        mChanged = true;
    // After a failure mChanged stays true and mOwn stays filled, so the next call tries again with
    // the same keys.
    mChanged = mChanged && !replace(mPath, _print());
    if (!mChanged)
        mOwn.clear();
    return !mChanged;
}

void Preferences::synchronizeSoon() {
    if (!std::exchange(mChanged, false))
        return;
    // The text is made on the calling thread, so the new thread never touches the map. Each write
    // waits for the one before it, or older text could replace newer. mOwn isn't cleared here,
    // because the outcome isn't known yet.
    mWriting = std::async(std::launch::async, [before = std::move(mWriting), path = mPath, text = _print()] {
        if (before.valid())
            before.wait();
        return replace(path, text);
    });
}

Preferences& preferences() {
    static std::string sFolder;
    static std::unique_ptr<Preferences> sPreferences;
    // A change of the settings folder replaces the object, so references from earlier calls must
    // not be used after it.
    if (!sPreferences || sFolder != folders().settings) {
        sFolder = folders().settings;
        sPreferences = std::make_unique<Preferences>(sFolder + "/preferences");
    }
    return *sPreferences;
}

}
