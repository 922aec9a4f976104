#include "publisher/base/PellUserDefaults.h"

void PellDefaultsStore::load() {
    mStore.run("CREATE TABLE IF NOT EXISTS defaults (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    const PellStore::Rows rows = mStore.run("SELECT key, value FROM defaults");
    const std::lock_guard lock(mMutex);
    for (const PellFields& row : rows)
        // keeps values that were set before load(), because they are newer
        mValues.try_emplace(row.at("key").getText(), row.at("value"));
}

PellValue PellDefaultsStore::get(const std::string& key) const {
    const std::lock_guard lock(mMutex);
    const auto found = mValues.find(key);
    return found == mValues.end() ? PellValue() : found->second;
}

void PellDefaultsStore::set(const std::string& key, PellValue value) {
    const std::lock_guard lock(mMutex);
    PellValue& held = mValues[key];
    if (held == value)
        return;
    held = std::move(value);
    _change(key);
}

void PellDefaultsStore::clear(const std::string& prefix) {
    const std::lock_guard lock(mMutex);
    for (auto entry = mValues.lower_bound(prefix); entry != mValues.end() && entry->first.starts_with(prefix);
         ++entry) {
        entry->second = nullptr;
        _change(entry->first);
    }
}

void PellDefaultsStore::_change(const std::string& key) {
    if (mChanged.empty())
        mStorage.post([this] { _write(); });
    mChanged.insert(key);
}

void PellDefaultsStore::_write() {
    std::map<std::string, PellValue> changes;
    {
        const std::lock_guard lock(mMutex);
        for (const std::string& key : mChanged)
            changes[key] = mValues[key];
        mChanged.clear();
    }
    mStore.run("BEGIN IMMEDIATE");
    for (const auto& [key, value] : changes) {
        if (value.isNull())
            mStore.run("DELETE FROM defaults WHERE key = ?", {key});
        else
            mStore.run("REPLACE INTO defaults VALUES (?, ?)", {key, value});
    }
    mStore.run("COMMIT");
}

std::int64_t PellUserDefaults::increment(const std::string& key) {
    const std::int64_t next = get(key).getInteger() + 1;
    set(key, next);
    return next;
}
