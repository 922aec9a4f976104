#pragma once

#include "engine/core/PropertyList.h"

#include <map>
#include <string>
#include <vector>

namespace Tessaro {

class DatabaseIterator;

// Messages of category 16 between the tables and whoever stores the player's rows.
enum TableMessage {
    kRowChanged = 1198,        // a player's row was saved: "_tableName", "_key" and its values
    kRowRestored = 1200,       // the same, on its way back
    kDropPlayerRows = 1201,    // forget the player's values; stored ones follow
    kReloadContent = 1202,     // read the rows of the content databases again
    kProgressChanged = 1203,   // all rows are back: what is derived from them is counted anew
    kProgressReloaded = 1204   // ... and so is what depends on that
};

struct TableColumn {
    const char* name;
    Property::Type type;
};

struct TableDescription {
    std::string name;
    int database;
    int keyColumn;
    std::vector<TableColumn> columns;
    bool ofPlayer = false;   // kept in memory and stored by message instead of in a database

    int indexOf(std::string_view column) const;   // -1 when there is none
};

// One row. Change columns, then save; nothing is written before. A row whose key nobody stored yet is empty
// and new, and its first save stores it.
//
//     DataTableRow& row = tables->getLevelProgressRow(id);
//     row.getColumn("Completed").setValue(true);
//     row.save();
class DataTableRow {
public:
    DataTableRow(const TableDescription& table, const Property& key);   // made by its table

    Property& getColumn(int index);
    Property& getColumn(std::string_view name);
    const Property& getKey() const { return mKey; }

    bool isNew() const { return !mStored; }
    bool hasUnsavedChanges() const;
    bool save();
    void reload();   // reads the database again; a player's row keeps its values
    void remove();
    void setValues(const PropertyList& values);   // these and no others, as text

private:
    friend class DataTable;
    void _read(const DatabaseIterator& columns);
    bool _write();
    void _drop();

    const TableDescription* mTable;
    Property mKey;
    PropertyList mValues;
    bool mStored = false;
    bool mHasData = false;
};

// The typed rows of one table. Those that were asked for stay in memory and keep their address.
class DataTable {
public:
    explicit DataTable(TableDescription description) : mDescription(std::move(description)) {}
    DataTable(const DataTable&) = delete;

    const TableDescription& getDescription() const { return mDescription; }

    DataTableRow& getRow(const Property& key);   // made when there is none
    // All rows, by their keys as text (1, 10, 2) or by a column.
    std::vector<DataTableRow*> getRows(int column = -1, bool descending = false);
    template <class Test> std::vector<DataTableRow*> getRowsWhere(Test test) {
        std::vector<DataTableRow*> rows = getRows();
        std::erase_if(rows, [&](DataTableRow* row) { return !test(*row); });
        return rows;
    }

    void dropMessageRows();      // of a player's table: forget all values
    void reloadDatabaseRows();   // of a content table: read them again
    void saveRows();             // all with unsaved changes

private:
    void _loadAllRows();

    TableDescription mDescription;
    std::map<std::string, DataTableRow> mRows;
};

}
