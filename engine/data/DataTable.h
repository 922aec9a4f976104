#pragma once

#include "engine/core/PropertyList.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

// Messages of category 16 between the tables and whoever stores the player's rows.
enum TableMessage {
    kRowChanged = 1198,    // a player's row was saved: "_tableName", "_key" and its values; none: it is gone
    kRowRestored = 1200,   // the same, on its way back
    kDropPlayerRows = 1201,    // forget the player's values; stored ones follow
    kReloadContent = 1202,     // read the rows of the content databases again
    kProgressChanged = 1203,   // all rows are back: what is derived from them is counted anew
    kProgressReloaded = 1204   // ... and so is what depends on that
};

struct TableDescription {
    // A content table: its columns are those of the database.
    TableDescription(std::string name, std::string keyColumn, int database)
        : name(std::move(name)), keyColumn(std::move(keyColumn)), database(database) {}
    // A player's table: its rows live in memory and are stored by message. Columns besides the key.
    TableDescription(std::string name, std::string keyColumn, std::vector<std::string> columns)
        : name(std::move(name)), keyColumn(std::move(keyColumn)), columns(std::move(columns)) {}

    bool ofPlayer() const { return database == kByMessage; }
    bool hasColumn(std::string_view column) const;

    static constexpr int kByMessage = 0;
    std::string name;
    std::string keyColumn;
    int database = kByMessage;
    std::vector<std::string> columns;
};

// Called when a table is asked for a column that it doesn't have: the name is misspelt. The game logs it and
// reads an empty value; tests fail. Returns the previous handler.
using UnknownColumnHandler = void (*)(const std::string& table, const std::string& column);
UnknownColumnHandler setUnknownColumnHandler(UnknownColumnHandler handler);

// One row, with its values by column. Change them, then save; nothing is written before. A row whose key
// nobody stored yet is empty and new, and its first save stores it.
//
//     DataTableRow& row = tables->getLevelProgressRow(id);
//     row.getColumn("Completed") = true;
//     row.save();
class DataTableRow {
public:
    DataTableRow(const TableDescription& table, const Property& key);   // made by its table

    Property& getColumn(std::string_view name);   // empty where nothing is stored
    const Property& getKey() const { return mKey; }
    bool hasColumn(std::string_view name) const { return mTable->hasColumn(name); }

    bool isNew() const { return !mStored; }
    bool save();     // false when a database refuses it
    void reload();   // reads the database again, where the row may be gone; a player's row keeps its values
    void remove();
    void setValues(const PropertyList& values);   // these and no others, as text

private:
    friend class DataTable;
    void _read(const class DatabaseIterator& row);
    bool _write();
    void _drop();

    const TableDescription* mTable;
    Property mKey;
    PropertyList mValues;
    bool mStored = false;
    bool mHasData = false;
};

// The rows of one table. Those that were asked for stay in memory and keep their address.
class DataTable {
public:
    explicit DataTable(TableDescription description) : mDescription(std::move(description)) {}
    DataTable(const DataTable&) = delete;

    const TableDescription& getDescription() const { return mDescription; }

    DataTableRow& getRow(const Property& key);                       // made when there is none
    std::vector<DataTableRow*> getRows();                            // all stored, by keys as text: 1, 10, 2
    std::vector<DataTableRow*> getRowsBy(std::string_view column);   // of whole numbers
    template <class Test> std::vector<DataTableRow*> getRowsWhere(Test test) {
        std::vector<DataTableRow*> rows = getRows();
        std::erase_if(rows, [&](DataTableRow* row) { return !test(*row); });
        return rows;
    }

    void dropMessageRows();      // of a player's table: forget all values
    void reloadDatabaseRows();   // of a content table: read them again

private:
    void _loadAllRows();

    TableDescription mDescription;
    std::map<std::string, DataTableRow> mRows;
};

}
