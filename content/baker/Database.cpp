// Bakes a database, such as odwin.db, by running its SQL script, odwin.db.sql.

#include "content/baker/Rules.h"

#include <memory>
#include <sqlite3.h>
#include <stdexcept>

namespace Baker {

// The script is both the ingredients and the program to run. The lambda keeps its own copy of the
// source, because it runs later, on another thread.
void bakeDatabase(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, source.bytes, [source]() -> std::vector<File> {
                         sqlite3* handle = nullptr;
                         sqlite3_open(":memory:", &handle);
                         // Closes the database on errors too. The message is copied into the
                         // exception before that happens.
                         const std::unique_ptr<sqlite3, int (*)(sqlite3*)> database(handle, sqlite3_close);
                         if (sqlite3_exec(handle, source.bytes.c_str(), nullptr, nullptr, nullptr) !=
                                 SQLITE_OK ||
                             sqlite3_exec(handle, "VACUUM", nullptr, nullptr, nullptr) != SQLITE_OK)
                             throw std::runtime_error(sqlite3_errmsg(handle));
                         sqlite3_int64 size = 0;
                         // The database exists only in memory, and this yields the bytes that its
                         // file would have. They belong to the caller, hence sqlite3_free() after
                         // copying.
                         unsigned char* bytes = sqlite3_serialize(handle, "main", &size, 0);
                         std::string file(reinterpret_cast<char*>(bytes), std::size_t(size));
                         sqlite3_free(bytes);
                         return {{source.pathWithout(".sql"), file}};
                     }});
}

}
