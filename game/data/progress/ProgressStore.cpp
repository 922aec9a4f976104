#include "game/data/progress/ProgressStore.h"

#include "engine/core/Logger.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DamagedDatabase.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileHelper.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/Inventory.h"
#include "host/Clock.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <random>

namespace Fluvo {

namespace {

using Tessaro::BroadcastManager;
using Tessaro::DatabaseIterator;
using Tessaro::kGameMessages;
using Tessaro::Property;
using Tessaro::PropertyList;
namespace DatabaseManager = Tessaro::DatabaseManager;

// With a write-ahead log, a commit doesn't wait for the disk, and a reader never sees half of a commit.
const char* const kLayout =
    "PRAGMA synchronous = OFF;"   // an empty file needn't be synced
    "PRAGMA journal_mode = WAL;"
    "PRAGMA secure_delete = ON;"   // else old rows could reappear when a damaged file is read
    "CREATE TABLE IF NOT EXISTS Progress (TableName TEXT, RowKey TEXT, ColumnName TEXT,"
    " Value TEXT, PRIMARY KEY (TableName, RowKey, ColumnName)) WITHOUT ROWID;"
    "PRAGMA synchronous = NORMAL;"
    "SELECT COUNT(*) FROM Progress;";

// Links to follow at the next start. Files of earlier versions lack this table, and a file that can't be
// written must still open. Without the table, links are held in memory.
const char* const kLinks = "CREATE TABLE IF NOT EXISTS CommandURI (HeldPushCommand TEXT)";

ProgressStore* sInstance = nullptr;

// On a full disk, SQLite can't create the file with the log's index. In exclusive mode, it keeps the index in
// memory.
const char* const kAlone = "PRAGMA locking_mode = EXCLUSIVE;";

// Refused: the file itself is sound, but the disk is full or read-only, or another program has locked the
// file.
enum class Opening { Done, Refused, Damaged };

// SQLite deletes the log of an empty file. After a power cut, that log may hold all progress, so the file is
// made one page long before SQLite opens it.
void keepLog(const std::string& path) {
    constexpr std::uintmax_t kPage = 4096;
    std::error_code error;
    if (std::filesystem::file_size(path, error) == 0 && std::filesystem::exists(path + "-wal", error))
        std::filesystem::resize_file(path, kPage, error);
}

bool isSound() {
    DatabaseIterator check(kPlayerTables, "PRAGMA integrity_check(1)");
    return check.next() && check.getStringAtIndex(0) == "ok";
}

bool isEmpty() { return !DatabaseIterator(kPlayerTables, "SELECT 1 FROM Progress LIMIT 1").next(); }

// Reserved space that is released when the disk is full, so that progress can still be saved. It is released
// in slices, since other programs may take what is released. Its bytes are random, so that no file system can
// compress them.
constexpr std::uintmax_t kReserve = 512 << 10, kSlice = 64 << 10;

std::string reserveOf(const std::string& path) { return path + ".room"; }

void makeReserve(const std::string& path) {
    std::error_code error;
    if (std::filesystem::file_size(reserveOf(path), error) == kReserve)
        return;
    std::string bytes(kReserve, 0);
    std::ranges::generate(bytes, [chance = std::minstd_rand()]() mutable { return char(chance() >> 8); });
    Tessaro::FileHelper::writeFile(reserveOf(path), bytes);
}

void releaseReserve(const std::string& path) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(reserveOf(path), error);
    if (!error)
        std::filesystem::resize_file(reserveOf(path), size - std::min(size, kSlice), error);
}

// It replaces what is lost or damaged later.
std::string backupOf(const std::string& path) { return path + ".copy"; }

bool hasPlentyOfRoom(const std::string& path) {
    constexpr std::uintmax_t kPlenty = 32 * kReserve;
    std::error_code error;
    const auto space = std::filesystem::space(std::filesystem::path(path).parent_path(), error);
    return !error && space.available >= kPlenty;
}

Opening open(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    // Closes the database first, since opening its file directly, as below, would drop SQLite's locks.
    DatabaseManager::closeDatabase(kPlayerTables);
    std::ofstream(path, std::ios::app);   // creates the file if it is missing
    keepLog(path);
    for (const char* way : {"", kAlone}) {
        DatabaseManager::closeDatabase(kPlayerTables);   // frees the disk space that the first attempt uses
        if (!DatabaseManager::openDatabase(path, kPlayerTables))
            return Opening::Refused;
        const auto failed = DatabaseManager::runScript(kPlayerTables, std::string(way) + kLayout);
        if (failed.empty()) {
            if (!DatabaseManager::isReadOnly(kPlayerTables))
                DatabaseManager::executeQuery(kPlayerTables, kLinks);
            return isSound() ? Opening::Done : Opening::Damaged;
        }
        constexpr int kMalformed = 11, kNoDatabase = 26;   // SQLITE_CORRUPT, SQLITE_NOTADB
        if (failed[0].code == kMalformed || failed[0].code == kNoDatabase) {
            DatabaseManager::closeDatabase(kPlayerTables);
            return Opening::Damaged;
        }
    }
    DatabaseManager::closeDatabase(kPlayerTables);
    return Opening::Refused;
}

// If the game once ran as another user (root), the file is readable but not writable: replace it by a copy.
bool replaceByCopy(const std::string& path) {
    DatabaseManager::closeDatabase(kPlayerTables);
    std::error_code error;
    for (const std::string& part : {path + "-wal", path})
        if (const auto bytes = Tessaro::FileHelper::readFile(part);
            bytes ? !Tessaro::FileHelper::writeFile(part, *bytes) : std::filesystem::exists(part, error))
            return false;
    std::filesystem::remove(path + "-shm", error);
    return true;
}

// The values of these tables only improve.
bool isGrowing(const std::string& table) {
    constexpr std::string_view kGrowing[] = {"LevelInfo",        "CollectibleInfo", "Achievements",
                                             "GateInfo",         "LevelPackInfo",   "EvilObjectInfo",
                                             "VexoChallengeInfo"};
    return std::ranges::count(kGrowing, table) > 0;
}

// Another running copy of the game may have saved more progress meanwhile, so the better values are kept.
void keepBest(PropertyList& values, const PropertyList& others) {
    if (values.empty())   // the row is deleted
        return;
    for (const auto& [column, value] : others) {
        const float before = value.asFloat(), now = Property(values.getString(column)).asFloat();
        if (LevelProgress::isLowerBetter(column) ? before > 0 && (before < now || now == 0) : before > now)
            values.setValueForKey(column, value);
    }
}

PropertyList findStored(const std::string& table, const std::string& key) {
    PropertyList values;
    DatabaseIterator stored(kPlayerTables,
                            "SELECT ColumnName, Value FROM Progress WHERE TableName = ? AND RowKey = ?",
                            {table, key});
    while (stored.next())
        values.setValueForKey(stored.getStringAtIndex(0), stored.getStringAtIndex(1));
    return values;
}

}

