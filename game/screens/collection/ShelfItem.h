#pragma once

#include "game/ui/ScreenArguments.h"

#include <string>
#include <vector>

namespace Fluvo {

// An item for a niche of the dresser, whether the player has it or not. Tapping it opens a card with its
// texts.
struct ShelfItem {
    int id = 0;            // id of its row in the tables; achievements are numbered from 0
    std::string heading;   // text above the item's row; an item with another heading begins a new row
    std::string icon;      // `icon` and `card` are files in the texture folder
    std::string card;
    std::string name, words;   // text keys
    std::string wayThere;      // text key: how to win a duck
    bool isOwned = false;
    bool isNew = false;   // the player hasn't looked at it yet
    std::string key;      // id of this achievement, or of the one that wins this duck
    std::string level;    // the level in the drawer below the item's row
};

// The items of each kind. Items that can't be won yet are left out, but finds and ducks stay if the player
// has something in the same row.
namespace ShelfItems {

std::vector<ShelfItem> finds();
std::vector<ShelfItem> ducks();
std::vector<ShelfItem> achievements();
std::vector<ShelfItem> agents();   // of the second story; `key` is part of the names of their pictures

// The card that a duck at home has. If it doesn't accompany the player yet, the card offers that.
Dialogue makeDuckCard(const ShelfItem& duck);
Dialogue makeNewDuckCard(const ShelfItem& duck);   // also says that the duck has just come home
// Call it when the player has read the card.
void meetDuck(int id, bool comesAlong);
void markDuckSeen(int id, bool isSeen = true);
void markAgentSeen(int id);

// The player has earned achievements since they last opened their page.
bool hasNewAchievements();
void markAchievementsSeen();
bool isAnythingNew();

}

}
