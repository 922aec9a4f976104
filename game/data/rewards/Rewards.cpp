/*
 * Turns database rows and short texts such as "visual:1,magnet:2" into energy, hints and power-ups
 * for the player. One table, kRewards, joins the columns of rows, the names in texts, the words in
 * events, the pictures and the functions that give an amount, so granting, describing and listing
 * are all loops over it. describeReward() writes the format that readContents() parses, so its
 * result suits listGifts() and grantRewardContents(). A reward pack is a row whose columns have a
 * prefix. If it contains a level, it takes two calls of processRewardPack(): one offers the level,
 * the other gives the contents.
 */
#include "game/data/rewards/Rewards.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "engine/sound/SoundManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelChoice.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Fluvo::GameSettings {

namespace {

using Tessaro::BroadcastManager;
using Tessaro::kGameMessages;
using Tessaro::PropertyList;

constexpr int kRewardSound = 604;

struct RewardKind {
    const char* column;   // of reward tables
    const char* name;     // in grantRewardContents()
    const char* action;   // in events
    const char* type;
    // If empty, descriptions and gift cards leave this kind out, but grantReward() still logs it.
    const char* picture;
    void (*give)(int amount);
};

// Has a name, unlike the other functions in the table, because describeReward() compares `give`
// with it to recognise energy.
void giveEnergy(int amount) { energySystem().addEnergy(float(amount)); }

// The order counts: events and descriptions follow it, and getRewardPackKind() returns the first
// kind that a pack has.
const RewardKind kRewards[] = {
    {"Energy", "wallet", "earn_energy", "energy", "PFD2_UI_global_symbol_energy.png", giveEnergy},
    {"TextHint", "text", "earn_hint", "text", "", [](int) {}},   // text hints are free
    {"VisualHint", "visual", "earn_hint", "visual", "PFD2_UI_sign_hint.webp",
     [](int n) { hints().addCount(n); }},
    {"Vaccum", "magnet", "earn_powerup", "magnetic", "PFD2_UI_powerup_magnet.webp",
     [](int n) { powerups().addCount(kMagnet, n); }},
    {"Prefill", "onedrop", "earn_powerup", "drop", "PFD2_UI_powerup_drop.webp",
     [](int n) { powerups().addCount(kDrop, n); }},
    {"Adapter", "adapter", "earn_powerup", "adapter", "PFD2_UI_powerup_adapter.webp",
     [](int n) { powerups().addCount(kAdapter, n); }},
};

// Packs have no column for energy.
int amountOf(DataTableRow& row, const std::string& column) {
    // A missing column counts as 0, so the same loop works for tables with different columns.
    return row.hasColumn(column) ? row.getColumn(column).asInt() : 0;
}

// Reads "visual:1,magnet:2". Leaves out items without an amount.
std::vector<std::pair<std::string, int>> readContents(const std::string& contents) {
    std::vector<std::pair<std::string, int>> items;
    // In "magnet:2" the colon is at 6, so the name is the first 6 characters and the number starts
    // at 7. atoi() returns 0 for text that isn't a number, and such an item stays in the list.
    for (const std::string& item : Tessaro::StringHelper::split(contents, ','))
        if (const std::size_t colon = item.find(':'); colon != item.npos)
            items.push_back({item.substr(0, colon), std::atoi(item.c_str() + colon + 1)});
    return items;
}

// Packs count from 0 but their rows from 1, so pack 3 is in row 4. The row is reloaded at each
// call.
DataTableRow& packRow(int pack) {
    DataTableRow& row = DataTableManager::getInstance()->currencyPacks.getRow(pack + 1);
    row.reload();
    return row;
}

// Some rows hold the word "NULL" for no level. It becomes an empty text, so callers have one case
// to test.
std::string levelOf(DataTableRow& pack) {
    std::string level = pack.getColumn("Burstly_LevelID").asString();
    return level == "NULL" ? "" : level;
}

}

// The prefix and the column form the full name, such as "Burstly_Prefill". Amounts of 0 or less
// are neither given nor logged.
void grantReward(DataTableRow& row, const std::string& columnPrefix) {
    for (const RewardKind& kind : kRewards) {
        const int amount = amountOf(row, columnPrefix + kind.column);
        if (amount <= 0)
            continue;
        kind.give(amount);
        FluvoGame::getInstancePtr()->logEvent("game_action",
                                              {{"context", getLocationIDFromName(playerPlace().location)},
                                               {"action", kind.action},
                                               {"type", kind.type},
                                               {"level", getGlobalLevelNumber(playerPlace().level)},
                                               {"message", amount}});
    }
}

