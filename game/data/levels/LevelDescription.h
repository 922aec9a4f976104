#pragma once

#include "game/data/levels/LevelChoice.h"

#include <string>

namespace Fluvo {

enum ChallengeType : int;

// Everything about a chosen level. It is looked up once, when the level is chosen, and then passed on.
struct LevelDescription {
    static LevelDescription of(const LevelChoice& choice);

    LevelChoice choice;
    std::string id;   // the progress of this version is saved under this id; empty: it isn't saved
    std::string location = "location1";
    int order = 0;     // within its location, from 1
    int number = -1;   // over all locations, from 1; -1: none
    int challengeOrder = -1;
    LevelType type = kNormalLevel;
    Character character = kGubbo;
    ChallengeType challenge{};
    int ducksPossible = 0;
    std::string name;    // text key of its title
    std::string words;   // text keys of the lines below the title, separated by commas; "NONE": no text

    std::string soil;     // the picture that describes the ground
    std::string things;   // the file with the objects; empty: the .xml beside the picture

    bool isExpert() const { return choice.version == LevelVersion::Expert; }
    bool isMystery() const { return choice.version == LevelVersion::Mystery; }
    bool isGift() const { return choice.from == LevelOrigin::Gift || choice.from == LevelOrigin::Drawer; }
    bool isTestPlay() const { return choice.from == LevelOrigin::Editor; }
    int locationNumber() const;   // 12 for "location12"
    // For events: `challengeOrder`. If that is unset, 1 for challenges and mystery levels, 0 for others.
    int mastery() const;
    std::string kind() const;    // for events: "gubbo", "duckrush", or the name of the challenge
    std::string hints() const;   // path of the file with its hints, which may not exist
};

}
