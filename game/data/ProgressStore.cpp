#include "game/data/ProgressStore.h"

#include "engine/core/Logger.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileHelper.h"
#include "game/data/CurrentLevel.h"
#include "game/data/DataTableManager.h"
#include "game/data/LevelProgress.h"

#include <filesystem>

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

bool open(const std::string& path) {
    if (!std::filesystem::exists(path))
        Tessaro::FileHelper::writeFile(path, "");
    return DatabaseManager::openDatabase(path, kPlayerTables) &&
           DatabaseManager::runScript(kPlayerTables, kLayout).empty();
}

}

ProgressStore::ProgressStore(const std::string& path) : MessageReceiver(kGameMessages) {
    sInstance = this;
    if (open(path))
        return;
    DatabaseManager::closeDatabase(kPlayerTables);
    Tessaro::Logger::printf("Odwin", Tessaro::Logger::Error, "%s can't be read and is put aside\n",
                            path.c_str());
    std::error_code error;
    for (const char* part : {"", "-wal", "-shm"})
        std::filesystem::rename(path + part, path + ".broken" + part, error);
    open(path);
}

ProgressStore::~ProgressStore() {
    sInstance = nullptr;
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
    read.merge(rows);
    rows = std::move(read);
}

void ProgressStore::restore() {
    Rows rows;
    _read(kGameDatabase, "FirstRunRows", rows);
    _read(kPlayerTables, "Progress", rows);   // in place of those that a new player has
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
    mChanged[{message.properties.getString("_tableName"), message.properties.getString("_key")}] = values;
    return false;   // others keep copies, too
}

void ProgressStore::endFrame() {
    if (mChanged.empty())
        return;
    bool written = DatabaseManager::executeQuery(kPlayerTables, "BEGIN");
    for (const auto& [name, values] : mChanged) {
        const auto& [table, key] = name;
        written = written &&
                  DatabaseManager::executeQuery(
                      kPlayerTables, "DELETE FROM Progress WHERE TableName = ? AND RowKey = ?", {table, key});
        for (const auto& [column, value] : values)
            written = written &&
                      DatabaseManager::executeQuery(kPlayerTables, "INSERT INTO Progress VALUES (?, ?, ?, ?)",
                                                    {table, key, column, value.asString()});
    }
    // What could not be written, on a full disk, is tried again with the next frame.
    if (written && DatabaseManager::executeQuery(kPlayerTables, "COMMIT"))
        mChanged.clear();
    else
        DatabaseManager::executeQuery(kPlayerTables, "ROLLBACK");
}

void ProgressStore::clear() {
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
    Tessaro::AchievementManager::getInstancePtr()->loadAchievements(tables->achievements,
                                                                    tables->achievementProgress);
}

}
