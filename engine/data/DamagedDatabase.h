#pragma once

#include <string>
#include <vector>

namespace Tessaro {

// Recovers rows from a database file that SQLite can't read, or not completely. Only rows of text in tables
// WITHOUT ROWID are found, in no particular order. The result may also contain older versions of a row. The
// write-ahead log beside the file is included.
std::vector<std::vector<std::string>> readDamagedDatabase(const std::string& path);

}
