#pragma once

#include "engine/core/PropertyList.h"

#include <string>

namespace Fluvo {

// Translates what the game reports into the publisher's collections. Events that no collection wants are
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
    std::string mPlayId;      // of a level, from its start on the map until it is left
    std::string mAttemptId;   // of each try at it
    int mLevelStreakCount = 0;
};

}