ProgressStore::ProgressStore(const std::string& path) : MessageReceiver(kGameMessages), mPath(path) {
    sInstance = this;
    if (!_open())
        Tessaro::Logger::printf("Odwin", Tessaro::Logger::Error,
                                "%s can't be written; new progress will be saved later\n", path.c_str());
    else if (!DatabaseManager::isReadOnly(kPlayerTables) && hasPlentyOfRoom(path))
        makeReserve(path);
    makeBackup();
}

// A damaged or empty file never replaces the last sound one.
void ProgressStore::makeBackup() {
    if (DatabaseManager::isOpen(kPlayerTables) && !isSound()) {   // damaged while the game was running
        DatabaseManager::closeDatabase(kPlayerTables);
        _open();
    }
    if (!DatabaseManager::isOpen(kPlayerTables) || DatabaseManager::isReadOnly(kPlayerTables) ||
        !hasPlentyOfRoom(mPath) || isEmpty())
        return;
    const std::string file = DatabaseManager::readBytes(kPlayerTables);
    if (!file.empty() && Tessaro::FileHelper::writeFile(backupOf(mPath), file))
        mWritten.clear();
}

bool ProgressStore::_open() {
    Opening opening = open(mPath);
    if (DatabaseManager::isReadOnly(kPlayerTables)) {
        replaceByCopy(mPath);
        opening = open(mPath);
    }
    // A missing file, or one without bytes, has become a sound one without rows. Until a new player, or one
    // who has started over, leaves the game, there is no backup.
    std::error_code error;
    const bool isLost = opening == Opening::Done && isEmpty() &&
                        (!mWritten.empty() || std::filesystem::exists(backupOf(mPath), error));
    if (opening == Opening::Refused || (opening == Opening::Done && !isLost))
        return opening == Opening::Done;
    Rows left = _salvage();
    Tessaro::Logger::printf("Odwin", Tessaro::Logger::Error, "%s is %s; %zu rows could be recovered\n",
                            mPath.c_str(), isLost ? "missing or empty" : "damaged and will be renamed",
                            left.size());
    for (const char* part : {"", "-wal", "-shm"})
        if (!isLost)
            std::filesystem::rename(mPath + part, mPath + ".broken" + part, error);
    mChanged.insert(mWritten.begin(), mWritten.end());   // without replacing newer changes
    for (auto& [name, values] : mChanged)
        if (const auto other = left.find(name); other != left.end() && !mIsReset && isGrowing(name.first))
            keepBest(values, other->second);
    mChanged.merge(left);
    if (open(mPath) != Opening::Done)
        return false;
    if (_write())
        _noteWritten();
    return true;
}

