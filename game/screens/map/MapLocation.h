#pragma once

#include "game/data/levels/LevelInfo.h"
#include "game/screens/map/LocationContent.h"

#include <string>
#include <vector>

namespace Fluvo {

// A location as its map shows it: its content, its levels, and the player's progress there.
struct MapLocation {
    std::string name = "location1";
    bool isExpert = false;   // at night: levels are played in their expert versions
    LocationContent content;
    std::vector<LevelPlacementRecord> levels;   // sorted by order; challenges come last
    // For the map editor: shows every level as won and every gate as closed, and doesn't change the progress.
    bool isEdited = false;

    void load(LocationContent read);

    Vector2 placeOf(const LevelPlacementRecord& level) const;   // in pixels of the map
    const std::string& progressId(const LevelPlacementRecord& level) const {
        return isExpert ? level.expertModeLevelID : level.id;
    }
    // False at night, if the level has no expert version.
    bool isPlayed(const LevelPlacementRecord& level) const { return !progressId(level).empty(); }
    bool isUnlocked(const LevelPlacementRecord& level) const;
    // The levels before the first gate of the map are open from the start, but not their challenges.
    bool isOpenFromStart(const LevelPlacementRecord& level) const;
    bool isReached(const LevelPlacementRecord& level) const;   // at night, all levels are
    bool isWon(const LevelPlacementRecord& level) const;
    const LevelPlacementRecord* findByOrder(int order) const;   // ignores challenges; null: there is none
    // The next level that isn't won, or if all are won, the next one. Null: there is none.
    const LevelPlacementRecord* findNext(const LevelPlacementRecord& played) const;
    // How far the player has come: the last unlocked level that follows one that is won, or else the first
    // level. At night, the first that isn't won. Null: there is none.
    const LevelPlacementRecord* getReached() const;
    // The level to play next: the one that the player has reached or, if it is won, the first that was left
    // out. If none was, it is the reached one again. Null: there is none.
    const LevelPlacementRecord* getNext() const;
    const LevelPlacementRecord* findByProgress(const std::string& levelID) const;
    // All levels here are won, and the player may go to the next location.
    bool leadsOn() const;

    // The ducks of a level with its challenges, or of the whole location.
    struct Ducks {
        int collected = 0;
        int possible = 0;
    };
    Ducks ducksAt(const LevelPlacementRecord& level) const;
    Ducks ducksOfAll() const;
    int countNewDucks() const;   // ducks that haven't flown to the counter yet

    int number() const;                                // 12 for "location12"
    static bool exists(const std::string& location);   // the game has this location, and its files
    static bool isOpen(const std::string& location);   // the player may go there
    static bool isNew(const std::string& location);    // the player has never been there
    std::string next() const { return GameSettings::getLocationName(number() + 1); }
};

}
