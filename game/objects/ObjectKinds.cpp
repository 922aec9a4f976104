/*
 * Creates the object that belongs to a kind's name. makeObject() looks the name up in a table and
 * calls the function stored there, which constructs the matching class. Spouts take a second step:
 * their type comes from the level's properties or the definition file and is looked up in a table
 * of its own. Objects are only constructed here; loading their definition is a separate call.
 */
#include "game/objects/ObjectKinds.h"

#include "engine/core/StringHelper.h"
#include "game/objects/Algae.h"
#include "game/objects/Bomb.h"
#include "game/objects/Collectible.h"
#include "game/objects/Drain.h"
#include "game/objects/Fan.h"
#include "game/objects/FluidBalloon.h"
#include "game/objects/IcyHot.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/OpenSpout.h"
#include "game/objects/Particlinator.h"
#include "game/objects/Pipe.h"
#include "game/objects/Splitter.h"
#include "game/objects/StarSeed.h"
#include "game/objects/Switch.h"
#include "game/objects/Toadstool.h"
#include "game/objects/TouchSpout.h"

#include <algorithm>
#include <span>

namespace Fluvo {

namespace {

template <class Kind> std::unique_ptr<InteractiveObject> make(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<Kind>(position, scale, angle);
}

// Creates an object whose class is used for several kinds.
template <class Kind, ObjectType type>
std::unique_ptr<InteractiveObject> makeAs(Vector2 position, Vector2 scale, float angle) {
    // The type is a template argument, so that this function has the same signature as make() and
    // fits into the same table.
    return std::make_unique<Kind>(type, position, scale, angle);
}

struct Kind {
    // find() converts only the wanted name to lower case, so an entry with a capital letter would
    // never be found.
    const char* name;   // in lower case
    std::unique_ptr<InteractiveObject> (*make)(Vector2 position, Vector2 scale, float angle);
};
// The first entry must stay first: find() falls back to it, so an unknown kind becomes a plain
// object.
const Kind kKinds[] = {
    {"", make<InteractiveObject>},
    {"collectible", make<Collectible>},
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

// The kinds of spouts, by their "SpoutType". Unknown names give a splitter.
// clang-format off
const Kind kSpouts[] = {
    {"splitter", make<Splitter>},
    {"openspout", make<OpenSpout>},
    {"touchspout", make<TouchSpout>},
    {"drain", make<Drain>},
    {"particlinator", make<Particlinator>},
};
// clang-format on

// Returns the first kind if none has this name.
const Kind& find(std::span<const Kind> kinds, const std::string& name) {
    const std::string wanted = Tessaro::StringHelper::toLowerCase(name);
    const auto found = std::ranges::find_if(kinds, [&](const Kind& kind) { return wanted == kind.name; });
    // Uses front(), so a table must not be empty.
    return found == kinds.end() ? kinds.front() : *found;
}

std::string spoutTypeOf(const std::string& definition, const PropertyList& properties) {
    const char* const kKey = "SpoutType";
    // The level's value wins over the definition's. If neither has one, or the file is missing,
    // the result is an open spout; a value that is present but unknown gives a splitter.
    return properties.keyExists(kKey)
               ? properties.getString(kKey)
               : readObjectDefinition(definition).defaults.getString(kKey, "openspout");
}

}

std::unique_ptr<InteractiveObject> makeObject(const std::string& kind, const std::string& definition,
                                              const PropertyList& properties, Vector2 position, Vector2 scale,
                                              float angle) {
    const bool isSpout = Tessaro::StringHelper::toLowerCase(kind) == "spout";
    // The definition and the properties matter only for spouts, so no file is read for other
    // kinds.
    const Kind& found = isSpout ? find(kSpouts, spoutTypeOf(definition, properties)) : find(kKinds, kind);
    return found.make(position, scale, angle);
}

}