ProgressStore::Rows ProgressStore::_salvage() {
    Rows rows;
    if (DatabaseManager::isOpen(kPlayerTables))
        _read(kPlayerTables, "Progress", rows);   // up to where the damage begins
    DatabaseManager::closeDatabase(kPlayerTables);
    constexpr std::size_t kColumns = 4;
    for (const std::string& path : {mPath, backupOf(mPath)}) {
        Rows others;
        for (const std::vector<std::string>& row : Tessaro::readDamagedDatabase(path))
            if (row.size() >= kColumns && !row[0].empty())
                others[{row[0], row[1]}].setValueForKey(row[2], row[3]);
        for (auto& [name, values] : others)
            for (const auto& [column, value] : values)
                if (PropertyList& known = rows[name]; !known.keyExists(column))
                    known.setValueForKey(column, value);
    }
    return rows;
}

ProgressStore::~ProgressStore() {
    sInstance = nullptr;
    _followFile();
    mNextTry = 0;
    endFrame();
    makeBackup();
    DatabaseManager::closeDatabase(kPlayerTables);
}

void ProgressStore::_read(int database, const char* table, Rows& rows) {
    DatabaseIterator found(database,
                           std::string("SELECT TableName, RowKey, ColumnName, Value FROM ") + table);
    Rows read;
    while (found.next())
        if (const std::string name = found.getStringAtIndex(0); !name.empty())
            read[{name, found.getStringAtIndex(1)}].setValueForKey(found.getStringAtIndex(2),
                                                                   found.getStringAtIndex(3));
    read.merge(rows);
    rows = std::move(read);
}

void ProgressStore::_readPlayer(Rows& rows) {
    if (DatabaseManager::isOpen(kPlayerTables))
        return _read(kPlayerTables, "Progress", rows);
    // Rows of the second file replace those of the first.
    for (const std::string& path : {backupOf(mPath), mPath})
        if (const auto file = Tessaro::FileHelper::readFile(path);
            file && !file->empty() && DatabaseManager::openCopy(*file, kPlayerTables))
            _read(kPlayerTables, "Progress", rows);
    DatabaseManager::closeDatabase(kPlayerTables);
}

