#pragma once

#include "publisher/base/PellQueue.h"
#include "publisher/base/PellStore.h"

#include <map>
#include <mutex>
#include <set>
#include <string>

// Values with names, which are kept in the database. Any thread may read and write them. The storage thread
// saves all changes of one task in a single transaction. If that fails, because the disk is full, it tries
// again with the next change.
class PellDefaultsStore {
public:
    PellDefaultsStore(PellQueue& storage, PellStore& store) : mStorage(storage), mStore(store) {}

    void load();   // on the storage thread; before that, get() returns null
    PellValue get(const std::string& key) const;
    void set(const std::string& key, PellValue value);   // null removes it
    PellFields getAll(const std::string& prefix) const;
    void clear(const std::string& prefix);

private:
    void _change(const std::string& key);   // the caller holds the mutex
    void _write();

    PellQueue& mStorage;
    PellStore& mStore;
    mutable std::mutex mMutex;
    std::map<std::string, PellValue> mValues;
    std::set<std::string> mChanged;   // keys whose values aren't saved yet
    bool mWillWrite = false;
};

// The values whose keys have a certain prefix.
class PellUserDefaults {
public:
    PellUserDefaults(PellDefaultsStore& all, std::string prefix) : mAll(all), mPrefix(std::move(prefix)) {}

    PellValue get(const std::string& key) const { return mAll.get(mPrefix + key); }
    void set(const std::string& key, PellValue value) { mAll.set(mPrefix + key, std::move(value)); }
    void remove(const std::string& key) { set(key, nullptr); }
    std::int64_t increment(const std::string& key);              // returns the new value; the first is 1
    PellFields getAll() const { return mAll.getAll(mPrefix); }   // the keys begin with the prefix
    void clearAll() { mAll.clear(mPrefix); }

private:
    PellDefaultsStore& mAll;
    std::string mPrefix;
};
