#include "game/objects/ObjectKinds.h"

#include "engine/core/StringHelper.h"
#include "game/objects/Spout.h"
#include "game/objects/StarSeed.h"

namespace Fluvo {

namespace {

template <ObjectType type>
std::unique_ptr<InteractiveObject> plain(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<InteractiveObject>(type, position, scale, angle);
}

template <class Kind> std::unique_ptr<InteractiveObject> make(Vector2 position, Vector2 scale, float angle) {
    return std::make_unique<Kind>(position, scale, angle);
}

const ObjectKind kKinds[] = {
    {"", ObjectType::Plain, plain<ObjectType::Plain>},
    {"spout", ObjectType::Spout, make<Spout>},
    {"star", ObjectType::Duck, make<StarSeed>},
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
