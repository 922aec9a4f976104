#pragma once

namespace Fluvo::GameSettings {

bool shouldShowAds();
void setAdsShown(bool shown);   // the shell turns advertisements off if it has no provider

// Each phase becomes active at a certain level, which is a setting of the game.
enum AdsPhase { kAdsStart, kAdsRestart };
bool isAdsPhaseActive(AdsPhase phase);
void checkAdsPhase(AdsPhase phase, int levelNumber);

int incrementLevelsPlayed();
bool wantsInterstitial();
void setWantsInterstitial(bool wanted);

}
