/*
 * Keeps the switches for advertisements in table rows, so nothing is held here between calls.
 * Whether ads are shown depends on two rows, one of the player's and one of the game's, while each
 * phase pairs a flag of the player's with a level number from the game's settings.
 */
#include "game/data/AdSettings.h"

#include "game/data/DataTableManager.h"
#include "game/data/PlayerSettings.h"

#include <utility>

namespace Fluvo::GameSettings {

namespace {

struct PhaseKeys {
    const char* active;   // the player's
    const char* level;    // the game's
};

// Indexed by AdsPhase, so the order must stay that of the enum: kAdsStart, then kAdsRestart.
const PhaseKeys kPhases[] = {{"StartShowAds", "LevelToStartAds"}, {"RestartShowAds", "LevelToRestartAds"}};

DataTableManager& tables() { return *DataTableManager::getInstance(); }

}

bool shouldShowAds() {
    return tables().getBurstlySettingsRow("ShowBurstlyAds").getColumn("Value").asBool() &&
           !tables().getStaticSettingsRow("KillBurstly").getColumn("Value").asBool();
}

void setAdsShown(bool shown) {
    // Compares the combined answer and not each row. If ShowBurstlyAds is 0 and KillBurstly is 0,
    // a call with false returns without writing anything.
    if (shouldShowAds() == shown)
        return;
    for (auto [row, value] : {std::pair{&tables().getBurstlySettingsRow("ShowBurstlyAds"), shown},
                              {&tables().getStaticSettingsRow("KillBurstly"), !shown}}) {
        row->getColumn("Value") = int(value);
        row->save();
    }
}

bool isAdsPhaseActive(AdsPhase phase) {
    return tables().getBurstlySettingsRow(kPhases[phase].active).getColumn("Value").asBool();
}

void checkAdsPhase(AdsPhase phase, int levelNumber) {
    // With a start level of 10, level 9 changes nothing and level 10 sets the flag. Nothing here
    // clears it again, so a lower level played later leaves the phase active.
    if (levelNumber < tables().getStaticSettingsRow(kPhases[phase].level).getColumn("Value").asInt())
        return;
    DataTableRow& row = tables().getBurstlySettingsRow(kPhases[phase].active);
    row.getColumn("Value") = 1;
    row.save();
}

int incrementLevelsPlayed() {
    int count = getPlayerValue("LevelsPlayed").asInt() + 1;
    setPlayerValue("LevelsPlayed", count, std::to_string(count));
    return count;
}

bool wantsInterstitial() { return getPlayerValue("WantInterstitial").asBool(); }
void setWantsInterstitial(bool wanted) { setPlayerValue("WantInterstitial", wanted); }

}
