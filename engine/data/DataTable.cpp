/*
 * Gives access to table rows by key, whether they come from a content database or belong to the
 * player. DataTable creates a row in its map when it is first asked for, and reload() fills it.
 * Callers change values through the references from getColumn, and save() then writes the changes
 * with SQL or broadcasts the whole row. Two flags steer this: mHasData tells that the row has been
 * filled, mStored that it exists in the database or the player's data.
 */
#include "engine/data/DataTable.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/data/DatabaseManager.h"

#include <algorithm>
#include <utility>

namespace Tessaro {

namespace {

void logUnknownColumn(const std::string& table, const std::string& column) {
    Logger::printf("Tessaro", Logger::Error, "%s has no column %s\n", table.c_str(), column.c_str());
}

UnknownColumnHandler sUnknownColumn = logUnknownColumn;

}

UnknownColumnHandler setUnknownColumnHandler(UnknownColumnHandler handler) {
    // Null selects the logging handler, so getColumn can call the handler without a check. Passing
    // the returned one back restores it.
    return std::exchange(sUnknownColumn, handler ? handler : logUnknownColumn);
}

bool TableDescription::hasColumn(std::string_view column) const {
    if (column == keyColumn || std::ranges::find(columns, column) != columns.end())
        return true;
    if (ofPlayer())
        return false;
    // LIMIT 0 returns no rows, but still the names of the columns.
    const DatabaseIterator table(database, "SELECT * FROM " + name + " LIMIT 0");
    for (int i = 0; i < table.getColumnCount(); ++i)
        if (table.getColumnName(i) == column)
            return true;
    return table.getColumnCount() == 0;   // the table can't be read: the column may exist
}

DataTableRow::DataTableRow(const TableDescription& table, const Property& key) : mTable(&table), mKey(key) {}

Property& DataTableRow::getColumn(std::string_view name) {
    // Values that are present are returned first, so the check of the name, which may need a
    // query, only runs for missing ones.
    if (Property* value = mValues.getValueForKey(name))
        return *value;
    if (!mTable->hasColumn(name)) {
        sUnknownColumn(mTable->name, std::string(name));
        static Property sNothing;
        // All unknown columns share this value. It is emptied on each such call, so whatever a
        // caller wrote into it is lost.
        return sNothing = {};
    }
    mValues.setValueForKey(std::string(name), {});
    return *mValues.getValueForKey(name);
}

void DataTableRow::reload() {
    if (!mTable->ofPlayer()) {
        DatabaseIterator found(mTable->database,
                               "SELECT * FROM " + mTable->name + " WHERE " + mTable->keyColumn + " = ?",
                               {mKey.asString()});
        // If the key isn't in the database, the row becomes new and loses its old values. Only the
        // key is then filled in below, so that the INSERT of the first save() can include it.
        mStored = found.next();
        if (mStored)
            return _read(found);
        mValues.clear();
    }
    getColumn(mTable->keyColumn) = mKey;
    mHasData = true;
}

// Reads all values as text, since text can be read as any type.
void DataTableRow::_read(const DatabaseIterator& row) {
    mValues.clear();
    for (int i = 0; i < row.getColumnCount(); ++i) {
        mValues.setValueForKey(row.getColumnName(i), row.getStringAtIndex(i));
        // Values that were just read aren't changes; otherwise the next save() would write them
        // all back.
        getColumn(row.getColumnName(i)).clearChanged();
    }
    mStored = true;
    mHasData = true;
}

bool DataTableRow::save() {
    // After remove() or a drop, a row that the caller still holds can't be saved.
    // DataTable::getRow must fill it again first.
    if (!mHasData)
        return false;
    if (mTable->ofPlayer()) {
        Message message{kGameMessages, kRowChanged, mValues};
        message.properties.setValueForKey("_tableName", mTable->name);
        message.properties.setValueForKey("_key", mKey);
        BroadcastManager::getInstancePtr()->messageTx(message);
    } else if (!_write()) {
        return false;
    }
    // Reached only on success. If the database reports an error, the values stay marked as changed
    // and the next save() tries them again.
    for (auto& [name, value] : mValues)
        value.clearChanged();
    mStored = true;
    return true;
}

bool DataTableRow::_write() {
    std::string columns, places, changes;
    SqlValues values;
    for (const auto& [name, value] : mValues)
        if (value.hasChanged()) {
            // `values` is still empty at the first change, so that one gets no comma. Changed
            // columns Name and Price give "Name, Price", "?, ?" and "Name = ?, Price = ?", in the
            // same order as the values.
            const char* comma = values.empty() ? "" : ", ";
            columns += comma + name;
            places += comma + std::string("?");
            changes += comma + name + " = ?";
            values.push_back(value);
        }
    // Without changes there is nothing to write, and the statements below would have empty lists.
    if (values.empty())
        return true;
    if (!mStored)
        return DatabaseManager::executeQuery(
            mTable->database, "INSERT INTO " + mTable->name + " (" + columns + ") VALUES (" + places + ")",
            values);
    // The key belongs to the last "?" of the UPDATE, so it must follow the changed values. The
    // INSERT above must not get it.
    values.push_back(mKey.asString());
    return DatabaseManager::executeQuery(
        mTable->database,
        "UPDATE " + mTable->name + " SET " + changes + " WHERE " + mTable->keyColumn + " = ?", values);
}

void DataTableRow::remove() {
    if (mTable->ofPlayer())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kRowChanged,
                                                      {{"_tableName", mTable->name}, {"_key", mKey}});
    else
        DatabaseManager::executeQuery(mTable->database,
                                      "DELETE FROM " + mTable->name + " WHERE " + mTable->keyColumn + " = ?",
                                      {mKey.asString()});
    // The object stays in the table's map, so pointers to it remain valid, but getRows() leaves it
    // out.
    _drop();
}

