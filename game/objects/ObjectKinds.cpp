#include "game/objects/ObjectKinds.h"

#include "engine/core/StringHelper.h"
#include "game/objects/Algae.h"
#include "game/objects/Bomb.h"
#include "game/objects/Collectible.h"
#include "game/objects/Fan.h"
#include "game/objects/FluidBalloon.h"
#include "game/objects/IcyHot.h"
#include "game/objects/Pipe.h"
#include "game/objects/Spout.h"
#include "game/objects/StarSeed.h"
#include "game/objects/Switch.h"
#include "game/objects/Toadstool.h"

#include <algorithm>
#include <iterator>

namespace Fluvo {

namespace {

template <class Kind> std::unique_ptr<InteractiveObject> make(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<Kind>(position, scale, angle);
}

// Creates an object whose class is used for several kinds.
template <class Kind, ObjectType type>
std::unique_ptr<InteractiveObject> makeAs(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<Kind>(type, position, scale, angle);
}

struct Kind {
    const char* name;   // in lower case
    std::unique_ptr<InteractiveObject> (*make)(Vector2 position, Vector2 scale, float angle);
};
const Kind kKinds[] = {
    {"", make<InteractiveObject>},
    {"collectible", make<Collectible>},
    {"spout", make<Spout>},
    {"star", make<StarSeed>},
    {"switch", make<Switch>},
    {"pipe", make<Pipe>},
    {"toadstool", make<Toadstool>},
    {"icyhot", makeAs<IcyHot, ObjectType::IcyHot>},
    {"icyhotpoison", makeAs<IcyHot, ObjectType::IcyHotPoison>},
    {"icyhotooze", makeAs<IcyHot, ObjectType::IcyHotOoze>},
    {"algaehider", make<Algae>},
    {"fan", make<Fan>},
    {"bomb", make<Bomb>},
    {"floater", make<SoftBody>},
    {"waterballoon", make<FluidBalloon>},
    {"positive_details", makeAs<InteractiveObject, ObjectType::Details>},
};

}

std::unique_ptr<InteractiveObject> makeObject(const std::string& kind, Vector2 position, Vector2 scale,
                                              float angle) {
    const std::string wanted = Tessaro::StringHelper::toLowerCase(kind);
    const Kind* found = std::find_if(std::begin(kKinds), std::end(kKinds),
                                     [&](const Kind& known) { return wanted == known.name; });
    return (found == std::end(kKinds) ? kKinds[0] : *found).make(position, scale, angle);
}

}
