#pragma once

#include "game/data/LevelChoice.h"

#include <string>

namespace Fluvo {

enum ChallengeType : int;

// All that is known of a chosen level: looked up once, when it is chosen, and carried along from there.
struct LevelDescription {
    static LevelDescription of(const LevelChoice& choice);

    LevelChoice choice;
    std::string id;   // under which its progress is kept, each version its own; empty: it is kept nowhere
    std::string location = "location1";
    int order = 0;     // on the way through its location, from 1
    int number = -1;   // the same, over all locations
    int challengeOrder = -1;
    LevelType type = kNormalLevel;
    Character character = kGubbo;
    ChallengeType challenge{};
    int ducksPossible = 0;
    std::string name;    // the key of its title
    std::string words;   // keys of what is said below it, divided by commas; "NONE" says nothing

    std::string soil;     // a picture
    std::string things;   // empty: the .xml beside the picture

    bool isExpert() const { return choice.version == LevelVersion::Expert; }
    bool isMystery() const { return choice.version == LevelVersion::Mystery; }
    bool isGift() const { return choice.from == LevelOrigin::Gift || choice.from == LevelOrigin::Drawer; }
    bool isTestPlay() const { return choice.from == LevelOrigin::Editor; }
    int locationNumber() const;   // 12 of "location12"
    int mastery() const;          // for events: the challenge's order, else 1 for a challenge or a mystery
    std::string kind() const;     // for events: "gubbo", "duckrush", or what the challenge is called
    std::string hints() const;    // the file of its strokes, if there are any
};

}
