/*
 * Reads and writes single values by key in the rows of DataTableManager: the player's data, his
 * settings and the game's static settings. Each setter changes the columns and then saves the row,
 * since ProgressStore only hears of rows that are saved. The age is also kept in sAge, which
 * isAgeOver12() reads without going to the table, so loadAge() or setAge() has to come first.
 */
#include "game/data/PlayerSettings.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"

namespace Fluvo::GameSettings {

namespace {

using Tessaro::Property;

DataTableManager& tables() { return *DataTableManager::getInstance(); }

// Stays -1 until an age is loaded or set, and until then isAgeOver12() is false whatever the table
// holds.
int sAge = -1;

// A question that was answered has a value above 0.
bool isAnswered(const char* question) {
    return tables().getStaticSettingsRow(question).getColumn("Value").asInt() > 0;
}

void answer(const char* question, int value) {
    DataTableRow& row = tables().getStaticSettingsRow(question);
    row.getColumn("Value") = value;
    row.save();
}

}

Property getPlayerValue(const std::string& key) {
    return tables().getPlayerDataRow(key).getColumn("EventValue");
}

std::string getPlayerText(const std::string& key) {
    return tables().getPlayerDataRow(key).getColumn("EventStringValue").asString();
}

// Both columns are replaced together: a call that leaves out the text puts "null" over the one
// that was there.
void setPlayerValue(const std::string& key, const Property& value, const std::string& text) {
    DataTableRow& row = tables().getPlayerDataRow(key);
    row.getColumn("EventValue") = value;
    row.getColumn("EventStringValue") = text;
    row.save();
}

Property getSettingValue(const std::string& name) {
    return tables().getPlayerSettingsRow(name).getColumn("Value");
}

void setSettingValue(const std::string& name, const Property& value) {
    DataTableRow& row = tables().getPlayerSettingsRow(name);
    row.getColumn("Value") = value;
    row.save();
}

bool isCloudSyncEnabled() { return getSettingValue("CloudSync").asBool(); }
void setCloudSyncEnabled(bool enabled) { setSettingValue("CloudSync", enabled); }

int loadAge() { return sAge = tables().getStaticSettingsRow("Age").getColumn("Value").asInt(); }

void setAge(int age) {
    answer("Age", age);
    sAge = age;
}

bool isAgeOver12() { return sAge > 12; }

bool hasSeenNewPublisher() { return isAnswered("SeenNewPublisher"); }
void setSeenNewPublisher(bool seen) { answer("SeenNewPublisher", seen); }

// An age below 13 counts as already asked, so 12, or 0 for no age yet, gives true whatever was
// answered. loadAge() also refreshes sAge.
bool hasSeenTrackingPermission() { return loadAge() < 13 || isAnswered("SeenTrackingPermission"); }
void setSeenTrackingPermission(bool seen) { answer("SeenTrackingPermission", seen); }

bool getRemovedEnergyScreenFlag() { return getPlayerValue("DidRemoveEnergyScreen").asBool(); }
void setRemovedEnergyScreenFlag(bool seen) { setPlayerValue("DidRemoveEnergyScreen", seen); }

bool allowGameServicesLoginPrompt() { return getSettingValue("AllowGameServicesLoginPrompt").asInt() != 0; }

float getTuningValue(const std::string& variable, float missing) {
    // The name is bound to the placeholder, so quotes in it can't change the query. Only the first
    // row found counts.
    Tessaro::DatabaseIterator found(kGameDatabase, "SELECT Value FROM HintPowerupInfo WHERE Variable = ?",
                                    {variable});
    return found.next() ? found.getFloatAtIndex(0) : missing;
}

bool isExpertModeAvailable() {
    return tables().getStaticSettingsRow("ExpertModeAvailable").getColumn("Value").asBool();
}

}
