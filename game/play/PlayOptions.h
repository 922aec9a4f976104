#pragma once

#include "engine/core/PropertyList.h"

namespace Fluvo {

// How the gameplay screen was asked to show the level: what came with its push, beside the choice.
struct PlayOptions {
    PlayOptions() = default;
    explicit PlayOptions(const Tessaro::PropertyList& properties);

    bool hasPresentation = false;   // ducks come one by one, challenges explain themselves
    bool skipsIntro = false;        // not even the title
    bool hasSeenEntrance = false;   // of the strange duck: a tap ends it
    bool offersPowerups = false;    // at once
    bool showsPowerupTip = false;
    bool isWatched = false;   // nobody plays: neither won nor lost
    bool isPerformanceTest = false;

    float playCost = 0;
    bool hasExtendedEnergy = false;
};

}
