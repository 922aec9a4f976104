#pragma once

#include "engine/core/PropertyList.h"

#include <string>

namespace Fluvo {

// Turns the game's events into events for the publisher's collections. Events without a collection are
// dropped.
class GameEvents {
public:
    GameEvents();

    void log(const std::string& name, const Tessaro::PropertyList& properties);

private:
    void _logGameAction(const Tessaro::PropertyList& properties);
    void _logPlayEnd(const std::string& action, const Tessaro::PropertyList& properties);
    void _logAdAction(const Tessaro::PropertyList& properties);

    double mStartTime;
    std::string mPlayId;      // a new one each time that the player starts a level from the map
    std::string mAttemptId;   // a new one for each attempt at the level
    int mLevelStreakCount = 0;
};

}
