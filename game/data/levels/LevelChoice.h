#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/Kinds.h"

#include <optional>
#include <string>

namespace Fluvo {

enum class LevelVersion { Normal, Expert, Mystery };

// Where the player starts the level. This decides what a try costs and what is saved.
enum class LevelOrigin {
    Map,      // the only levels that cost energy
    Intro,    // the first level of a new player
    Gift,     // from a reward pack: after a win, the menu opens, and the ducks don't count
    Drawer,   // a gift from a drawer of the dresser, which opens again after the results
    Editor,   // test play: saves nothing
};

// Files that replace those in the level's row of the database.
struct LevelDraft {
    static constexpr const char* kEmptyGround = "/Fluvo/Levels/test.png";

    std::string soil = kEmptyGround;   // the picture that describes the ground
    std::string things;                // the file with the objects; empty: the .xml beside the picture
    LevelType type = kNormalLevel;     // `type` and `character` are only used if the level has no row
    Character character = kGubbo;
};

// Which level, in which version, and where it is started. The screen that offers a level creates it, and
// passes it on to the popup, the power-ups, the level and its results.
//
//     {.id = "s_keep_apart"}                                        a level of the map
//     {.id = "s_keep_apart_C_zeroduck"}                             a challenge has its own row
//     {.id = "s_keep_apart", .version = LevelVersion::Expert}
//     {.id = "s_keep_apart", .from = LevelOrigin::Gift, .gift = 3}
//     {.from = LevelOrigin::Editor, .draft = LevelDraft{.soil = ground, .things = edited}}
//
// `LevelDescription::of` looks up the rest: files, names, and the id under which each version saves its
// progress.
struct LevelChoice {
    std::string id;   // id of its row in the level database, the same for all versions
    LevelVersion version = LevelVersion::Normal;
    LevelOrigin from = LevelOrigin::Map;
    int gift = -1;             // number of the reward pack that contains the level; -1: none
    int bonusChallenge = -1;   // id of the bonus challenge that the player may accept; -1: none
    std::optional<LevelDraft> draft;

    static LevelChoice of(const Tessaro::PropertyList& properties);
    void writeTo(Tessaro::PropertyList& properties) const;
};

}
