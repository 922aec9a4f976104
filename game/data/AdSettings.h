#pragma once

namespace Fluvo::GameSettings {

bool shouldShowAds();
void setAdsShown(bool shown);   // whether anybody has some

// Advertisements begin with one level, and begin again, after a pause, with another.
enum AdsPhase { kAdsStart, kAdsRestart };
bool isAdsPhaseActive(AdsPhase phase);
void checkAdsPhase(AdsPhase phase, int levelNumber);

int incrementLevelsPlayed();
bool wantsInterstitial();
void setWantsInterstitial(bool wanted);

}
