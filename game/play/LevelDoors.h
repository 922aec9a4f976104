#pragma once

#include "engine/core/PropertyList.h"

namespace Fluvo {

struct PlayOptions;

// Where the ways lead out of a level, or above it, and what is told there of it.
namespace LevelDoors {

void toPowerups(const PlayOptions& options, bool isRetry);
void toPause(const PlayOptions& options);
void toEnergy();   // for another attempt
void toHint();     // in words

// What lies behind a level that was won.
void toResults(const PlayOptions& options, Tessaro::PropertyList results);

// Where advertisements may come. The shell decides whether there is one.
enum AdPlaces { kAfterGift = 592, kAfterWin = 597, kAfterFirstWin, kAfterLoss, kAfterGivingUp };
void offerAds(AdPlaces place);

}

}
