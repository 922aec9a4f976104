/*
 * Derives a level's extra conditions from its rules and lists the keys of the texts that explain
 * them.
 */
#include "game/play/Demands.h"

#include "engine/core/StringHelper.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

Demands::Demands(World& world) {
    const LevelRules& rules = world.getRules();
    // wants(true) finds a count above zero, wants(false) one that isn't; counts of 2 and 0 satisfy
    // both.
    const auto wants = [&](bool some) {
        return std::ranges::any_of(rules.duckCounts, [some](int count) { return (count > 0) == some; });
    };
    allNotes = rules.isMelody;
    // Expert levels ask for all ducks even without such a count, except in a duck rush. A melody
    // never sets this, as it asks for its notes instead.
    allDucks = !allNotes && (wants(true) || (world.getStart().isExpert && world.type() != kDuckRush));
    noDuck = wants(false);
    noExplosion = std::ranges::any_of(rules.explosions, [](const auto& rule) { return rule.count == 0; });
}

std::string Demands::describe(const std::string& told) const {
    const std::vector<std::string> known = Tessaro::StringHelper::split(told, ',');
    std::string keys;
    // With noDuck and allDucks set and "NIGHT_RULE" told, the result is "ZERODUCK_DESC".
    for (const auto& [isAsked, key] : {std::pair{noExplosion, "NO_BANG_RULE"},
                                       {noDuck, "ZERODUCK_DESC"},
                                       {allDucks, "NIGHT_RULE"},
                                       {allNotes, "NOTES_RULE"}})
        if (isAsked && !std::ranges::count(known, key))
            keys += (keys.empty() ? "" : ",") + std::string(key);
    return keys;
}

}
