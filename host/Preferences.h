#pragma once

#include <future>
#include <map>
#include <string>

namespace Host {

// Small settings by name, kept in a text file. What synchronize() wrote is there after a crash, whole; what
// was set since then is lost.
class Preferences {
public:
    explicit Preferences(std::string path);

    bool contains(const std::string& key) const { return mValues.contains(key); }
    std::string getString(const std::string& key, const std::string& missing = {}) const;
    int getInt(const std::string& key, int missing = 0) const;
    void setString(const std::string& key, const std::string& value);
    void setInt(const std::string& key, int value);
    void remove(const std::string& key);
    bool synchronize();       // false when the file can't be written; the old one then stands
    void synchronizeSoon();   // the same on a thread, for whoever can't wait for the disk

private:
    std::string _print() const;

    std::string mPath;
    std::map<std::string, std::string> mValues;
    bool mChanged = false;
    std::future<bool> mWriting;   // the last of them; each waits for the one before
};

// The game's own, in the settings folder. Don't keep the reference: a test may move to another folder.
Preferences& preferences();

}
