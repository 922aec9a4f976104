#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/FileManager.h"
#include "game/objects/ObjectSprites.h"
#include "game/objects/Polygon.h"

#include <string>
#include <vector>

namespace Fluvo {

// What a definition file ("/Fluvo/Objects/star.hs") says of a kind of object.
struct ObjectDefinition {
    Tessaro::LoadStatus status = Tessaro::kMissing;
    std::vector<Polygon> shapes;
    std::vector<ObjectSprites::Look> looks;
    Tessaro::PropertyList defaults;        // the level's own properties override them
    std::vector<Vector2> textureCorners;   // of soft bodies
    std::vector<int> strip;                // the order of their corners as one triangle strip
};

ObjectDefinition readObjectDefinition(const std::string& path);

// While one lives in a thread, each file is read there once: a level has many things of a kind.
class DefinitionReading {
public:
    DefinitionReading();
    ~DefinitionReading();
    DefinitionReading(const DefinitionReading&) = delete;
    DefinitionReading& operator=(const DefinitionReading&) = delete;
};

}
