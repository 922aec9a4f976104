#pragma once

#include "engine/core/PropertyList.h"
#include "game/world/LevelStart.h"

#include <string>

namespace Fluvo {

// How the gameplay screen was asked to play: what came with its push.
struct PlayOptions {
    PlayOptions() = default;
    explicit PlayOptions(const Tessaro::PropertyList& properties);

    static constexpr const char* kTestLevel = "/Fluvo/Levels/test.png";

    std::string level = kTestLevel;
    std::string things;        // another file than the one beside the level
    std::string expertOf;      // the normal level that an expert level is made of
    std::string description;   // keys, divided by commas; "NONE" says nothing
    std::string editedFile;    // whose hints belong to a level from the editor

    bool hasPresentation = false;   // ducks come one by one, challenges explain themselves
    bool skipsIntro = false;        // not even the title
    bool offersPowerups = false;    // at once
    bool showsPowerupTip = false;
    bool isFromEditor = false;
    bool isWatched = false;   // nobody plays: neither won nor lost
    bool isPerformanceTest = false;

    float playCost = 0;
    bool hasExtendedEnergy = false;

    // The current level, as they want it: for the world, and for the popups above it.
    LevelStart makeStart(bool isRetry) const;
    Tessaro::PropertyList describeLevel() const;
    std::string getHintsPath() const;   // where its strokes lie, if there are any
};

}
