#pragma once

#include "engine/core/PropertyList.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

struct LevelDescription;
struct PlayOptions;

// Where the ways lead out of a level, or above it, and what is told there of it.
namespace LevelExits {

void toPowerups(const LevelDescription& level, const PlayOptions& options, bool isRetry);
void toPause(const LevelDescription& level);
void toEnergy(const LevelDescription& level);   // for another attempt
void toHint(const LevelDescription& level);     // in words

// What lies behind a level that was won.
void toResults(const LevelDescription& level, const Tessaro::PropertyList& attempt);

// Where advertisements may come. The shell decides whether there is one.
enum AdPlaces {
    kBelowLevel = kScreenGame,
    kAfterGift = 592,
    kAfterWin = 597,
    kAfterFirstWin,
    kAfterLoss,
    kAfterGivingUp
};
void offerAds(AdPlaces place);

}

}
