/*
 * Gathers the rows that change during a frame and writes them to an SQLite file in one
 * transaction, and sends stored rows out again as messages. Rows arrive through messageRx() and
 * wait in mChanged until endFrame() has written them; a refused write leaves them there for a
 * later try. restore() goes the other way: the content's rows, replaced by the player's where both
 * exist, go out one by one before the two messages that close the reload.
 */
#include "game/data/ProgressStore.h"

#include "engine/core/Logger.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileHelper.h"
#include "game/data/CurrentLevel.h"
#include "game/data/DataTableManager.h"
#include "game/data/LevelProgress.h"
#include "host/Clock.h"

#include <filesystem>
#include <fstream>

namespace Fluvo {

namespace {

using Tessaro::BroadcastManager;
using Tessaro::DatabaseIterator;
using Tessaro::kGameMessages;
using Tessaro::PropertyList;
namespace DatabaseManager = Tessaro::DatabaseManager;

// With the log, a commit needs no answer from the disk, and a reader never finds half of one.
const char* const kLayout =
    "PRAGMA synchronous = OFF;"   // for an empty file nobody waits
    "PRAGMA journal_mode = WAL;"
    "CREATE TABLE IF NOT EXISTS Progress (TableName TEXT, RowKey TEXT, ColumnName TEXT,"
    " Value TEXT, PRIMARY KEY (TableName, RowKey, ColumnName)) WITHOUT ROWID;"
    "PRAGMA synchronous = NORMAL;"
    "SELECT COUNT(*) FROM Progress;";

ProgressStore* sInstance = nullptr;

// The log's index lies beside it, where a full disk has no room. Whoever is alone keeps it in memory.
const char* const kAlone = "PRAGMA locking_mode = EXCLUSIVE;";

// Refused by a disk that is full or can't be written, or by another program: the file itself is sound.
enum class Opening { Done, Refused, Damaged };

Opening open(const std::string& path) {
    std::ofstream(path, std::ios::app);   // makes it when it is missing
    int code = 0;
    for (const char* way : {"", kAlone}) {
        if (!DatabaseManager::openDatabase(path, kPlayerTables))
            return Opening::Refused;
        // The locking mode stands before the layout because SQLite does without the index file
        // only if the mode is exclusive before the log is first used. The count that ends the
        // script reads the table, so damage there can show now and not in the middle of a game.
        const auto failed = DatabaseManager::runScript(kPlayerTables, std::string(way) + kLayout);
        if (failed.empty())
            return Opening::Done;
        // The first failure of the last round decides: 11 or 26 becomes Damaged, any other code,
        // such as 13 for a full disk, Refused.
        code = failed[0].code;
    }
    DatabaseManager::closeDatabase(kPlayerTables);
    constexpr int kMalformed = 11, kNoDatabase = 26;   // SQLITE_CORRUPT, SQLITE_NOTADB
    return code == kMalformed || code == kNoDatabase ? Opening::Damaged : Opening::Refused;
}

}

ProgressStore::ProgressStore(const std::string& path) : MessageReceiver(kGameMessages), mPath(path) {
    sInstance = this;
    if (!_open())
        Tessaro::Logger::printf("Odwin", Tessaro::Logger::Error,
                                "%s can't be written, progress has to wait\n", path.c_str());
}

bool ProgressStore::_open() {
    const Opening opening = open(mPath);
    if (opening != Opening::Damaged)
        return opening == Opening::Done;
    Tessaro::Logger::printf("Odwin", Tessaro::Logger::Error, "%s can't be read and is put aside\n",
                            mPath.c_str());
    std::error_code error;
    // The log and its index move along, or the new file would begin beside the log of the old one.
    // A part that doesn't exist only sets the error code.
    for (const char* part : {"", "-wal", "-shm"})
        std::filesystem::rename(mPath + part, mPath + ".broken" + part, error);
    return open(mPath) == Opening::Done;
}

ProgressStore::~ProgressStore() {
    sInstance = nullptr;
    // Ends the wait after a refused write, or endFrame() could return without trying and the last
    // changes would be lost.
    mNextTry = 0;
    endFrame();
    DatabaseManager::closeDatabase(kPlayerTables);
}

void ProgressStore::_read(int database, const char* table, Rows& rows) {
    DatabaseIterator found(database,
                           std::string("SELECT TableName, RowKey, ColumnName, Value FROM ") + table);
    Rows read;
    while (found.next())
        read[{found.getStringAtIndex(0), found.getStringAtIndex(1)}].setValueForKey(
            found.getStringAtIndex(2), found.getStringAtIndex(3));
    // merge() takes over only the names that were not just read, so the later source wins by whole
    // rows: no column of the earlier one is mixed in.
    read.merge(rows);
    rows = std::move(read);
}

void ProgressStore::_readPlayer(Rows& rows) {
    if (DatabaseManager::isOpen(kPlayerTables))
        return _read(kPlayerTables, "Progress", rows);
    const auto file = Tessaro::FileHelper::readFile(mPath);
    if (file && !file->empty() && DatabaseManager::openCopy(*file, kPlayerTables))
        _read(kPlayerTables, "Progress", rows);
    // A copy must not stay open: _write() takes an open kPlayerTables for the real file, and the
    // changes would go into the copy.
    DatabaseManager::closeDatabase(kPlayerTables);
}

void ProgressStore::restore() {
    Rows rows;
    _read(kGameDatabase, "FirstRunRows", rows);
    _readPlayer(rows);   // in place of those that a new player has
    for (auto& [name, values] : rows) {
        values.setValueForKey("_tableName", name.first);
        values.setValueForKey("_key", name.second);
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kRowRestored, values);
    }
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kProgressChanged);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kProgressReloaded);
}

