#pragma once

#include <string>
#include <vector>

namespace Tessaro {

// What is left in a database file that SQLite can't read any more, or not to its end: the rows of tables
// WITHOUT ROWID that hold nothing but text, page by page, in no order. Of a row that was changed there may be
// an old copy, too. The log beside the file counts as part of it.
std::vector<std::vector<std::string>> readDamagedDatabase(const std::string& path);

}
