#pragma once

#include "engine/core/AABB.h"
#include "game/data/Kinds.h"
#include "game/objects/Polygon.h"

#include <vector>

namespace Fluvo {

class InteractiveObject;

using Tessaro::AABB;

// What the objects of a level can still do for its fluids. Each object adds its part, and `Outlook` decides
// whether all of them together are enough to win.
struct Prospects {
    static constexpr int kEndless = 1000000;   // drops

    struct Supply {   // fluid in an object
        FluidType kind;
        int drops;
        Vector2 exit;
        float rise = 0;            // how far above the exit it gets by itself, in units
        bool canTravel = false;    // the object may carry it to another place before it comes out
        bool isHeldBack = false;   // hardly any comes out, because the level holds no more of this fluid
    };
    struct Way {   // fluid that enters here comes out elsewhere, or as another kind
        FluidType from;
        AABB entry;
        FluidType to;
        Vector2 exit;
        float rise = 0;   // as in Supply
    };
    struct Inlet {   // fluid that gets here is drunk
        AABB place;
        const InteractiveObject* drinker;   // a goal, which leads to the friend, or a duck
    };
    struct Lift {   // an object carries, blows or throws fluid to any place in this area
        AABB area;
        const InteractiveObject* waiting = nullptr;   // this object must be turned on first; null: none
        bool isWeak = false;                          // it doesn't carry fluid past obstacles
    };
    struct Breach {   // an object breaks the rock near this line
        Vector2 from, to;
        float radius;
        const InteractiveObject* waiting = nullptr;
    };
    struct Barrier {   // an object blocks the way until it is turned on
        Polygon outline;
        const InteractiveObject* waiting;
    };
    struct Trigger {   // fluid that gets here turns objects on
        AABB place;
        std::vector<const InteractiveObject*> things;
    };

    struct Cover {   // a finger can drag an object over fluid in this area
        AABB area;
    };

    std::vector<Supply> supplies;
    std::vector<Way> ways;
    std::vector<Inlet> inlets;
    std::vector<Lift> lifts;
    std::vector<Breach> breaches;
    std::vector<Barrier> barriers;
    std::vector<Trigger> triggers;
    std::vector<Cover> covers;
    std::vector<Vector2> drains;      // fluid that gets here leaves the level
    bool movesByItself = false;       // an object moves without being turned on, and may open a way
    bool hasToolForFingers = false;   // a finger can use one of the objects without digging

    void clear() {   // keeps the memory
        supplies.clear();
        ways.clear();
        inlets.clear();
        lifts.clear();
        breaches.clear();
        barriers.clear();
        triggers.clear();
        covers.clear();
        drains.clear();
        movesByItself = false;
        hasToolForFingers = false;
    }
};

}
