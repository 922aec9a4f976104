/*
 * Answers questions about the level database: records, neighbouring levels, numbers across
 * locations, places on the map, ducks for each gate, and titles. Single values come straight from
 * SQL queries, while whole records are copied by recordOf() from the rows of DataTableManager. A
 * location's number is part of its name, "location" plus the number, and both getLocationNumber()
 * and the queries that use SUBSTR depend on that form.
 */
#include "game/data/levels/LevelInfo.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"

#include <cstdio>
#include <utility>

namespace Fluvo::GameSettings {

namespace {

using Tessaro::DatabaseIterator;
using Tessaro::SqlValues;
using Tessaro::Vector2;
namespace TextManager = Tessaro::TextManager;

// An empty result can mean that there is no row or that its column is empty.
std::string firstText(const std::string& sql, const SqlValues& values) {
    DatabaseIterator found(kLevelDatabase, sql, values);
    return found.next() ? found.getStringAtIndex(0) : "";
}

int firstNumber(const std::string& sql, const SqlValues& values, int missing = 0) {
    DatabaseIterator found(kLevelDatabase, sql, values);
    return found.next() ? found.getIntAtIndex(0) : missing;
}

// The record is a copy, but its `placedPosition` fits the size that the screen has now. After a
// change of size, it has to be calculated again.
LevelPlacementRecord recordOf(DataTableRow& row) {
    LevelPlacementRecord level;
    auto text = [&](const char* column) { return row.getColumn(column).asString(); };
    auto number = [&](const char* column) { return row.getColumn(column).asInt(); };
    level.id = text("ID");
    level.location = text("Location");
    level.levelName = text("LevelName");
    level.fileName = text("FileName");
    level.character = stringToCharacter(text("Character"));
    level.levelType = stringToLevelType(text("LevelType"));
    level.mapPosition = row.getColumn("MapPosition").asVector2();
    level.placedPosition = placeOnMap(level.mapPosition);
    level.ducksPossible = number("DucksPossible");
    level.gateID = number("GateID");
    level.texture = text("Texture");
    level.levelOrder = number("LevelOrder");
    level.description = text("Description");
    level.mysteryLevelID = text("MysteryLevelID");
    level.shortDescription = text("ShortDescription");
    level.expertModeLevelID = text("ExpertModeLevelID");
    level.challengeOrder = number("ChallengeOrder");
    level.videoType = text("VideoType");
    level.hasLoginDuck = row.getColumn("HasLoginDuck").asBool();
    return level;
}

}

Vector2 placeOnMap(Vector2 stored) {
    Vector2 screen = Tessaro::screenMetrics().size;
    // On a 3:4 screen the factor is 1. On 1080 x 2160 it is 0.75 * 2160 / 1080 = 1.5, so x = 0.4
    // becomes 0.6. Measured in screen heights, the distance from the left edge stays the same.
    return {stored.x * 0.75f * screen.y / screen.x, stored.y};
}

bool levelExists(const std::string& levelID) {
    return DatabaseIterator(kLevelDatabase, "SELECT ID FROM LevelInfo WHERE ID = ?", {levelID}).next();
}

bool hasLostThings(const std::string& location, int levelOrder) {
    constexpr std::pair kFirst(2, 6);   // the first location and level with lost things
    // Pairs compare the location first: level 1 of "location3" is included, level 5 of "location2"
    // isn't. Unknown names have the number 0 and give false.
    return std::pair(getLocationNumber(location), levelOrder) >= kFirst;
}

std::optional<LevelPlacementRecord> findLevel(const std::string& levelID) {
    // The row is handed over as a reference, which can't express "none", so this check has to come
    // first.
    if (!levelExists(levelID))
        return {};
    return recordOf(DataTableManager::getInstance()->getLevelInfoRow(levelID));
}

std::vector<LevelPlacementRecord> getLevelsOfLocation(const std::string& location) {
    std::vector<LevelPlacementRecord> levels;
    for (DataTableRow* row : DataTableManager::getInstance()->levelInfo.getRowsBy("LevelOrder"))
        if (row->getColumn("Location").asString() == location)
            levels.push_back(recordOf(*row));
    return levels;
}

std::vector<LevelPlacementRecord> getAllLevels() {
    std::vector<LevelPlacementRecord> all;
    // Locations must be numbered without a gap, because the first one without levels ends the
    // loop. If "location4" were empty, the levels of "location5" would be missing. Levels that
    // belong to no numbered location, such as gifts, are left out. Each round goes through the
    // whole table.
    for (int number = 1;; ++number) {
        const std::vector<LevelPlacementRecord> there = getLevelsOfLocation(getLocationName(number));
        if (there.empty())
            return all;
        all.insert(all.end(), there.begin(), there.end());
    }
}

std::string getLevelLocation(const std::string& levelID) {
    std::string location = firstText("SELECT Location FROM LevelInfo WHERE ID = ?", {levelID});
    // This also covers levels whose row has an empty location.
    return location.empty() ? "location1" : location;
}

int getGlobalLevelNumber(const std::string& levelID) {
    // Looks for a level with this id, then for one whose expert version has this id, then for one whose
    // mystery version has it.
    DatabaseIterator level(
        kLevelDatabase,
        "SELECT LevelOrder, Location FROM LevelInfo WHERE ?1 IN (ID, ExpertModeLevelID, MysteryLevelID)"
        " AND LevelOrder <> -1 ORDER BY ID = ?1 DESC, ExpertModeLevelID = ?1 DESC LIMIT 1",
        {levelID});
    // An empty id would match rows that have no expert or mystery version, so it is refused.
    // Otherwise the levels of earlier locations are added: with 15 of them before "location2", its
    // third level has the number 18.
    return levelID.empty() || !level.next()
               ? -1
               : level.getIntAtIndex(0) + countLevelsBefore(level.getStringAtIndex(1));
}

// Challenges aren't counted, because they share the LevelOrder of a normal level. SUBSTR starts at
// 9 to skip the eight letters of "location". For "location1" and for unknown names the range is
// empty, and the result is 0.
int countLevelsBefore(const std::string& location) {
    return firstNumber("SELECT COUNT(*) FROM LevelInfo WHERE LevelType IN ('normal', 'duckrush')"
                       " AND CAST(SUBSTR(Location, 9) AS INTEGER) BETWEEN 1 AND ?",
                       {getLocationNumber(location) - 1});
}

std::string getLocationName(int number) { return "location" + std::to_string(number); }

int getLocationNumber(const std::string& location) {
    // Stays 0 if the name doesn't match the pattern.
    int number = 0;
    std::sscanf(location.c_str(), "location%d", &number);
    return number;
}

// Unlike the number in the name, this id comes from the map's table in the game database.
// canBeEarned() uses the -1 to recognize locations that the map doesn't have.
int getLocationIDFromName(const std::string& location) {
    DatabaseIterator found(kGameDatabase, "SELECT LocationID FROM OverworldMapInfo WHERE LocationName = ?",
                           {location});
    return found.next() ? found.getIntAtIndex(0) : -1;
}

// Joins the level to the row in its location whose LevelOrder is one higher. After the last level
// there is no such row, so the result is empty and doesn't lead into the next location. A
// challenge can have that LevelOrder too, so it is excluded.
std::string getNextLevel(const std::string& levelID) {
    return firstText(
        "SELECT next.ID FROM LevelInfo next JOIN LevelInfo level ON next.Location = level.Location "
        "AND next.LevelOrder = level.LevelOrder + 1 "
        "WHERE level.ID = ? AND level.LevelOrder <> -1 AND next.LevelType <> 'challenge'",
        {levelID});
}

// A challenge is found by the location and LevelOrder that it shares with its level. Given the id
// of a challenge, this returns the same id.
std::string getChallengeLevel(const std::string& levelID) {
    return firstText(
        "SELECT other.ID FROM LevelInfo other JOIN LevelInfo level ON other.Location = level.Location "
        "AND other.LevelOrder = level.LevelOrder "
        "WHERE level.ID = ? AND level.LevelOrder <> -1 AND other.LevelType = 'challenge'",
        {levelID});
}

std::string getMysteryLevel(const std::string& levelID) {
    return firstText("SELECT MysteryLevelID FROM LevelInfo WHERE ID = ?", {levelID});
}

// A level and its challenge form one place, so their ducks are added up under the higher of their
// gate ids. Example: if the highest gate of "location1" is 2, levels with -1 in "location2" count
// for gate 3. In "location1" there is no earlier gate, and such levels stay under the key -1.
std::map<int, int> getDucksPossibleByGate() {
    // Levels whose GateID is -1 count for the gate at the start of their location. That gate's id is one
    // higher than the highest gate id of the earlier locations.
    DatabaseIterator found(kLevelDatabase, R"(
        WITH place AS (SELECT MAX(GateID) AS gate, SUM(DucksPossible) AS ducks,
                CAST(SUBSTR(Location, 9) AS INTEGER) AS number
            FROM LevelInfo GROUP BY Location, LevelOrder HAVING gate IS NOT NULL),
        last AS (SELECT number, MAX(gate) AS gate FROM place GROUP BY number)
        SELECT CASE WHEN gate < 0 AND number > 1
                THEN (SELECT MAX(gate) FROM last WHERE last.number < place.number) + 1 ELSE gate END, SUM(ducks)
            FROM place GROUP BY 1)");
    std::map<int, int> ducks;
    while (found.next())
        ducks[found.getIntAtIndex(0)] = found.getIntAtIndex(1);
    return ducks;
}

std::string getLevelAbbreviation(int first, int second, bool isBonus, bool withLevelWord) {
    if (first == -1 || second == -1)
        return {};
    std::string head = isBonus ? TextManager::getString("BONUS_LEVEL_ABR") : std::to_string(first + 1);
    // Removes spaces at the end, which would stand before the dash. If there are only spaces, npos
    // + 1 is 0, and the whole text goes.
    head.erase(head.find_last_not_of(' ') + 1);
    return (withLevelWord ? TextManager::getString("LEVEL") + " " : "") + head +
           TextManager::getString("DASH") + std::to_string(second + 1);
}

std::string getLevelHeading(int number, bool isNight) {
    if (number < 1)
        return {};
    // getLevelAbbreviation() counts from 0 and adds 1 again, so 14 is passed as 13. The first
    // number isn't shown for a bonus level, but it must not be -1, or the text would be empty.
    return isNight ? getLevelAbbreviation(0, number - 1, true, false)
                   : TextManager::getString("LEVEL") + " " + std::to_string(number);
}

}
