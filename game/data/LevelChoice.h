#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/Kinds.h"

#include <optional>
#include <string>

namespace Fluvo {

enum class LevelVersion { Normal, Expert, Mystery };

// Where the player comes from decides what an attempt costs, and what it leaves behind.
enum class LevelOrigin {
    Map,
    Intro,    // the first level of a new player: it costs no energy
    Gift,     // a reward pack brought it: won, it leads to the menu, and its ducks don't count
    Drawer,   // it waited in the dresser, and leads back there; else it is a gift, too
    Editor,   // test play: it costs nothing and leaves no trace
};

// Files in place of those that the level's row names.
struct LevelDraft {
    static constexpr const char* kEmptyGround = "/Fluvo/Levels/test.png";

    std::string soil = kEmptyGround;   // a picture
    std::string things;                // empty: the .xml beside the picture
    std::string hintsOf;               // the file whose hints it has; empty: its own
    LevelType type = kNormalLevel;     // this and the friend only count where no row tells
    Character character = kGubbo;
};

// Which level, as what, and from where. Whoever offers a level makes it; the popup, the power-ups, the level,
// its records and its results are handed it with the properties of their push.
//
//     {.id = "s_keep_apart"}                                        a level of the map
//     {.id = "s_keep_apart_C_zeroduck"}                             a challenge has a row of its own
//     {.id = "s_keep_apart", .version = LevelVersion::Expert}
//     {.id = "s_keep_apart", .version = LevelVersion::Mystery}
//     {.id = "s_keep_apart", .from = LevelOrigin::Gift, .gift = 3}
//     {.from = LevelOrigin::Editor, .draft = LevelDraft{.soil = ground, .things = edited}}
//
// `LevelDescription::of` knows the rest: files, names, and under which id each version keeps its progress.
struct LevelChoice {
    std::string id;   // of its row in the level database, whatever the version
    LevelVersion version = LevelVersion::Normal;
    LevelOrigin from = LevelOrigin::Map;
    int gift = -1;             // the reward pack that brings it
    int bonusChallenge = -1;   // that is offered with it, and counts once it was accepted
    std::optional<LevelDraft> draft;

    static LevelChoice of(const Tessaro::PropertyList& properties);
    void writeTo(Tessaro::PropertyList& properties) const;
};

}
