#pragma once

namespace Fluvo::GameSettings {

bool shouldShowAds();
void setAdsShown(bool shown);   // the shell turns advertisements off if it has no provider

// Advertisements start at one level and, after a pause, again at a later one.
enum AdsPhase { kAdsStart, kAdsRestart };
bool isAdsPhaseActive(AdsPhase phase);
void checkAdsPhase(AdsPhase phase, int levelNumber);

int incrementLevelsPlayed();
bool wantsInterstitial();
void setWantsInterstitial(bool wanted);

}
