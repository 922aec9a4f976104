#pragma once

#include "publisher/base/PellValue.h"

#include <memory>
#include <string>
#include <vector>

struct sqlite3;

// The library's database, for its storage thread alone. Without one every query finds nothing, and the
// library works on until the game ends.
class PellStore {
public:
    void open(const std::string& path);   // a damaged one is replaced

    // Question marks stand for the values, in their order; a row is a map from its columns' names.
    using Rows = std::vector<PellFields>;
    Rows run(const std::string& sql, const PellValue::List& values = {});
    PellFields first(const std::string& sql, const PellValue::List& values = {});   // row, or an empty one

private:
    struct Close {
        void operator()(sqlite3* database) const;
    };
    bool _tryToOpen(const std::string& path);

    std::unique_ptr<sqlite3, Close> mDatabase;
};
