#pragma once

#include "engine/core/PropertyList.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3_stmt;

namespace Tessaro {

// The values for the question marks of a statement, in order. They never become part of the statement's text.
using SqlValues = std::vector<Property>;

// The rows that a query finds. There are none if the database isn't open or rejects the query.
//
//     DatabaseIterator level(kLevelDatabase, "SELECT LevelOrder FROM LevelInfo WHERE ID=?", {id});
//     return level.next() ? level.getIntAtIndex(0) : -1;
class DatabaseIterator {
public:
    DatabaseIterator(int database, const std::string& sql, const SqlValues& values = {});

    bool next();    // moves to the first row, then to the next one; false if there is none
    bool reset();   // next() will start at the first row again

    // Columns count from 0 in the order of the query.
    int getIntAtIndex(int column) const;
    float getFloatAtIndex(int column) const;
    bool getBoolAtIndex(int column) const;
    std::string getStringAtIndex(int column) const;   // empty for NULL
    int getColumnCount() const;
    std::string getColumnName(int column) const;

private:
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3_stmt, Finalize> mStatement;
};

struct FailedStatement {
    std::string statement, error;
    int code = 0;   // SQLite's error code
};

// The open databases, by number. If a statement fails, that is logged and the call returns false.
namespace DatabaseManager {

// The file must exist; an open database of that number is replaced.
bool openDatabase(const std::string& path, int database);
bool openCopy(std::string_view bytes, int database);   // opens a file's bytes in memory; changes aren't saved
// Returns the bytes of the database's file. Reading the file directly would drop SQLite's locks.
std::string readBytes(int database);
// Attaches a copy of another database, whose tables are then called "name.Table".
bool attachCopy(std::string_view bytes, int database, const std::string& name);
void detach(int database, const std::string& name);
void closeDatabase(int database);
bool isOpen(int database);
bool isReadOnly(int database);
bool hasLostFile(int database);   // its file was deleted or replaced while it was open
int getFirstDatabaseId();         // -1 if none is open

bool executeQuery(int database, const std::string& sql, const SqlValues& values = {});   // not for SELECT

// Runs the statements of a script and returns those that failed. It stops at the first failure, unless `goOn`
// is true.
std::vector<FailedStatement> runScript(int database, std::string_view script, bool goOn = false);

}

}
