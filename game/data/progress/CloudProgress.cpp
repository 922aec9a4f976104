/*
 * Merges the progress of this device with that from the cloud, and writes the result as text.
 * Local tables and remote texts both go through add() into shared caches, in which flags stay set
 * and numbers never fall; serialize() turns a cache into items of the form "name:value;". What is
 * gained from a remote text is also written to the player's tables, except for levels, which stay
 * in the cache. collectLocalProgress() has to run before mergeRemoteProgress(), because apply()
 * ignores packs, collectibles and evil objects whose names the cache doesn't know yet.
 */
#include "game/data/progress/CloudProgress.h"

#include "engine/core/StringHelper.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "host/CloudStore.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <map>
#include <vector>

namespace Fluvo::CloudProgress {

using namespace Tessaro;

// The position of a name is its Key, as in caches() and flagLetters(), so all three must keep the
// same order. The names are also used to find the texts in the cloud store; a changed name no
// longer finds the old text.
const std::array<const char*, kKeyCount> kNames = {"LevelInfo",       "LevelPackInfo", "CollectibleInfo",
                                                   "AchievementInfo", "ChallengeInfo", "EvilObjectInfo"};

namespace {

// The progress of one level, achievement, lost thing ... Each key uses only some of the fields.
struct Entry {
    // In the order of flagLetters(). Levels use only the first.
    std::array<bool, 2> flags = {};
    std::uint8_t count = 0;   // of achievements: 0 to 255 for 0 to 100 %
    std::uint32_t value1 = 0;
    std::uint32_t value2 = 0;
    std::string text;
};

// Challenge ids are numbers and are sorted as such; all other names are sorted as text.
struct InOrder {
    bool numbers;
    bool operator()(const std::string& a, const std::string& b) const {
        // A shorter number is smaller, so "9" comes before "10", which plain text order would
        // reverse. This requires ids without leading zeros.
        return numbers && a.size() != b.size() ? a.size() < b.size() : a < b;
    }
};
using Cache = std::map<std::string, Entry, InOrder>;

std::array<Cache, kKeyCount>& caches() {
    // Created at the first call, so it doesn't depend on the order in which global objects are
    // initialized.
    static std::array<Cache, kKeyCount> sCaches = {Cache(InOrder{false}), Cache(InOrder{false}),
                                                   Cache(InOrder{false}), Cache(InOrder{false}),
                                                   Cache(InOrder{true}),  Cache(InOrder{false})};
    return sCaches;
}

// The letters that stand for the flags in a text: upper case if set, lower case if not.
const char* flagLetters(Key key) {
    // Levels and achievements have no letters here, because write() and read() give them formats
    // of their own.
    constexpr const char* kLetters[] = {"", "UP", "UV", "", "C", "UV"};
    return kLetters[key];
}

constexpr float kStepsPerPercent = 2.55f;
// Slightly more than 100 / 255. So 255 steps give at least 100, and int() in raiseAchievement()
// doesn't cut a complete achievement down to 99.
constexpr float kPercentPerStep = 0.3921569f;

std::uint8_t toSteps(float percent) {
    // Rounds down: 50 % becomes 127 steps, which are 49.8 % on the way back. The limits keep the
    // result within the 8 bits.
    return std::uint8_t(int(std::clamp(percent, 0.0f, 100.0f) * kStepsPerPercent));
}

DataTableManager& tables() { return *DataTableManager::getInstance(); }

std::uint32_t parseNumber(const std::string& text) {
    // Negative numbers wrap around, and write() turns them back: "-1" is stored as 4294967295 and
    // written as "-1" again. Text without a number gives 0.
    return std::uint32_t(std::strtoll(text.c_str(), nullptr, 0));   // accepts "0x1f", too
}

char flagLetter(char letter, bool set) { return set ? letter : char(letter - 'A' + 'a'); }

std::string write(Key key, const Entry& entry) {
    const auto number = [](std::uint32_t value) { return std::to_string(std::int32_t(value)); };
    if (key == kAchievementInfo)
        return std::to_string(entry.count);
    // For example "3,U,120,45,abc". read() expects the fields in this order.
    if (key == kLevelInfo)
        return std::to_string(entry.count) + "," + flagLetter('U', entry.flags[0]) + "," +
               number(entry.value1) + "," + number(entry.value2) + "," + entry.text;
    std::string value;
    // The length of `value` is the index of the next flag. With the letters "UV", a first flag
    // that is set and a second that isn't give "Uv".
    for (const char* letter = flagLetters(key); *letter; letter++)
        value += flagLetter(*letter, entry.flags[value.size()]);
    return value;
}

Entry read(Key key, const std::string& value) {
    Entry entry;
    if (key == kAchievementInfo) {
        entry.count = std::uint8_t(parseNumber(value));
    } else if (key == kLevelInfo) {
        const std::vector<std::string> fields = StringHelper::split(value, ',');
        // The first four fields are required, and without them the entry stays empty. The fifth
        // may be missing.
        if (fields.size() < 4)
            return entry;
        entry.count = std::uint8_t(parseNumber(fields[0]));
        entry.flags[0] = fields[1] == "U";
        entry.value1 = parseNumber(fields[2]);
        entry.value2 = parseNumber(fields[3]);
        if (fields.size() > 4)
            entry.text = fields[4];
    } else {
        const char* letters = flagLetters(key);
        // Stops at the shorter of the two, so flags that the text doesn't mention stay unset, and
        // extra letters are ignored.
        for (std::size_t i = 0; letters[i] && i < value.size(); i++)
            entry.flags[i] = value[i] == letters[i];
    }
    return entry;
}

struct Growth {
    bool isNew = false;
    std::array<bool, 2> flags = {};   // only those that weren't set before
    bool grown = false;
};

Growth add(Cache& cache, const std::string& name, const Entry& more) {
    // Only copies `more` if the name is new. Then all of its flags count as gained, and the cache
    // has grown even if the entry is empty.
    const auto [found, isNew] = cache.try_emplace(name, more);
    if (isNew)
        return {true, more.flags, true};
    Growth growth;
    Entry& entry = found->second;
    for (std::size_t i = 0; i < entry.flags.size(); i++)
        if (more.flags[i] && !entry.flags[i])
            entry.flags[i] = growth.flags[i] = growth.grown = true;
    // Each number is raised on its own, so the result can combine two devices: a count of 2 with a
    // value of 300, and a count of 3 with 250, become 3 and 300.
    const auto raise = [&](auto& mine, auto theirs) {
        if (theirs > mine) {
            mine = theirs;
            growth.grown = true;
        }
    };
    raise(entry.count, more.count);
    raise(entry.value1, more.value1);
    raise(entry.value2, more.value2);
    return growth;
}

// Sets these flags in the player's row, and saves the row if one of them wasn't set yet.
void raiseFlags(DataTableRow& row, const std::vector<const char*>& columns,
                const std::array<bool, 2>& flags) {
    bool changed = false;
    // flags[i] belongs to columns[i], so there can be at most two columns.
    for (std::size_t i = 0; i < columns.size(); i++)
        if (flags[i] && !row.getColumn(columns[i]).asBool()) {
            row.getColumn(columns[i]) = true;
            changed = true;
        }
    if (changed)
        row.save();
}

void unlockLevelPack(const std::string& name, const Growth& growth) {
    // Only the first flag has a column. The second one is kept in the cache and in the text.
    raiseFlags(tables().levelPackProgress.getRow(name), {"Unlocked"}, growth.flags);
}

void findCollectible(const std::string& name, const Growth& growth) {
    // The cloud knows collectibles by name, the player's table by number. Names that aren't in the
    // game database are skipped.
    DatabaseIterator found(kGameDatabase, "SELECT CollectibleID FROM CollectibleInfo WHERE Name = ?", {name});
    if (found.next())
        raiseFlags(tables().getCollectibleRow(found.getIntAtIndex(0)), {"Unlocked", "Viewed"}, growth.flags);
}

void findEvilObject(const std::string& name, const Growth& growth) {
    DatabaseIterator found(kGameDatabase, "SELECT ID FROM EvilObjectInfo WHERE Basename = ?", {name});
    if (found.next())
        raiseFlags(tables().agentProgress.getRow(found.getIntAtIndex(0)), {"Unlocked", "HasViewed"},
                   growth.flags);
}

void completeChallenge(const std::string& id, const Entry& entry) {
    // Uses the merged entry instead of the growth, so a challenge that is new to the cache is
    // completed, too.
    raiseFlags(tables().bonusProgress.getRow(id), {"Completed"}, entry.flags);
}

void raiseAchievement(const std::string& id, const Entry& entry) {
    const AchievementRecord* mine = AchievementManager::getInstancePtr()->getAchievement(id);
    // Compared in steps, because the conversion loses fractions: 50 % here and 127 steps from the
    // cloud are the same progress, although 127 steps are only 49.8 %.
    if (!mine || entry.count <= toSteps(mine->percentComplete))
        return;
    const float percent = float(entry.count) * kPercentPerStep;
    constexpr bool kNotifies = false;   // the other device has already announced the achievement
    AchievementManager::getInstancePtr()->setPercentComplete(id, int(percent), kNotifies, percent);
}

void apply(Key key, const std::string& name, const Growth& growth) {
    // After collectLocalProgress(), the cache has the packs, collectibles and evil objects of this
    // game. A name that is still new belongs to content that the game doesn't have, so there is no
    // row to change.
    const bool knewIt = !growth.isNew && (growth.flags[0] || growth.flags[1]);
    const Entry& entry = caches()[key].at(name);
    if (key == kLevelPackInfo && knewIt)
        unlockLevelPack(name, growth);
    else if (key == kCollectibleInfo && knewIt)
        findCollectible(name, growth);
    else if (key == kEvilObjectInfo && knewIt)
        findEvilObject(name, growth);
    else if (key == kChallengeInfo)
        completeChallenge(name, entry);
    else if (key == kAchievementInfo)
        raiseAchievement(name, entry);
}

// Calls `use` with the name and value of each valid item.
template <typename Use> void readItems(Key key, const std::string& text, const Use& use) {
    for (const std::string& item : StringHelper::split(text, ';')) {
        const std::vector<std::string> parts = StringHelper::split(item, ':');
        // Items without exactly one name and one value are skipped. Challenge ids are rewritten as
        // decimal numbers, so "0x1f" and "31" mean the same entry.
        if (parts.size() == 2 && !parts[1].empty())
            use(key == kChallengeInfo ? std::to_string(parseNumber(parts[0])) : parts[0],
                read(key, parts[1]));
    }
}

bool merge(Key key, const std::string& text) {
    bool grown = false;
    readItems(key, text, [&](const std::string& name, const Entry& theirs) {
        Growth growth = add(caches()[key], name, theirs);
        std::string& words = caches()[key].at(name).text;
        // Texts can't be compared by size, so a different one replaces ours, unless it is "0". For
        // a new name, add() has already copied the text.
        if (key == kLevelInfo && theirs.text != words && theirs.text != "0") {
            words = theirs.text;
            growth.grown = true;
        }
        // Has to follow add(), since apply() reads the merged entry from the cache.
        apply(key, name, growth);
        grown |= growth.grown;
    });
    return grown;
}

// What was found, unlocked or completed between two texts. An achievement that isn't complete may be mostly
// old, so it is left out.
std::string findNews(Key key, const std::string& before, const std::string& after) {
    constexpr std::uint8_t kComplete = 255;
    std::map<std::string, Entry> old;
    readItems(key, before, [&](const std::string& name, const Entry& entry) {
        // A name may occur more than once, so its flags and counts are combined. In the comparison
        // below, a name that is missing here starts out empty and counts as not yet found.
        old[name].flags[0] |= entry.flags[0];
        old[name].count = std::max(old[name].count, entry.count);
    });
    std::string news;
    // With "a:uv;" before and "a:Uv;b:uv;" after, the news is "a:Uv;". A change of only the second
    // flag isn't news.
    readItems(key, after, [&](const std::string& name, const Entry& entry) {
        if ((entry.flags[0] && !old[name].flags[0]) ||
            (entry.count == kComplete && old[name].count < kComplete))
            news += name + ":" + write(key, entry) + ";";
    });
    return news;
}

// Adds the player's flags for each row of a content table. `sql` selects the row's name, its key and the
// initial values of these flags.
bool collect(Key key, const char* sql, DataTable& progress, const std::vector<const char*>& columns) {
    bool grown = false;
    for (DatabaseIterator row(kGameDatabase, sql); row.next();) {
        DataTableRow& mine = progress.getRow(row.getStringAtIndex(1));
        Entry entry;
        // A flag is set if the player has it or if the content sets it from the start. Those
        // initial values begin at index 2 of the query, which must select one for each column.
        for (std::size_t i = 0; i < columns.size(); i++)
            entry.flags[i] = mine.getColumn(columns[i]).asBool() || row.getBoolAtIndex(int(i) + 2);
        grown |= add(caches()[key], row.getStringAtIndex(0), entry).grown;
    }
    return grown;
}

bool collectAchievements() {
    bool grown = false;
    for (const AchievementRecord& mine : AchievementManager::getInstancePtr()->getAchievements()) {
        Entry entry;
        entry.count = toSteps(mine.percentComplete);
        grown |= add(caches()[kAchievementInfo], mine.id, entry).grown;
    }
    return grown;
}

}

// Returns true if the caches gained anything. The results are joined with |= because || would skip
// the remaining tables after the first that has grown. Levels aren't collected here.
bool collectLocalProgress() {
    bool grown = collect(kLevelPackInfo, "SELECT PackName, PackName, Unlocked FROM LevelPackInfo",
                         tables().levelPackProgress, {"Unlocked"});
    grown |= collectAchievements();
    grown |= collect(kCollectibleInfo, "SELECT Name, CollectibleID, 0, 0 FROM CollectibleInfo",
                     tables().collectibles, {"Unlocked", "Viewed"});
    grown |= collect(kChallengeInfo, "SELECT ID, ID, Completed FROM VexoChallengeInfo",
                     tables().bonusProgress, {"Completed"});
    grown |= collect(kEvilObjectInfo, "SELECT Basename, ID, Unlocked, HasViewed FROM EvilObjectInfo",
                     tables().agentProgress, {"Unlocked", "HasViewed"});
    return grown;
}

Texts getRemoteProgress() {
    Texts texts;
    for (std::size_t key = 0; key < kKeyCount; key++) {
        const auto [before, after] = Host::CloudStore::getChange(kNames[key]);
        // The news is appended to the current text, so what was gained in the last change counts
        // even if the current text lacks it. Names that occur twice are combined by add().
        texts[key] = Host::CloudStore::get(kNames[key]) + findNews(Key(key), before, after);
    }
    return texts;
}

bool mergeRemoteProgress(const Texts& texts) {
    constexpr Key kOrder[] = {kLevelPackInfo,   kLevelInfo,     kAchievementInfo,
                              kCollectibleInfo, kChallengeInfo, kEvilObjectInfo};
    bool grown = false;
    // As |= always evaluates merge(), each key is merged even if an earlier one has grown.
    for (Key key : kOrder)
        grown |= merge(key, texts[key]);
    return grown;
}

// The cache is sorted, so equal progress gives equal text, whatever the order in which it was
// merged. Names must not contain ':' or ';', or readItems() would split them.
std::string serialize(Key key) {
    std::string text;
    for (const auto& [name, entry] : caches()[key])
        text += name + ":" + write(key, entry) + ";";
    return text;
}

// Afterwards, local progress has to be collected again before remote texts are merged.
void clearProgressCaches() {
    for (Cache& cache : caches())
        cache.clear();
}

}
