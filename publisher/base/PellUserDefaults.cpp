#include "publisher/base/PellUserDefaults.h"

#include <utility>
#include <vector>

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

PellFields PellDefaultsStore::getAll(const std::string& prefix) const {
    const std::lock_guard lock(mMutex);
    PellFields found;
    for (auto entry = mValues.lower_bound(prefix); entry != mValues.end() && entry->first.starts_with(prefix);
         ++entry)
        found.insert(*entry);
    return found;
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
    mChanged.insert(key);
    if (!std::exchange(mWillWrite, true))
        mStorage.post([this] { _write(); });
}

void PellDefaultsStore::_write() {
    std::set<std::string> changed;
    std::vector<PellStore::Statement> statements;
    {
        const std::lock_guard lock(mMutex);
        mWillWrite = false;
        changed.swap(mChanged);
        for (const std::string& key : changed) {
            const PellValue& value = mValues[key];
            if (value.isNull())
                statements.push_back({"DELETE FROM defaults WHERE key = ?", {key}});
            else
                statements.push_back({"REPLACE INTO defaults VALUES (?, ?)", {key, value}});
        }
    }
    if (mStore.runTogether(statements))
        return;
    const std::lock_guard lock(mMutex);
    mChanged.merge(changed);   // the next change saves them, too
}

std::int64_t PellUserDefaults::increment(const std::string& key) {
    const std::int64_t next = get(key).getInteger() + 1;
    set(key, next);
    return next;
}
