#pragma once

#include <string>
#include <vector>

namespace Tessaro {
class DataTableRow;
}

namespace Fluvo::GameSettings {

// Gives the player what a reward row lists (energy, hints, power-ups), and logs an event for each.
// `columnPrefix` is "Burstly_" for the rows of reward packs.
void grantReward(Tessaro::DataTableRow& row, const std::string& columnPrefix = {});
// Returns what the player would really get now, like "wallet:2,visual:1": energy has a maximum.
std::string describeReward(Tessaro::DataTableRow& row);

struct Gift {
    std::string picture;   // its path
    int amount;
};
std::vector<Gift> listGifts(const std::string& contents);   // for the card that shows them

// Gives the player contents such as "visual:1,magnet:2,wallet:5". `silent`: without a sound, unless they
// include energy.
void grantRewardContents(const std::string& contents, bool silent);

// The reward packs of the main menu, 0 to 3. If a pack contains a level, processRewardPack() only sends
// Messages::kLevelOffered. When the player has answered, call it again with `grantNow`.
bool hasRewardPackLevel(int pack);
std::string getRewardPackKind(int pack);   // the first thing in it: "visual", "magnet", "onedrop", "adapter"
bool processRewardPack(int pack, bool grantNow);   // false: its level is missing

}
