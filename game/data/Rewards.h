#pragma once

#include <string>

namespace Tessaro {
class DataTableRow;
}

namespace Fluvo::GameSettings {

// Gives what a reward row lists (energy, hints, power-ups) and tells the statistics of each. The columns of a
// currency pack begin with a prefix of their own.
void grantReward(Tessaro::DataTableRow& row, const std::string& columnPrefix = {});

// "visual:1,magnet:2,wallet:5", with a sound unless it is to be silent.
void grantRewardContents(const std::string& contents, bool silent);

// The packs of the main menu, 0 to 3. One may hold a level: it is offered first, by
// Messages::kLevelOffered, and granted when the player has answered.
bool hasRewardPackLevel(int pack);
std::string getRewardPackKind(int pack);   // the first thing in it: "visual", "magnet", "onedrop", "adapter"
bool processRewardPack(int pack, bool grantNow);   // false when its level is missing

}
