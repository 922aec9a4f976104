/*
 * Keeps SQLite connections in a map under numbers chosen by the caller, and runs statements on
 * them. Connections come from a file or from bytes loaded into memory, and leaving the map closes
 * them. Queries go through prepare(), which compiles the text and binds the values; executeQuery()
 * then steps the statement once and finalizes it, while DatabaseIterator owns it and steps row by
 * row. Scripts are cut into statements that go to SQLite directly.
 */
#include "engine/data/DatabaseManager.h"

#include "engine/core/Logger.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>

namespace Tessaro {

namespace {

struct Close {
    // The v2 close tolerates statements still in use: the connection lives on until the last one
    // is finalized, so a DatabaseIterator may outlive its entry in the map.
    void operator()(sqlite3* connection) const { sqlite3_close_v2(connection); }
};
using Connection = std::unique_ptr<sqlite3, Close>;
std::map<int, Connection> sConnections;

sqlite3* connectionTo(int database) {
    auto found = sConnections.find(database);
    return found == sConnections.end() ? nullptr : found->second.get();
}

void logError(sqlite3* connection, const std::string& sql) {
    Logger::printf("Tessaro", Logger::Error, "Database error: %s in %s\n", sqlite3_errmsg(connection),
                   sql.c_str());
}

void bind(sqlite3_stmt* statement, int index, const Property& value) {
    const std::string& text = value.asString();
    switch (value.getType()) {
    case Property::Bool:
    case Property::Int:
        sqlite3_bind_int64(statement, index, std::atoll(text.c_str()));
        break;
    case Property::Float:
        sqlite3_bind_double(statement, index, std::atof(text.c_str()));
        break;
    default:
        // SQLite makes its own copy, because a DatabaseIterator steps the statement after the
        // caller's values may be gone.
        sqlite3_bind_text(statement, index, text.c_str(), int(text.size()), SQLITE_TRANSIENT);
    }
}

// Finds the end of the script's first statement: the first semicolon outside of texts, names and comments.
std::size_t endOfStatement(std::string_view script) {
    static constexpr std::pair<std::string_view, std::string_view> kClosed[] = {
        {"'", "'"}, {"\"", "\""}, {"--", "\n"}, {"/*", "*/"}};
    // A doubled quote needs no special case: in 'it''s;' one text closes and the next opens at
    // once, so the semicolon stays inside.
    for (std::size_t i = 0; i < script.size(); ++i) {
        if (script[i] == ';')
            return i;
        for (auto [opening, closing] : kClosed)
            if (script.substr(i, opening.size()) == opening) {
                // The loop's increment then steps past the closing mark. If there is none, npos is
                // capped to the size, and the rest of the script counts as one statement.
                i = std::min(script.find(closing, i + opening.size()), script.size());
                break;
            }
    }
    return script.size();
}

// Loads a copy of a database file into memory, as the connection's database `name`.
bool fill(sqlite3* connection, const char* name, std::string_view bytes) {
    // The buffer has to come from SQLite's allocator, since the flags below let SQLite enlarge and
    // free it. It is freed even if sqlite3_deserialize() fails, so don't free it here. Empty input
    // gives a null pointer and thus false.
    auto* copy = static_cast<unsigned char*>(sqlite3_malloc64(bytes.size()));
    if (!copy)
        return false;
    std::copy(bytes.begin(), bytes.end(), copy);
    // Switch write-ahead logging off in the header, since a copy in memory can't have a log file.
    constexpr std::size_t kWrittenWith = 18, kReadWith = 19;
    if (bytes.size() > kReadWith)
        copy[kWrittenWith] = copy[kReadWith] = 1;
    const auto size = sqlite3_int64(bytes.size());
    return sqlite3_deserialize(connection, name, copy, size, size,
                               SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE) == SQLITE_OK;
}

// Null if the database isn't open, or if it rejects the statement. Only the latter is logged.
sqlite3_stmt* prepare(int database, const std::string& sql, const SqlValues& values) {
    sqlite3* connection = connectionTo(database);
    sqlite3_stmt* statement = nullptr;
    // An empty text or a mere comment compiles without an error to a null statement, so the result
    // can be null with nothing logged.
    if (connection &&
        sqlite3_prepare_v2(connection, sql.c_str(), int(sql.size() + 1), &statement, nullptr) != SQLITE_OK)
        logError(connection, sql);
    for (std::size_t i = 0; statement && i < values.size(); ++i)
        bind(statement, int(i + 1), values[i]);
    return statement;
}

}

DatabaseIterator::DatabaseIterator(int database, const std::string& sql, const SqlValues& values)
    : mStatement(prepare(database, sql, values)) {}

void DatabaseIterator::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

// An error, such as a locked database, also ends the rows and isn't logged. Calling this again
// after the end runs the query anew, so stop at the first false.
bool DatabaseIterator::next() { return mStatement && sqlite3_step(mStatement.get()) == SQLITE_ROW; }
// Bound values are kept. SQLite repeats the last step's error here, so false can also mean that
// the earlier step failed.
bool DatabaseIterator::reset() { return mStatement && sqlite3_reset(mStatement.get()) == SQLITE_OK; }

int DatabaseIterator::getIntAtIndex(int column) const {
    return mStatement ? sqlite3_column_int(mStatement.get(), column) : -1;
}

float DatabaseIterator::getFloatAtIndex(int column) const {
    return mStatement ? float(sqlite3_column_double(mStatement.get(), column)) : -1;
}

bool DatabaseIterator::getBoolAtIndex(int column) const {
    return mStatement && sqlite3_column_int(mStatement.get(), column) != 0;
}

std::string DatabaseIterator::getStringAtIndex(int column) const {
    // The text belongs to the statement and is valid only until the next step, so it is copied at
    // once.
    const unsigned char* text = mStatement ? sqlite3_column_text(mStatement.get(), column) : nullptr;
    return text ? reinterpret_cast<const char*>(text) : "";
}

int DatabaseIterator::getColumnCount() const {
    return mStatement ? sqlite3_column_count(mStatement.get()) : 0;
}

std::string DatabaseIterator::getColumnName(int column) const {
    return mStatement ? sqlite3_column_name(mStatement.get(), column) : "";
}

namespace DatabaseManager {

bool openDatabase(const std::string& path, int database) {
    Logger::printf("Tessaro", Logger::Debug, "opening database: %s\n", path.c_str());
    sqlite3* opened = nullptr;
    // Without the CREATE flag, a missing file is an error. A write-protected file is opened
    // read-only instead, which isReadOnly() reports.
    int result = sqlite3_open_v2(path.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
    // SQLite usually hands out a connection even on failure, to carry the error message, and that
    // one must be closed as well.
    Connection connection(opened);
    if (result != SQLITE_OK) {
        Logger::printf("PFD", Logger::Fatal, "Can't open database: %s %s\n", sqlite3_errmsg(opened),
                       path.c_str());
    } else {
        sqlite3_busy_timeout(opened, 1000);   // milliseconds; another running game may be writing
        sConnections[database] = std::move(connection);
    }
    Logger::printf("Tessaro", Logger::Debug, "SQLite Library version: %s  libversion no: %d\n",
                   sqlite3_libversion(), sqlite3_libversion_number());
    return result == SQLITE_OK;
}

bool openCopy(std::string_view bytes, int database) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(":memory:", &opened, SQLITE_OPEN_READWRITE, nullptr);
    Connection connection(opened);
    // On failure, a database that already has this number stays open.
    if (result != SQLITE_OK || !fill(opened, "main", bytes))
        return false;
    sConnections[database] = std::move(connection);
    return true;
}

std::string readBytes(int database) {
    sqlite3_int64 size = 0;
    sqlite3* connection = connectionTo(database);
    unsigned char* bytes = connection ? sqlite3_serialize(connection, "main", &size, 0) : nullptr;
    std::string result(reinterpret_cast<const char*>(bytes), bytes ? std::size_t(size) : 0);
    sqlite3_free(bytes);
    return result;
}

bool attachCopy(std::string_view bytes, int database, const std::string& name) {
    // Bytes can only be loaded into an existing schema, so an empty one is attached first. If the
    // database isn't open, executeQuery() fails and fill() never sees the null connection.
    return executeQuery(database, "ATTACH ':memory:' AS " + name) &&
           fill(connectionTo(database), name.c_str(), bytes);
}

void detach(int database, const std::string& name) { executeQuery(database, "DETACH " + name); }

void closeDatabase(int database) { sConnections.erase(database); }

bool isOpen(int database) { return sConnections.count(database) != 0; }

bool isReadOnly(int database) {
    sqlite3* connection = connectionTo(database);
    return connection && sqlite3_db_readonly(connection, "main") == 1;
}

bool hasLostFile(int database) {
    int isLost = 0;
    sqlite3* connection = connectionTo(database);
    return connection &&
           sqlite3_file_control(connection, "main", SQLITE_FCNTL_HAS_MOVED, &isLost) == SQLITE_OK && isLost;
}

int getFirstDatabaseId() { return sConnections.empty() ? -1 : sConnections.begin()->first; }

bool executeQuery(int database, const std::string& sql, const SqlValues& values) {
    sqlite3_stmt* statement = prepare(database, sql, values);
    if (!statement)
        return false;
    // One step runs a statement without rows to its end. If it yields a row, the result is
    // SQLITE_ROW, which counts as a failure.
    int result = sqlite3_step(statement);
    if (result != SQLITE_DONE) {
        char* filledIn = sqlite3_expanded_sql(statement);
        // Must come before sqlite3_finalize(), since the error message describes the connection's
        // latest call.
        logError(connectionTo(database), filledIn ? filledIn : sql);
        sqlite3_free(filledIn);
    }
    sqlite3_finalize(statement);
    return result == SQLITE_DONE;
}

std::vector<FailedStatement> runScript(int database, std::string_view script, bool goOn) {
    sqlite3* connection = connectionTo(database);
    if (!connection)
        return {{"", "database is not open"}};
    // BEGIN ... END is split at its semicolons, too. Pieces with fewer characters than this, such as END, are
    // skipped.
    constexpr std::size_t kShortestStatement = 6;
    std::vector<FailedStatement> failed;
    // Nothing is rolled back here: statements before a failure keep their effect, unless the
    // script manages its own transaction.
    while (!script.empty() && (goOn || failed.empty())) {
        std::string statement(script.substr(0, endOfStatement(script)));
        // Removes the semicolon too, if there is one. "DROP TABLE a;END" first loses 13
        // characters; the remaining "END" has 3, is skipped as too short, and the cap leaves the
        // script empty.
        script.remove_prefix(std::min(statement.size() + 1, script.size()));
        const int code = statement.size() < kShortestStatement
                             ? SQLITE_OK
                             : sqlite3_exec(connection, statement.c_str(), nullptr, nullptr, nullptr);
        if (code == SQLITE_OK)
            continue;
        failed.push_back({statement, sqlite3_errmsg(connection), code});
        Logger::printf("Tessaro", Logger::Warn, "%s in %s\n", failed.back().error.c_str(), statement.c_str());
    }
    return failed;
}

}

}
