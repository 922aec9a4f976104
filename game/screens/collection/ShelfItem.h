#pragma once

#include <string>
#include <vector>

namespace Fluvo {

// What stands in a niche of the dresser, or is missing there, and what its card says.
struct ShelfItem {
    int id = 0;            // of its row in the tables; achievements are counted from 0
    std::string heading;   // words over its row; another one begins a new row
    std::string icon;      // pictures in the texture folder
    std::string card;
    std::string name, words;   // keys
    std::string wayThere;      // key: how a duck is won
    bool isOwned = false;
    bool isNew = false;   // the player hasn't looked at it yet
    std::string key;      // of an achievement, also that a duck is won with
    std::string level;    // waits in the drawer below its row
};

// All of a kind that the player has or can get. What belongs to a place that the game doesn't have yet stays
// out, unless he has it already.
namespace ShelfItems {

std::vector<ShelfItem> finds();
std::vector<ShelfItem> ducks();
std::vector<ShelfItem> achievements();
std::vector<ShelfItem> agents();   // of the second story; their key is the name of their pictures

void markDuckSeen(int id, bool isSeen = true);
void markAgentSeen(int id);
bool isAnythingNew();

}

}
