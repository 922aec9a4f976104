#include "publisher/base/PellStore.h"

#include "publisher/base/PellLog.h"

#include <sqlite3.h>

#include <cstdio>

namespace {

struct Finalize {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

// Lists and maps are stored as JSON in a blob.
void bind(sqlite3_stmt* statement, int place, const PellValue& value) {
    const std::string text = value.isText() ? value.getText() : value.print();
    if (value.isNull())
        sqlite3_bind_null(statement, place);
    else if (value.isText())
        sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    else if (!value.isNumber())
        sqlite3_bind_blob(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    else if (value == PellValue(value.getNumber()))
        sqlite3_bind_double(statement, place, value.getNumber());
    else
        sqlite3_bind_int64(statement, place, value.getInteger());
}

PellValue read(sqlite3_stmt* statement, int column) {
    const auto bytes = [&] {
        const void* start = sqlite3_column_blob(statement, column);
        return std::string(static_cast<const char*>(start),
                           std::size_t(sqlite3_column_bytes(statement, column)));
    };
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
        return std::int64_t(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT:
        return sqlite3_column_double(statement, column);
    case SQLITE_TEXT:
        return bytes();
    case SQLITE_BLOB:
        return PellValue::parse(bytes()).value_or(PellValue());
    default:
        return nullptr;
    }
}

}

void PellStore::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

void PellStore::open(const std::string& path) {
    mCopy.emplace(path + "-lock");
    if (_tryToOpen(path))
        return;
    for (const char* part : {"", "-wal", "-shm"})
        std::remove((path + part).c_str());
    _tryToOpen(path);
}

// Returns false if the database is damaged.
bool PellStore::_tryToOpen(const std::string& path) {
    // Milliseconds. A copy of the game that is just ending locks the database until it is safely on the disk.
    constexpr int kPatience = 3000;
    int state = SQLITE_OK;
    // On a full disk, SQLite can't create the file with the log's index. In exclusive mode, it keeps the
    // index in memory.
    for (const std::string way : {"", "PRAGMA locking_mode=EXCLUSIVE; "}) {
        sqlite3* database = nullptr;
        state = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
        mDatabase.reset(database);
        sqlite3_busy_timeout(database, kPatience);
        // With a write-ahead log, nothing that was written is lost when the program is killed.
        const std::string start =
            way + "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; SELECT * FROM sqlite_master";
        if (state == SQLITE_OK)
            state = sqlite3_exec(database, start.c_str(), nullptr, nullptr, nullptr);
        if (state != SQLITE_IOERR && state != SQLITE_CANTOPEN)
            break;
    }
    if (state != SQLITE_OK) {
        PellLog::debug("Unresolved error %@, %@", state, sqlite3_errmsg(mDatabase.get()));
        mDatabase.reset();   // nothing may replace what couldn't be read
    }
    return state != SQLITE_NOTADB && state != SQLITE_CORRUPT;
}

PellStore::Rows PellStore::run(const std::string& sql, const PellValue::List& values) {
    Rows rows;
    _run({sql, values}, rows);
    return rows;
}

bool PellStore::runTogether(const std::vector<Statement>& statements) {
    Rows rows;
    bool isDone = _run({"BEGIN IMMEDIATE"}, rows);
    for (const Statement& statement : statements)
        isDone = isDone && _run(statement, rows);
    isDone = isDone && _run({"COMMIT"}, rows);
    if (mDatabase && !sqlite3_get_autocommit(mDatabase.get()))   // some errors end the transaction themselves
        _run({"ROLLBACK"}, rows);
    return isDone;
}

// Returns false if the statement has failed.
bool PellStore::_run(const Statement& statement, Rows& rows) {
    if (!mDatabase)
        return false;
    const auto& [sql, values] = statement;
    sqlite3_stmt* prepared = nullptr;
    int state = sqlite3_prepare_v2(mDatabase.get(), sql.c_str(), int(sql.size()), &prepared, nullptr);
    const std::unique_ptr<sqlite3_stmt, Finalize> owner(prepared);
    for (std::size_t i = 0; i < values.size() && prepared; ++i)
        bind(prepared, int(i) + 1, values[i]);
    while (state == SQLITE_OK || state == SQLITE_ROW) {
        state = sqlite3_step(prepared);
        if (state != SQLITE_ROW)
            break;
        PellFields& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column)
            row[sqlite3_column_name(prepared, column)] = read(prepared, column);
    }
    if (state != SQLITE_DONE)
        PellLog::debug("Error while saving managed objects: %@", sqlite3_errmsg(mDatabase.get()));
    return state == SQLITE_DONE;
}

PellFields PellStore::first(const std::string& sql, const PellValue::List& values) {
    Rows rows = run(sql, values);
    return rows.empty() ? PellFields() : std::move(rows.front());
}
