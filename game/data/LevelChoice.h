#pragma once

#include "engine/core/PropertyList.h"

#include <string>

namespace Fluvo {

enum class LevelVersion { Normal, Expert, Mystery, Challenge, Gift };
enum class LevelOrigin { Map, Offer, Editor, Link };

// Which level, and as what. Whoever offers a level makes it: the map's node, a gift, a link, the editor. The
// popup, the power-ups, the level, its records and its results are handed it with the properties of their push.
struct LevelChoice {
    std::string id;   // of the row whose progress it writes
    LevelVersion version = LevelVersion::Normal;
    std::string challenge;   // as the level's file names it; empty: none
    LevelOrigin origin = LevelOrigin::Map;

    static LevelChoice from(const Tessaro::PropertyList& properties);
    void writeTo(Tessaro::PropertyList& properties) const;

    bool leavesTraces() const { return origin != LevelOrigin::Editor; }   // in progress, energy and events
};

}
