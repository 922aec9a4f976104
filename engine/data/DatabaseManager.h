#pragma once

#include "engine/core/PropertyList.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3_stmt;

namespace Tessaro {

// What stands for the question marks of a statement, in their order. Text never becomes part of one.
using SqlValues = std::vector<Property>;

// The rows that a query found. Without a database, or with a statement that it refused, there are none.
//
//     DatabaseIterator level(kLevelDatabase, "SELECT LevelOrder FROM LevelInfo WHERE ID=?", {id});
//     return level.next() ? level.getIntAtIndex(0) : -1;
class DatabaseIterator {
public:
    DatabaseIterator(int database, const std::string& sql, const SqlValues& values = {});

    bool next();    // to the first row, then to each further one; false when there is none
    bool reset();   // next() starts over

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
    int code = 0;   // of SQLite
};

// The open databases, by number. A refused statement is told in one line and answers false.
namespace DatabaseManager {

bool openDatabase(const std::string& path, int database);   // an existing file; replaces an open one
bool openCopy(std::string_view bytes, int database);        // of a file, in memory: its changes stay there
std::string readBytes(int database);   // of its file: whoever opens that himself takes its locks away
bool attachCopy(std::string_view bytes, int database, const std::string& name);   // as "name.Table"
void detach(int database, const std::string& name);
void closeDatabase(int database);
bool isOpen(int database);
bool isReadOnly(int database);
bool hasLostFile(int database);   // it was deleted, or another one has taken its place
int getFirstDatabaseId();         // -1 when none is open

bool executeQuery(int database, const std::string& sql, const SqlValues& values = {});   // no SELECT

// Runs the statements of a script in turn and answers those that failed. It ends with the first of them,
// unless it is to go on.
std::vector<FailedStatement> runScript(int database, std::string_view script, bool goOn = false);

}

}
