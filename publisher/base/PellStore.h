#pragma once

#include "host/RunningCopy.h"
#include "publisher/base/PellValue.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;

// The library's database, for the storage thread only. If it can't be opened, queries find nothing, and the
// library remembers nothing after the game ends.
class PellStore {
public:
    void open(const std::string& path);   // a damaged database is replaced by an empty one
    void close() {
        mDatabase.reset();
        mCopy.reset();
    }
    // Whether no other copy of the game was using the database when it was opened.
    bool wasAlone() const { return mCopy && mCopy->wasAlone(); }

    // Question marks in the statement stand for the values, in their order. A row maps names of columns to
    // values.
    using Rows = std::vector<PellFields>;
    Rows run(const std::string& sql, const PellValue::List& values = {});
    PellFields first(const std::string& sql, const PellValue::List& values = {});   // empty if there is none

    struct Statement {
        std::string sql;
        PellValue::List values = {};
    };
    // Runs them in one transaction. Returns false if one has failed; then none has changed anything.
    bool runTogether(const std::vector<Statement>& statements);

private:
    struct Close {
        void operator()(sqlite3* database) const;
    };
    bool _tryToOpen(const std::string& path);
    bool _run(const Statement& statement, Rows& rows);

    std::optional<Host::RunningCopy> mCopy;
    std::unique_ptr<sqlite3, Close> mDatabase;
};