bool ProgressStore::messageRx(Tessaro::Message& message) {
    if (message.id != Tessaro::kRowChanged)
        return false;
    PropertyList values = message.properties;
    values.removeValueForKey("_tableName");
    values.removeValueForKey("_key");
    // A row that is saved again before the next write replaces its entry, so only its last state
    // is written.
    mChanged[{message.properties.getString("_tableName"), message.properties.getString("_key")}] = values;
    return false;   // others keep copies, too
}

void ProgressStore::endFrame() {
    constexpr double kPatience = 5;   // seconds until a full disk is asked again
    // After a refusal at second 100, calls change nothing until 105, while mChanged goes on
    // growing.
    if (mChanged.empty() || Host::Clock::seconds() < mNextTry)
        return;
    if (_write())
        mChanged.clear();
    else
        mNextTry = Host::Clock::seconds() + kPatience;
}

bool ProgressStore::_write() {
    if (!DatabaseManager::isOpen(kPlayerTables) && !_open())
        return false;
    bool written = DatabaseManager::executeQuery(kPlayerTables, "BEGIN");
    for (const auto& [name, values] : mChanged) {
        const auto& [table, key] = name;
        // A row is written whole, so its old columns go first: three values make one DELETE and
        // three INSERTs, and a column it no longer has is gone. After the first failure the
        // remaining queries are skipped.
        written = written &&
                  DatabaseManager::executeQuery(
                      kPlayerTables, "DELETE FROM Progress WHERE TableName = ? AND RowKey = ?", {table, key});
        for (const auto& [column, value] : values)
            written = written &&
                      DatabaseManager::executeQuery(kPlayerTables, "INSERT INTO Progress VALUES (?, ?, ?, ?)",
                                                    {table, key, column, value.asString()});
    }
    written = written && DatabaseManager::executeQuery(kPlayerTables, "COMMIT");
    if (!written)
        DatabaseManager::executeQuery(kPlayerTables, "ROLLBACK");
    return written;
}

void ProgressStore::clear() {
    // Changes that still wait have to go as well, or the next endFrame() would bring old progress
    // back.
    mChanged.clear();
    DatabaseManager::executeQuery(kPlayerTables, "DELETE FROM Progress");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kDropPlayerRows);
    restore();
}

void GameSettings::resetProgress() {
    currentLevel() = {};
    if (sInstance)
        sInstance->clear();
    DataTableManager* tables = DataTableManager::getInstance();
    // This comes after clear(), because achievements are loaded from tables that restore() has
    // just filled again.
    Tessaro::AchievementManager::getInstancePtr()->loadAchievements(tables->achievements,
                                                                    tables->achievementProgress);
}

}
