#pragma once

#include <string>
#include <vector>

namespace Fluvo {

// Something that is in a niche of the dresser, or missing there, and the texts of its card.
struct ShelfItem {
    int id = 0;            // id of its row in the tables; achievements are numbered from 0
    std::string heading;   // text above its row; a different one begins a new row
    std::string icon;      // this and the card are pictures in the texture folder
    std::string card;
    std::string name, words;   // text keys
    std::string wayThere;      // text key: how to win a duck
    bool isOwned = false;
    bool isNew = false;   // the player hasn't looked at it yet
    std::string key;      // id of the achievement, or of the one that wins the duck
    std::string level;    // the level in the drawer below its row
};

// All items of a kind that the player has or can get. Items of locations that the game doesn't have yet are
// left out, unless the player has them already.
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
