#pragma once

#include <future>
#include <map>
#include <set>
#include <string>

namespace Host {

// Small settings with names, stored in a text file. After a crash, the file is as the last synchronize() left
// it. If two copies of the game run, each keeps what the other has changed.
class Preferences {
public:
    explicit Preferences(std::string path);

    bool contains(const std::string& key) const { return mValues.contains(key); }
    std::string getString(const std::string& key, const std::string& missing = {}) const;
    int getInt(const std::string& key, int missing = 0) const;
    void setString(const std::string& key, const std::string& value);
    void setInt(const std::string& key, int value);
    void remove(const std::string& key);
    bool synchronize();       // false if the file can't be written; the old one then stays
    void synchronizeSoon();   // writes on another thread, and returns at once

private:
    std::string _print() const;

    std::string mPath;
    std::map<std::string, std::string> mValues;
    std::set<std::string> mOwn;   // the keys that were changed here since the last synchronize()
    bool mChanged = false;
    std::future<bool> mWriting;   // the latest write, which first waits for earlier ones
};

// The game's own preferences, in the settings folder. Don't keep the reference: it becomes invalid when a
// test changes the folders.
Preferences& preferences();

}
