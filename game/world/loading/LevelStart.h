#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo {

enum ChallengeType : int;
struct LevelDescription;

// Which level is played, and how: everything that a World needs to know.
struct LevelStart {
    std::string soil = "/Fluvo/Levels/test.png";   // a picture of its ground
    std::string things;   // the file with its things; empty: the .xml beside the picture

    std::string id;         // one file may have challenges and collectibles for several ids
    std::string expertId;   // id of the normal level on which an expert level is based
    std::string location = "location1";
    LevelType type = kNormalLevel;
    ChallengeType challenge{};
    Character character = kGubbo;
    bool isExpert = false;
    bool isMystery = false;   // the level of a mystery duck

    bool hasCollectibles = true;
    bool hasPresentation = true;   // the screen lets the ducks appear one by one
    bool staysUpright = false;     // shows an upside-down level upright, for its introduction
    bool isInEditor = false;       // places all things, also those for other modes

    static LevelStart of(const LevelDescription& level);
    std::string getThingsFile() const;
};

}
