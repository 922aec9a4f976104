/*
 * Reads and writes the player's values, switches and answers, which are rows of database tables.
 * Setters save their row at once, and getters ask the tables at each call. Answers are settings
 * with a prefix in their names, and have a fallback in the content database. Only the age is also
 * kept in memory: isAgeOver12() looks at nothing but that copy, so loadAge() or setAge() has to
 * run before it.
 */
#include "game/data/settings/PlayerSettings.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"

namespace Fluvo::GameSettings {

namespace {

using Tessaro::Property;

DataTableManager& tables() { return *DataTableManager::getInstance(); }

// The copy of the stored age. Until it is loaded, the player is treated as a child.
int sAge = -1;

// The questions that are asked at the first start.
constexpr const char *kAge = "Age", *kNewPublisher = "SeenNewPublisher",
                     *kTracking = "SeenTrackingPermission";

// The answer to "Age" is in the row "AnswerAge", while the content database uses the bare name.
std::string rowOf(const char* question) { return std::string("Answer") + question; }

void answer(const char* question, int value) { setSettingValue(rowOf(question), value); }

// Returns a number above 0 once the player has answered. Also finds answers in the content database, where
// earlier versions of the game stored them.
int answerTo(const char* question) {
    const int value = getSettingValue(rowOf(question)).asInt();
    // A stored 0 counts as no answer, so it doesn't hide a positive number in the content
    // database.
    return value > 0 ? value : tables().getStaticSettingsRow(question).getColumn("Value").asInt();
}

}

Property getPlayerValue(const std::string& key) {
    return tables().getPlayerDataRow(key).getColumn("EventValue");
}

std::string getPlayerText(const std::string& key) {
    return tables().getPlayerDataRow(key).getColumn("EventStringValue").asString();
}

// Writes both columns: a call without `text` replaces a stored text with "null".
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

// Also refreshes the copy for isAgeOver12().
int loadAge() { return sAge = answerTo(kAge); }

void setAge(int age) {
    answer(kAge, age);
    sAge = age;
}

// Ages are whole numbers, so over 12 means 13 or more. An unknown age gives false.
bool isAgeOver12() { return sAge >= kGrownUpAge; }

bool hasSeenNewPublisher() { return answerTo(kNewPublisher) > 0; }
void setSeenNewPublisher(bool seen) { answer(kNewPublisher, seen); }

// Children and players of unknown age count as having seen the question, so it needn't be shown to
// them. isTrackingAllowed() stays false for them all the same.
bool hasSeenTrackingPermission() { return loadAge() < kGrownUpAge || answerTo(kTracking) > 0; }
void setSeenTrackingPermission(bool seen) { answer(kTracking, seen); }

bool isTrackingAllowed() {
    // Loads the age itself, so it doesn't depend on an earlier loadAge(). Having seen the question
    // isn't enough: the switch must be on too.
    return loadAge() >= kGrownUpAge && answerTo(kTracking) > 0 && getSettingValue("TrackingAllowed").asBool();
}
void setTrackingAllowed(bool allowed) { setSettingValue("TrackingAllowed", allowed); }

bool getRemovedEnergyScreenFlag() { return getPlayerValue("DidRemoveEnergyScreen").asBool(); }
void setRemovedEnergyScreenFlag(bool seen) { setPlayerValue("DidRemoveEnergyScreen", seen); }

bool allowGameServicesLoginPrompt() { return getSettingValue("AllowGameServicesLoginPrompt").asInt() != 0; }

float getTuningValue(const std::string& variable, float missing) {
    // The name is bound to the question mark, so it needs no quotes. If there are several rows,
    // the first one counts; if there is none, the caller gets `missing`.
    Tessaro::DatabaseIterator found(kGameDatabase, "SELECT Value FROM HintPowerupInfo WHERE Variable = ?",
                                    {variable});
    return found.next() ? found.getFloatAtIndex(0) : missing;
}

bool isExpertModeAvailable() {
    return tables().getStaticSettingsRow("ExpertModeAvailable").getColumn("Value").asBool();
}

}
