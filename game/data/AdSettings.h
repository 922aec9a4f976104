#pragma once

namespace Fluvo::GameSettings {

bool shouldShowAds();
void setAdsShown(bool shown);   // called at the start: false if there is no provider

// checkAdsPhase() makes a phase active once the player reaches its level, which is a setting of the game.
enum AdsPhase { kAdsStart, kAdsRestart };
bool isAdsPhaseActive(AdsPhase phase);
void checkAdsPhase(AdsPhase phase, int levelNumber);

int incrementLevelsPlayed();
bool wantsInterstitial();
void setWantsInterstitial(bool wanted);

}
