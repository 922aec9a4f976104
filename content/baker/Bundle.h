#pragma once

#include "content/baker/Task.h"

#include <cstdint>
#include <map>
#include <set>

namespace Baker {

// The folder that the game reads: Content/ with its manifest. A record beside it lists the files that each
// task has made, so that the next run bakes only what has changed.
class Bundle {
public:
    explicit Bundle(const std::string& folder);   // waits while another baker uses the folder
    ~Bundle();

    // Bakes what has changed, on all cores, and removes files whose source is gone. False if a task failed or
    // two sources make the same file.
    bool bake(const std::vector<Task>& tasks);

    const std::set<std::string>& files() const { return mFiles; }   // below Content/

private:
    using Record = std::map<std::uint64_t, std::vector<std::string>>;   // files by the key of their task
    using Tasks = std::vector<std::pair<std::uint64_t, const Task*>>;   // with their keys

    bool _hasAll(const std::vector<std::string>& files) const;
    int _run(const Tasks& tasks, Record& record) const;
    int _listFiles(Record& record);
    Record _readRecord() const;
    void _writeRecord(const Record& record) const;
    void _removeFilesWithoutSource() const;
    void _writeManifest() const;

    std::string mFolder;
    std::set<std::string> mFiles;
    int mLock = -1;
};

}
