/*
 * Bakes tasks into files below Content/ and skips those whose name, ingredients and files are
 * unchanged since the last run. bake() sorts the tasks by a record of keys, runs the changed ones
 * on several threads and collects the paths of all files in mFiles. Cleaning up and the manifest
 * both rely on that set, so they come after it is filled. A file lock, held from constructor to
 * destructor, keeps other bakers out of the folder all the while.
 */
#include "content/baker/Bundle.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <exception>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Baker {

namespace fs = std::filesystem;

namespace {

// FNV-1a with 64 bits; the product wraps around on purpose. Passing an earlier result as `value`
// continues it over more text. Keys are stored between runs, so a change here makes all sources
// bake again.
std::uint64_t hash(const std::string& text, std::uint64_t value = 0xcbf29ce484222325) {
    for (unsigned char letter : text)
        value = (value ^ letter) * 0x100000001b3;
    return value;
}

// Writes a temporary file and then renames it, so that the file is complete at any moment, even after a
// crash.
void writeWhole(const fs::path& path, const std::string& bytes) {
    fs::create_directories(path.parent_path());
    static std::atomic<int> sDrafts;   // numbers the temporary files
    // The draft lies beside its target, because a rename replaces a file in one step only within a
    // file system. The number keeps threads from sharing a draft.
    const fs::path draft = path.string() + "." + std::to_string(sDrafts++) + ".new";
    std::ofstream file(draft, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    // Closing writes what is still buffered, so errors such as a full disk show only after it.
    file.close();
    if (!file)
        throw std::runtime_error("can't write " + path.string());
    fs::rename(draft, path);
}

}

Bundle::Bundle(const std::string& folder) : mFolder(folder) {
    fs::create_directories(mFolder + "/Content");
    // The folder must exist by now, as the lock file is created in it. O_CLOEXEC keeps started
    // programs from inheriting the descriptor and with it the lock.
    mLock = open((mFolder + "/lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    flock(mLock, LOCK_EX);
}

Bundle::~Bundle() { close(mLock); }

bool Bundle::bake(const std::vector<Task>& tasks) {
    const Record before = _readRecord();
    Record record;
    Tasks changed;
    for (const Task& task : tasks) {
        // The key covers name and ingredients, so an edited source isn't found in the record and
        // is baked again.
        const std::uint64_t key = hash(task.ingredients, hash(task.name));
        const auto found = before.find(key);
        if (found != before.end() && _hasAll(found->second))
            record.insert(*found);
        else
            changed.emplace_back(key, &task);
    }
    // Forgets outdated keys before their files are overwritten. Otherwise, if a source were
    // edited, the run interrupted and the edit undone, the old key would match again although the
    // file holds the edited version.
    if (!changed.empty())
        _writeRecord(record);   // if this run is interrupted, the next one goes on from here
    const int failures = _run(changed, record);
    const int rivals = _listFiles(record);
    // This also deletes the old manifest, which isn't in mFiles, so the new one must be written
    // afterwards. Files of a failed task go too, since it has no entry in the record.
    _removeFilesWithoutSource();
    _writeManifest();
    _writeRecord(record);
    if (!changed.empty())
        std::printf("Baked %zu of %zu sources\n", changed.size() - std::size_t(failures), tasks.size());
    return failures + rivals == 0;
}

// True for an empty list, so a task that makes no files isn't repeated.
bool Bundle::_hasAll(const std::vector<std::string>& files) const {
    return std::ranges::all_of(
        files, [&](const std::string& file) { return fs::exists(mFolder + "/Content/" + file); });
}

// Returns how many tasks have failed.
int Bundle::_run(const Tasks& tasks, Record& record) const {
    std::atomic<std::size_t> next = 0;
    std::atomic<int> failures = 0;
    std::mutex writing;
    const auto work = [&] {
        // Taking the number and counting on is one atomic step, so each task goes to exactly one
        // thread.
        for (std::size_t i; (i = next++) < tasks.size();) {
            const auto& [key, task] = tasks[i];
            try {
                // Baking happens before the lock is taken, so it runs in parallel; only writing
                // takes turns.
                const std::vector<File> files = task->bake();
                std::lock_guard lock(writing);   // protects `record`, and files that two sources make
                std::vector<std::string> paths;
                for (const File& file : files) {
                    writeWhole(mFolder + "/Content/" + file.path, file.bytes);
                    paths.push_back(file.path);
                }
                // Reached only when all files are written. A task that throws midway stays out of
                // the record and is tried again next time.
                record[key] = paths;
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s: %s\n", task->name.c_str(), error.what());
                ++failures;
            }
        }
    };
    std::vector<std::jthread> cores(std::min<std::size_t>(std::thread::hardware_concurrency(), tasks.size()));
    for (std::jthread& core : cores)
        core = std::jthread(work);
    // Without this, `failures` would be read for the return value before the threads are done.
    cores.clear();   // waits for them
    return failures;
}

// Returns how many files come from two sources. It is unknown which source wrote such a file last, so both
// leave the record, and are baked again next time.
int Bundle::_listFiles(Record& record) {
    std::map<std::string, std::uint64_t> makers;
    std::set<std::uint64_t> rivals;
    int shared = 0;
    for (const auto& [key, paths] : record)
        for (const std::string& path : paths)
            if (const auto [maker, isFirst] = makers.try_emplace(path, key); !isFirst) {
                std::fprintf(stderr, "%s comes from two sources\n", path.c_str());
                ++shared;
                rivals.insert({key, maker->second});
            }
    // Shared files are listed as well, so they stay in the folder and the manifest although their
    // sources leave the record.
    for (const auto& [path, key] : makers)
        mFiles.insert(path);
    for (const std::uint64_t key : rivals)
        record.erase(key);
    return shared;
}

// Without a file the record is empty, and everything is baked.
Bundle::Record Bundle::_readRecord() const {
    Record record;
    std::ifstream file(mFolder + "/baked.txt");
    for (std::string line; std::getline(file, line);) {
        std::istringstream fields(line);
        std::string field;
        std::getline(fields, field, '\t');
        std::vector<std::string>& paths = record[std::stoull(field, nullptr, 16)];
        while (std::getline(fields, field, '\t'))
            paths.push_back(field);
    }
    return record;
}

// One line for each task, such as "1f2e", a tab, "a.png", a tab, "b.png". Paths must therefore
// contain neither tabs nor line breaks.
void Bundle::_writeRecord(const Record& record) const {
    std::ostringstream text;
    for (const auto& [key, paths] : record) {
        text << std::hex << key;
        for (const std::string& path : paths)
            text << '\t' << path;
        text << '\n';
    }
    writeWhole(mFolder + "/baked.txt", text.str());
}

void Bundle::_removeFilesWithoutSource() const {
    // Collected first, since deleting while the iterator walks the folder could disturb it.
    // Emptied folders stay.
    std::vector<fs::path> unknown;
    for (const auto& entry : fs::recursive_directory_iterator(mFolder + "/Content"))
        if (entry.is_regular_file() &&
            !mFiles.count(entry.path().lexically_relative(mFolder + "/Content").string()))
            unknown.push_back(entry.path());
    for (const fs::path& path : unknown)
        fs::remove(path);
}

void Bundle::_writeManifest() const {
    std::string list;
    for (const std::string& path : mFiles)
        list += path + "\n";
    writeWhole(mFolder + "/Content/fileManifest.txt", list);
}

}
