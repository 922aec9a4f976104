/*
 * Decides whether advertisements are shown and keeps the count and marks that go with them. Ads
 * need the ShowBurstlyAds row to be on and no switch-off, for which the player's own value comes
 * before the game's.
 */
#include "game/data/advertising/AdSettings.h"

#include "game/data/DataTableManager.h"
#include "game/data/settings/PlayerSettings.h"

namespace Fluvo::GameSettings {

namespace {

struct PhaseKeys {
    const char* active;   // key of the player's row
    const char* level;    // key of the game's setting
};

// Indexed by AdsPhase, so the order must be that of the enum.
const PhaseKeys kPhases[] = {{"StartShowAds", "LevelToStartAds"}, {"RestartShowAds", "LevelToRestartAds"}};

constexpr const char* kAdsOff = "KillBurstly";   // the player's value overrides the game's

DataTableManager& tables() { return *DataTableManager::getInstance(); }

}

bool shouldShowAds() {
    const Tessaro::Property own = getSettingValue(kAdsOff);
    const bool areOff = own.asString().empty()
                            ? tables().getStaticSettingsRow(kAdsOff).getColumn("Value").asBool()
                            : own.asBool();
    return tables().getBurstlySettingsRow("ShowBurstlyAds").getColumn("Value").asBool() && !areOff;
}

void setAdsShown(bool shown) {
    if (shouldShowAds() == shown)
        return;
    DataTableRow& row = tables().getBurstlySettingsRow("ShowBurstlyAds");
    row.getColumn("Value") = int(shown);
    row.save();
    // Both places are written, as shouldShowAds() asks both: false gives 0 in the row and 1 here.
    setSettingValue(kAdsOff, int(!shown));
}

bool isAdsPhaseActive(AdsPhase phase) {
    return tables().getBurstlySettingsRow(kPhases[phase].active).getColumn("Value").asBool();
}

void checkAdsPhase(AdsPhase phase, int levelNumber) {
    // With a setting of 5, level 4 changes nothing, and level 5 or above makes the phase active;
    // nothing here ends it again.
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
