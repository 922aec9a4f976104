#pragma once

#include "engine/core/PropertyList.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

// Messages of the category kGameMessages between the tables and the code that stores the player's rows.
enum TableMessage {
    // A player's row was saved or removed. The properties are "_tableName", "_key" and, unless it was
    // removed, the row's values.
    kRowChanged = 1198,
    kRowRestored = 1200,       // the same properties, with the values that were stored
    kDropPlayerRows = 1201,    // forget the player's values; kRowRestored messages follow
    kReloadContent = 1202,     // read the rows of the content databases again
    kProgressChanged = 1203,   // all rows are restored: recompute what is derived from them
    kProgressReloaded = 1204   // sent after kProgressChanged: recompute what depends on its results
};

struct TableDescription {
    // A content table: its columns are those in the database.
    TableDescription(std::string name, std::string keyColumn, int database)
        : name(std::move(name)), keyColumn(std::move(keyColumn)), database(database) {}
    // A player's table: its rows are kept in memory, and saved by sending kRowChanged. `columns` doesn't
    // include the key.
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

// Sets the function that is called if code asks for a column that the table doesn't have, which means the
// name is misspelt. The default one logs an error; tests set one that fails. Returns the previous handler.
using UnknownColumnHandler = void (*)(const std::string& table, const std::string& column);
UnknownColumnHandler setUnknownColumnHandler(UnknownColumnHandler handler);

// One row, with its values by column. Changes are only stored by save(). If the key isn't stored yet, the row
// is new and its values are empty; the first save() adds it.
//
//     DataTableRow& row = tables->getCollectibleRow(id);
//     row.getColumn("Unlocked") = true;
//     row.save();
class DataTableRow {
public:
    DataTableRow(const TableDescription& table, const Property& key);   // use DataTable::getRow instead

    Property& getColumn(std::string_view name);   // empty if nothing is stored
    const Property& getKey() const { return mKey; }
    const PropertyList& getValues() const { return mValues; }   // columns without a value may be missing
    bool hasColumn(std::string_view name) const { return mTable->hasColumn(name); }

    bool isNew() const { return !mStored; }
    bool save();     // false if the database reports an error
    void reload();   // reads a content row from its database again; a player's row keeps its values
    void remove();
    void setValues(const PropertyList& values);   // replaces all values; the new ones are already stored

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

// The rows of one table. Rows that were asked for stay in memory, at the same address.
class DataTable {
public:
    explicit DataTable(TableDescription description) : mDescription(std::move(description)) {}
    DataTable(const DataTable&) = delete;

    const TableDescription& getDescription() const { return mDescription; }

    DataTableRow& getRow(const Property& key);   // creates a new row if there is none
    std::vector<DataTableRow*> getRows();        // all stored rows, sorted by key as text: 1, 10, 2
    std::vector<DataTableRow*> getRowsBy(std::string_view column);   // sorted by a column of whole numbers
    template <class Test> std::vector<DataTableRow*> getRowsWhere(Test test) {
        std::vector<DataTableRow*> rows = getRows();
        std::erase_if(rows, [&](DataTableRow* row) { return !test(*row); });
        return rows;
    }

    void dropMessageRows();      // only in a player's table: forgets all values
    void reloadDatabaseRows();   // only in a content table: reads them again

private:
    void _loadAllRows();

    TableDescription mDescription;
    std::map<std::string, DataTableRow> mRows;
};

}