void ProgressStore::restore() {
    Rows rows, ofNewPlayer;
    _readPlayer(rows);
    for (const auto& [name, values] : mChanged)
        rows[name] = values;
    std::erase_if(rows, [](const auto& row) { return row.second.empty(); });
    _read(kGameDatabase, "FirstRunRows", ofNewPlayer);
    rows.merge(ofNewPlayer);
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
    return false;   // other receivers need it, too
}

void ProgressStore::endFrame() {
    constexpr double kPatience = 5;   // seconds until it tries a full disk again
    if (mChanged.empty() || Host::Clock::seconds() < mNextTry)
        return;
    if (!_write()) {
        mNextTry = Host::Clock::seconds() + kPatience;
        return;
    }
    _noteWritten();
    mNextTry = 0;
}

void ProgressStore::_noteWritten() {
    for (auto& [name, values] : mChanged)
        mWritten[name] = std::move(values);
    mChanged.clear();
}

// If the file is deleted while the game runs, SQLite goes on writing to the deleted file. So all rows are
// read from it, to be saved in a new one.
void ProgressStore::_followFile() {
    if (!DatabaseManager::hasLostFile(kPlayerTables))
        return;
    Rows rows;
    _read(kPlayerTables, "Progress", rows);
    DatabaseManager::closeDatabase(kPlayerTables);
    mChanged.merge(rows);
    mChanged.insert(mWritten.begin(), mWritten.end());   // if the file was emptied before
}

bool ProgressStore::_write() {
    _followFile();
    if (_writeOnce())
        return true;
    releaseReserve(mPath);
    // Lets SQLite reuse its log instead of enlarging it.
    DatabaseManager::runScript(kPlayerTables, "PRAGMA wal_checkpoint(RESTART)");
    if (!isSound())
        DatabaseManager::closeDatabase(kPlayerTables);   // so that _writeOnce() opens and repairs it
    return _writeOnce();
}

bool ProgressStore::_writeOnce() {
    const bool canWrite =
        DatabaseManager::isOpen(kPlayerTables) && !DatabaseManager::isReadOnly(kPlayerTables);
    if (!canWrite && !_open())
        return false;
    bool written = DatabaseManager::executeQuery(kPlayerTables, "BEGIN IMMEDIATE");
    for (auto& [name, values] : mChanged) {
        const auto& [table, key] = name;
        if (!mIsReset && isGrowing(table))
            keepBest(values, findStored(table, key));
        written = written &&
                  DatabaseManager::executeQuery(
                      kPlayerTables, "DELETE FROM Progress WHERE TableName = ? AND RowKey = ?", {table, key});
        for (const auto& [column, value] : values)
            written = written &&
                      DatabaseManager::executeQuery(kPlayerTables,
                                                    "INSERT INTO Progress (TableName, RowKey, ColumnName, "
                                                    "Value) VALUES (?, ?, ?, ?)",
                                                    {table, key, column, value.asString()});
    }
    written = written && DatabaseManager::executeQuery(kPlayerTables, "COMMIT");
    if (!written)
        DatabaseManager::executeQuery(kPlayerTables, "ROLLBACK");
    mIsReset = mIsReset && !written;
    return written;
}

void ProgressStore::clear() {
    const auto isKept = [](const RowName& row) {
        return row.first == "Settings" || row == RowName("PlayerData", "PreferredLanguage") ||
               row == RowName("PlayerData", "NickName");
    };
    Rows rows;
    _readPlayer(rows);
    mChanged.merge(rows);
    for (auto& [name, values] : mChanged)
        if (!isKept(name))
            values.clear();
    mIsReset = true;
    mWritten.clear();
    std::error_code error;
    std::filesystem::remove(backupOf(mPath), error);
    endFrame();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Tessaro::kDropPlayerRows);
    restore();
}

void GameSettings::resetProgress() {
    playerPlace() = {};
    if (sInstance)
        sInstance->clear();
    hints().reset();   // also forgets which ones were paid for
    DataTableManager* tables = DataTableManager::getInstance();
    Tessaro::AchievementManager::getInstancePtr()->loadAchievements(tables->achievements,
                                                                    tables->achievementProgress);
}

}
