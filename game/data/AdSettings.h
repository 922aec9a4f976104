#pragma once

namespace Fluvo::GameSettings {

bool shouldShowAds();
void setAdsShown(bool shown);   // false: there is no provider of advertisements

// Advertisements start at one level and, after a pause, again at a later one.
enum AdsPhase { kAdsStart, kAdsRestart };
bool isAdsPhaseActive(AdsPhase phase);
void checkAdsPhase(AdsPhase phase, int levelNumber);

int incrementLevelsPlayed();
bool wantsInterstitial();
void setWantsInterstitial(bool wanted);

}
