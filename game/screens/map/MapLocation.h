#pragma once

#include "game/data/LevelInfo.h"
#include "game/screens/map/LocationContent.h"

#include <string>
#include <vector>

namespace Fluvo {

// A location as its map shows it: what it is made of, its levels, and how far the player has come there.
struct MapLocation {
    std::string name = "location1";
    bool isExpert = false;   // every level in its expert version, where there are any
    LocationContent content;
    std::vector<LevelPlacementRecord> levels;   // in their order, challenges behind all others
    // For the map editor: shows every level as won and every gate as closed, and leaves the progress alone.
    bool isEdited = false;

    void load(LocationContent read);

    Vector2 placeOf(const LevelPlacementRecord& level) const;   // pixels of the map
    const std::string& progressId(const LevelPlacementRecord& level) const {
        return isExpert ? level.expertModeLevelID : level.id;
    }
    bool isPlayed(const LevelPlacementRecord& level) const {
        return !progressId(level).empty();
    }   // in this mode
    bool isUnlocked(const LevelPlacementRecord& level) const;
    bool isWon(const LevelPlacementRecord& level) const;
    const LevelPlacementRecord* findByOrder(int order) const;   // no challenge; null when there is none
    // Where the player has come: the last one that is open, or, when all are, the first that isn't won. Null
    // when there is none.
    const LevelPlacementRecord* getReached() const;
    const LevelPlacementRecord* findByProgress(const std::string& levelID) const;

    // Of a level and the challenges that belong to it.
    struct Ducks {
        int collected = 0;
        int possible = 0;
    };
    Ducks ducksAt(const LevelPlacementRecord& level) const;
    Ducks ducksOfAll() const;
    int countNewDucks() const;   // that haven't flown to the counter yet

    int number() const;   // 12 of "location12"
    static std::string nameOf(int number) { return "location" + std::to_string(number); }
    static bool exists(const std::string& location);   // and its files are there
    static bool isOpen(const std::string& location);   // the player may go there
    static bool isNew(const std::string& location);    // the player has never been there
    std::string next() const { return nameOf(number() + 1); }
};

}