void DataTableRow::setValues(const PropertyList& values) {
    mValues.clear();
    for (const auto& [name, value] : values)
        mValues.setValueForKey(name, value.asString());
    // From now on isNew() is false and getRows() includes the row.
    mStored = true;
}

void DataTableRow::_drop() {
    mValues.clear();
    mHasData = false;
    mStored = false;
}

DataTableRow& DataTable::getRow(const Property& key) {
    // Keys are compared as text, so the number 1 and the text "1" lead to the same row. An
    // existing row is kept as it is.
    DataTableRow& row = mRows.try_emplace(key.asString(), mDescription, key).first->second;
    if (!row.mHasData)
        row.reload();
    return row;
}

void DataTable::_loadAllRows() {
    DatabaseIterator all(mDescription.database,
                         "SELECT *, " + mDescription.keyColumn + " FROM " + mDescription.name);
    while (all.next()) {
        // The query adds the key once more as the last column, so it is found here wherever it
        // stands in the table.
        std::string key = all.getStringAtIndex(all.getColumnCount() - 1);
        DataTableRow& row = mRows.try_emplace(key, mDescription, key).first->second;
        // Rows that are already filled are skipped, which keeps their unsaved changes.
        if (!row.mHasData)
            row._read(all);
    }
}

std::vector<DataTableRow*> DataTable::getRows() {
    if (!mDescription.ofPlayer())
        _loadAllRows();
    std::vector<DataTableRow*> rows;
    // Rows that were asked for but never saved are in the map too; mStored filters them out.
    for (auto& [key, row] : mRows)
        if (row.mStored)
            rows.push_back(&row);
    return rows;
}

std::vector<DataTableRow*> DataTable::getRowsBy(std::string_view column) {
    std::vector<DataTableRow*> rows = getRows();
    // The sort is stable, so rows with equal numbers stay sorted by key.
    std::ranges::stable_sort(rows, {}, [&](DataTableRow* row) { return row->getColumn(column).asInt(); });
    return rows;
}

// The rows remain in the map without values, ready to be filled again by setValues.
void DataTable::dropMessageRows() {
    if (mDescription.ofPlayer())
        for (auto& [key, row] : mRows)
            row._drop();
}

// Unsaved changes are lost if the row is found again in the database. Rows that nobody has asked
// for yet aren't read here.
void DataTable::reloadDatabaseRows() {
    if (!mDescription.ofPlayer())
        for (auto& [key, row] : mRows)
            row.reload();
}

}
