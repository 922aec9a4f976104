#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo {

enum ChallengeType : int;
struct LevelDescription;

// Which level is played, how, and for whom: all that a world is told.
struct LevelStart {
    std::string soil = "/Fluvo/Levels/test.png";   // its ground, as a picture
    std::string things;                            // what lies in it; empty: the .xml beside the picture

    std::string id;         // one file may hold several challenges and collectibles, each for one id
    std::string expertId;   // of the normal level that an expert level is made of
    std::string location = "location1";
    LevelType type = kNormalLevel;
    ChallengeType challenge{};
    Character character = kGubbo;
    bool isExpert = false;
    bool isMystery = false;   // about one strange duck

    bool hasCollectibles = true;
    bool hasPresentation = true;   // the screen lets the ducks in, one by one
    bool staysUpright = false;     // a level that will stand on its head is shown as it was before
    bool isInEditor = false;       // everything is placed, whatever it is for

    static LevelStart of(const LevelDescription& level);
    std::string getThingsFile() const;
};

}
