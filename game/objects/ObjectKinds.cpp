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

namespace Fluvo {

namespace {

template <ObjectType type>
std::unique_ptr<InteractiveObject> plain(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<InteractiveObject>(type, position, scale, angle);
}

template <class Kind> std::unique_ptr<InteractiveObject> make(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<Kind>(position, scale, angle);
}

template <ObjectType type>
std::unique_ptr<InteractiveObject> icyHot(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<IcyHot>(type, position, scale, angle);
}

const ObjectKind kKinds[] = {
    {"", ObjectType::Plain, plain<ObjectType::Plain>},
    {"collectible", ObjectType::Collectible, make<Collectible>},
    {"spout", ObjectType::Spout, make<Spout>},
    {"star", ObjectType::Duck, make<StarSeed>},
    {"switch", ObjectType::Switch, make<Switch>},
    {"pipe", ObjectType::Pipe, make<Pipe>},
    {"toadstool", ObjectType::Toadstool, make<Toadstool>},
    {"icyhot", ObjectType::IcyHot, icyHot<ObjectType::IcyHot>},
    {"icyhotpoison", ObjectType::IcyHotPoison, icyHot<ObjectType::IcyHotPoison>},
    {"icyhotooze", ObjectType::IcyHotOoze, icyHot<ObjectType::IcyHotOoze>},
    {"algaehider", ObjectType::Algae, make<Algae>},
    {"fan", ObjectType::Fan, make<Fan>},
    {"bomb", ObjectType::Bomb, make<Bomb>},
    {"floater", ObjectType::SoftBody, make<SoftBody>},
    {"waterballoon", ObjectType::Balloon, make<FluidBalloon>},
    {"positive_details", ObjectType::Details, plain<ObjectType::Details>},
};

}

const ObjectKind& ObjectKind::named(const std::string& name) {
    const std::string wanted = Tessaro::StringHelper::toLowerCase(name);
    for (const ObjectKind& kind : kKinds)
        if (wanted == kind.name)
            return kind;
    return kKinds[0];
}

}