std::string describeReward(DataTableRow& row) {
    std::string contents;
    for (const RewardKind& kind : kRewards) {
        int amount = amountOf(row, kind.column);
        // Only whole units that still fit are promised: with a maximum of 5, an energy of 3.5 and
        // a reward of 3, this is min(3, int(1.501)) = 1. The 0.001 keeps a difference of 1.9999
        // from being cut to 1. At full energy the result is 0, and the item is left out.
        if (kind.give == giveEnergy)
            amount =
                std::min(amount, int(energySystem().getMaxEnergy() - energySystem().getEnergy() + 0.001f));
        // The inner brackets build a std::string first, since a char pointer and a literal can't
        // be added.
        if (amount > 0 && *kind.picture)
            contents += (contents.empty() ? "" : ",") + (kind.name + (":" + std::to_string(amount)));
    }
    return contents;
}

// Keeps the order of the text. Names that aren't in kRewards add nothing, and energy isn't limited
// to what fits.
std::vector<Gift> listGifts(const std::string& contents) {
    std::vector<Gift> gifts;
    for (const auto& [name, amount] : readContents(contents))
        for (const RewardKind& kind : kRewards)
            if (name == kind.name && *kind.picture)
                gifts.push_back({std::string("/Fluvo/Textures/") + kind.picture, amount});
    return gifts;
}

// Logs no events, unlike grantReward(). Names that aren't in kRewards are skipped.
void grantRewardContents(const std::string& contents, bool silent) {
    for (const auto& [name, amount] : readContents(contents)) {
        for (const RewardKind& kind : kRewards)
            if (amount != 0 && name == kind.name)
                kind.give(amount);
        // Runs after the loop above has added the amount, and even if the amount is 0.
        if (name == "wallet") {
            refillEnergy();
            silent = false;
        }
    }
    if (!silent)
        Tessaro::SoundManager::getInstancePtr()->playSound(kRewardSound);
}

// Also false for a pack without a level, which processRewardPack() grants at once.
bool hasRewardPackLevel(int pack) {
    std::string level = levelOf(packRow(pack));
    return !level.empty() && levelExists(level);
}

// A pack with 2 in "Burstly_Vaccum" and 1 in "Burstly_Prefill" is a "magnet", since that kind
// comes earlier in kRewards. Returns an empty text if no amount is above 0.
std::string getRewardPackKind(int pack) {
    DataTableRow& row = packRow(pack);
    for (const RewardKind& kind : kRewards)
        if (amountOf(row, std::string("Burstly_") + kind.column) > 0)
            return kind.name;
    return "";
}

bool processRewardPack(int pack, bool grantNow) {
    Tessaro::Logger::printf("PFD", Tessaro::Logger::Info, "processing pack %d\n", pack);
    DataTableRow& row = packRow(pack);
    std::string level = levelOf(row);
    // A pack with a level leaves this block without giving anything: true means that the offer has
    // been sent. With `grantNow` the level isn't checked again.
    if (!grantNow && !level.empty()) {
        if (!levelExists(level)) {
            Tessaro::Logger::printf("PFD", Tessaro::Logger::Warn, "warning level %s not available\n",
                                    level.c_str());
            return false;
        }
        PropertyList offer = {{"level", level}};
        LevelChoice{.id = level, .from = LevelOrigin::Gift, .gift = pack}.writeTo(offer);
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLevelOffered, offer);
        return true;
    }
    FluvoGame::getInstancePtr()->logEvent(
        "game_action", {{"context", "burstly reward"}, {"action", "main_offer_accepted"}, {"message", pack}});
    grantReward(row, "Burstly_");
    // Only packs without a level get here on the first call, so this message isn't sent after an
    // offer. Pack 0 is announced as "currencypack1".
    if (!grantNow)
        BroadcastManager::getInstancePtr()->messageTx(
            kGameMessages, Messages::kPackGranted, {{"currency", "currencypack" + std::to_string(pack + 1)}});
    return true;
}

}
