/*
 * Turns XML definition files into ObjectDefinition values. readFile() walks through the sections
 * of a document and collects polygons, sprite looks, default properties and the texture data of
 * soft bodies. readObjectDefinition() calls it directly, or keeps its results in a map while a
 * DefinitionReading exists in the thread. The counter sReadings links the two: the last reading to
 * end empties the map.
 */
#include "game/objects/ObjectDefinition.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"

#include <map>

namespace Fluvo {

namespace {

using Tessaro::XMLNodeIterator;
using Tessaro::StringHelper::isYes;
namespace StringHelper = Tessaro::StringHelper;

// Case doesn't matter: "Mid" gives 1 and "FRONT" gives 2. Any other name, also an empty one, gives
// layer 0.
int layerOf(const std::string& name) {
    const std::string word = StringHelper::toLowerCase(name);
    return word == "mid" ? 1 : word == "front" ? 2 : 0;
}

Polygon readPoints(const XMLNodeIterator& parent, const char* element) {
    Polygon points;
    for (auto point = parent.getChildNamedIterator(element); point; ++point)
        points.push_back(point.getAttribute("pos").asVector2());
    return points;
}

ObjectSprites::Look readLook(const XMLNodeIterator& sprite) {
    ObjectSprites::Look look;
    look.file = sprite.getAttribute("filename").asString();
    look.position = sprite.getAttribute("pos").asVector2();
    look.angle = sprite.getAttribute("angle").asFloat() * Tessaro::kDegree;
    look.size = sprite.getAttribute("gridSize").asVector2();
    look.sizeReference = sprite.getAttribute("sizeRefAnim").asString();
    look.layer = layerOf(sprite.getAttribute("drawLayer").asString());
    look.plane = isYes(sprite.getAttribute("isBackground").asString()) ? ObjectSprites::Background
                                                                       : ObjectSprites::Foreground;
    // Without the attribute, a sprite is visible.
    look.isVisible = !sprite.hasAttribute("visible") || isYes(sprite.getAttribute("visible").asString());
    return look;
}

// Each thread has its own counter and map, so they need no lock, but a reading in one thread
// doesn't help another.
thread_local int sReadings = 0;
thread_local std::map<std::string, ObjectDefinition> sKnown;

ObjectDefinition readFile(const std::string& path) {
    ObjectDefinition definition;
    Tessaro::FileManager& files = *Tessaro::FileManager::getInstancePtr();
    if (!files.fileExists(path))   // the caller reports missing files
        return definition;
    const Tessaro::FileReadResult file = files.readFile(path);
    definition.status = file.status;
    if (!file)
        return definition;
    const Tessaro::XMLDocument document(file, "InteractiveObject");
    // Reading has succeeded by now, so its status must be replaced, or the caller would take the
    // empty definition for a good one.
    if (!document) {
        definition.status = Tessaro::kWrongKind;
        return definition;
    }
    // Sections may come in any order, and unknown ones are skipped. Repeated sections add to the
    // shapes, looks and strip, but a second "UVs" replaces the first.
    for (auto section = document.getRootIterator().getChildIterator(); section; ++section) {
        const std::string name = section.getNodeName();
        if (name == "Shapes") {
            for (auto shape = section.getChildNamedIterator("Shape"); shape; ++shape)
                definition.shapes.push_back(readPoints(shape, "Point"));
        } else if (name == "Sprites") {
            for (auto sprite = section.getChildNamedIterator("Sprite"); sprite; ++sprite)
                definition.looks.push_back(readLook(sprite));
        } else if (name == "DefaultProperties") {
            for (auto p = section.getChildNamedIterator("Property"); p; ++p)
                definition.defaults.setValueForKey(p.getAttribute("name").asString(),
                                                   p.getAttribute("value"));
        } else if (name == "UVs") {
            definition.textureCorners = readPoints(section, "UV");
        } else if (name == "VertIndices") {
            for (auto index = section.getChildNamedIterator("Vert"); index; ++index)
                definition.strip.push_back(index.getAttribute("index").asInt());
        }
    }
    // A missing sprite is only logged. Its look stays in the list, so the indices of the later
    // looks don't shift.
    for (const ObjectSprites::Look& look : definition.looks)
        if (!files.fileExists(look.file))
            Tessaro::Logger::printf("ODN", Tessaro::Logger::Error, "%s: there is no sprite [%s]\n",
                                    path.c_str(), look.file.c_str());
    return definition;
}

}

ObjectDefinition readObjectDefinition(const std::string& path) {
    if (sReadings == 0)
        return readFile(path);
    // Failed reads are kept too, so a missing file is looked for only once per reading. The caller
    // gets a copy and can't change the entry in the map.
    const auto [known, isNew] = sKnown.try_emplace(path);
    if (isNew)
        known->second = readFile(path);
    return known->second;
}

DefinitionReading::DefinitionReading() { ++sReadings; }

DefinitionReading::~DefinitionReading() {
    // Readings may be nested; the inner ones leave the map as it is.
    if (--sReadings == 0)
        sKnown.clear();
}

}
