#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/LoadStatus.h"
#include "game/objects/ObjectSprites.h"
#include "game/objects/Polygon.h"

#include <string>
#include <vector>

namespace Fluvo {

// The contents of a definition file, such as "/Fluvo/Objects/star.hs". It describes a kind of object.
struct ObjectDefinition {
    Tessaro::LoadStatus status = Tessaro::kMissing;
    std::vector<Polygon> shapes;
    std::vector<ObjectSprites::Look> looks;
    Tessaro::PropertyList defaults;        // the level's own properties override them
    std::vector<Vector2> textureCorners;   // of soft bodies
    std::vector<int> strip;                // the order of their corners as one triangle strip
};

ObjectDefinition readObjectDefinition(const std::string& path);

// While an instance exists in a thread, this thread reads each definition file only once, since a level has
// many objects of the same kind.
class DefinitionReading {
public:
    DefinitionReading();
    ~DefinitionReading();
    DefinitionReading(const DefinitionReading&) = delete;
    DefinitionReading& operator=(const DefinitionReading&) = delete;
};

}
