#include "engine/data/DataTable.h"

#include "engine/core/Assert.h"
#include "engine/core/Message.h"
#include "engine/data/DatabaseManager.h"

#include <algorithm>

namespace Tessaro {

namespace {

// "ID, Location, LevelName", or with " = ?" behind each name.
std::string columnList(const TableDescription& table, const char* suffix = "") {
    std::string list;
    for (const TableColumn& column : table.columns)
        list.append(list.empty() ? "" : ", ").append(column.name).append(suffix);
    return list;
}

std::string selectAll(const TableDescription& table) {
    return "SELECT " + columnList(table) + " FROM " + table.name;
}

std::string whereKey(const TableDescription& table) {
    return std::string(" WHERE ") + table.columns[table.keyColumn].name + " = ?";
}

Property readColumn(const DatabaseIterator& row, int column, Property::Type type) {
    if (row.isNullAtIndex(column))
        return {};
    switch (type) {
    case Property::Bool:
        return row.getBoolAtIndex(column);
    case Property::Int:
        return row.getIntAtIndex(column);
    case Property::Float:
        return row.getFloatAtIndex(column);
    default:
        return row.getStringAtIndex(column);
    }
}

// As its column wants it: a value that was never set is 0 in a column of numbers.
Property columnValue(const Property& value, Property::Type type) {
    Property text(value.asString());
    switch (type) {
    case Property::Bool:
        return text.asBool();
    case Property::Int:
        return text.asInt();
    case Property::Float:
        return text.asFloat();
    default:
        return text;
    }
}

}

int TableDescription::indexOf(std::string_view column) const {
    auto found = std::ranges::find(columns, column, &TableColumn::name);
    return found == columns.end() ? -1 : int(found - columns.begin());
}

DataTableRow::DataTableRow(const TableDescription& table, const Property& key) : mTable(&table), mKey(key) {}

Property& DataTableRow::getColumn(int index) {
    TESSARO_ASSERT(index >= 0 && index < int(mTable->columns.size()));
    return getColumn(mTable->columns[index].name);
}

Property& DataTableRow::getColumn(std::string_view name) {
    if (Property* value = mValues.getValueForKey(name))
        return *value;
    mValues.setValueForKey(std::string(name), {});
    return *mValues.getValueForKey(name);
}

void DataTableRow::reload() {
    if (!mTable->ofPlayer) {
        DatabaseIterator found(mTable->database, selectAll(*mTable) + whereKey(*mTable), {mKey.asString()});
        mStored = found.next();
        if (mStored)
            return _read(found);
    }
    getColumn(mTable->keyColumn) = mKey;
    getColumn(mTable->keyColumn).clearChanged();
    mHasData = true;
}

void DataTableRow::_read(const DatabaseIterator& columns) {
    for (int i = 0; i < int(mTable->columns.size()); ++i) {
        getColumn(i) = readColumn(columns, i, mTable->columns[i].type);
        getColumn(i).clearChanged();
    }
    mStored = true;
    mHasData = true;
}

bool DataTableRow::hasUnsavedChanges() const {
    return std::any_of(mValues.begin(), mValues.end(),
                       [](const auto& value) { return value.second.hasChanged(); });
}

bool DataTableRow::save() {
    if (!mHasData)
        return false;
    if (mTable->ofPlayer) {
        Message message{kGameMessages, kRowChanged, mValues};
        message.properties.setValueForKey("_tableName", mTable->name);
        message.properties.setValueForKey("_key", mKey);
        BroadcastManager::getInstancePtr()->messageTx(message);
    } else if (!_write()) {
        return false;
    }
    for (auto& [name, value] : mValues)
        value.clearChanged();
    mStored = true;
    return true;
}

bool DataTableRow::_write() {
    if (mStored && !hasUnsavedChanges())
        return true;
    SqlValues values;
    for (const TableColumn& column : mTable->columns)
        values.push_back(columnValue(getColumn(column.name), column.type));
    if (!mStored) {
        std::string places = "?";
        for (std::size_t i = 1; i < values.size(); ++i)
            places += ", ?";
        return DatabaseManager::executeQuery(
            mTable->database,
            "INSERT INTO " + mTable->name + " (" + columnList(*mTable) + ") VALUES (" + places + ")", values);
    }
    values.push_back(mKey.asString());
    return DatabaseManager::executeQuery(
        mTable->database,
        "UPDATE " + mTable->name + " SET " + columnList(*mTable, " = ?") + whereKey(*mTable), values);
}

void DataTableRow::remove() {
    if (mTable->ofPlayer)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kRowChanged,
                                                      {{"_tableName", mTable->name}, {"_key", mKey}});
    else
        DatabaseManager::executeQuery(mTable->database, "DELETE FROM " + mTable->name + whereKey(*mTable),
                                      {mKey.asString()});
    _drop();
}

void DataTableRow::setValues(const PropertyList& values) {
    mValues.clear();
    for (const auto& [name, value] : values)
        mValues.setValueForKey(name, value.asString());
    mStored = true;
}

void DataTableRow::_drop() {
    mValues.clear();
    mHasData = false;
    mStored = false;
}

DataTableRow& DataTable::getRow(const Property& key) {
    DataTableRow& row = mRows.try_emplace(key.asString(), mDescription, key).first->second;
    if (!row.mHasData)
        row.reload();
    return row;
}

void DataTable::_loadAllRows() {
    DatabaseIterator all(mDescription.database, selectAll(mDescription));
    while (all.next()) {
        std::string key = all.getStringAtIndex(mDescription.keyColumn);
        DataTableRow& row = mRows.try_emplace(key, mDescription, key).first->second;
        if (!row.mHasData)
            row._read(all);
    }
}

std::vector<DataTableRow*> DataTable::getRows(int column, bool descending) {
    if (!mDescription.ofPlayer)
        _loadAllRows();
    std::vector<DataTableRow*> rows;
    for (auto& [key, row] : mRows)
        if (row.mHasData)
            rows.push_back(&row);
    if (column < 0)
        return rows;
    Property::Type type = mDescription.columns[column].type;
    bool byNumber = type == Property::Bool || type == Property::Int || type == Property::Float;
    std::ranges::stable_sort(rows, [&](DataTableRow* a, DataTableRow* b) {
        const std::string& left = a->getColumn(column).asString();
        const std::string& right = b->getColumn(column).asString();
        return byNumber ? Property(left).asFloat() < Property(right).asFloat() : left < right;
    });
    if (descending)
        std::ranges::reverse(rows);
    return rows;
}

void DataTable::dropMessageRows() {
    if (mDescription.ofPlayer)
        for (auto& [key, row] : mRows)
            row._drop();
}

void DataTable::reloadDatabaseRows() {
    if (!mDescription.ofPlayer)
        for (auto& [key, row] : mRows)
            row.reload();
}

void DataTable::saveRows() {
    for (auto& [key, row] : mRows)
        if (row.hasUnsavedChanges())
            row.save();
}

}
