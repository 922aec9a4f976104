/*
 * Turns a LevelFile, property lists and vectors into XML elements and text, and returns them
 * without touching the disk. The toElement() overloads build on each other: the one for a level
 * calls those for places and properties once per thing, and positions get their digits from
 * toFixedString(). Children are appended in the order in which they will stand in the saved file,
 * so moving a step changes the output.
 */
#include "game/editors/LevelWriter.h"

#include "game/world/loading/LevelFile.h"

#include <cstdio>

namespace Fluvo::LevelWriter {

using Tessaro::PropertyList;
using Tessaro::XmlElement;

namespace {

// A cell becomes "column,row" with a comma, such as "3,4". A free point becomes "x y" with a space
// and six decimals, such as "1.500000 -2.000000".
XmlElement toElement(const LevelPlace& place) {
    if (place.isCell)
        return {"GridLocation",
                {{"value", std::to_string(place.cell.column) + "," + std::to_string(place.cell.row)}}};
    return {"AbsoluteLocation",
            {{"value", toFixedString(6, place.point.x) + " " + toFixedString(6, place.point.y)}}};
}

}

std::string toFixedString(int digits, float value) {
    // Sign, point and closing null leave room for 22 decimals; snprintf would cut off more.
    char text[64];   // the largest float has 39 digits before the point
    std::snprintf(text, sizeof text, "%.*f", digits, double(value));
    // A tiny negative value rounds to "-0.000000". Text made only of these characters is zero, so
    // its sign is dropped, and 0 and -0 give the same text.
    const bool isZero = std::string(text).find_first_not_of("-0.") == std::string::npos;
    return isZero && text[0] == '-' ? text + 1 : text;
}

std::string vector2ToString(const Tessaro::Vector2& place) {
    constexpr int kDigits = 8;
    return toFixedString(kDigits, place.x) + " " + toFixedString(kDigits, place.y);
}

XmlElement toElement(const PropertyList& properties, const std::string& name) {
    XmlElement list{name};
    for (const auto& [key, value] : properties)
        list.add("Property", {{"name", key}, {"value", value.asString()}});
    return list;
}

XmlElement toElement(const LevelFile& level) {
    XmlElement root{.name = "Objects", .preface = level.preface};
    for (const LevelFile::Thing& thing : level.things) {
        // Remarks become siblings in front of their object, not children of it. They must go in
        // before `object` is taken, since growing root.children could move the element it refers
        // to.
        root.children.insert(root.children.end(), thing.remarks.begin(), thing.remarks.end());
        XmlElement& object = root.add("Object", {{"name", thing.name}});
        object.children.push_back(toElement(thing.place));
        object.children.push_back(toElement(thing.properties));
        object.children.insert(object.children.end(), thing.others.begin(), thing.others.end());
    }
    // Without properties, the level gets no "Properties" element, whereas a thing above gets one
    // even if it is empty.
    if (!level.properties.empty())
        root.children.push_back(toElement(level.properties));
    root.children.insert(root.children.end(), level.others.begin(), level.others.end());
    return root;
}

XmlElement makeEmptyChallenges() {
    constexpr int kCount = 3;
    struct Rule {
        const char* name;
        const char* attribute;
        const char* value = "";
    };
    constexpr Rule kRules[] = {{"WinWait", "seconds"},
                               {"Duck", "count"},
                               {"NoSpout", "name"},
                               {"NoSwitch", "name"},
                               {"NoPop", "name"},
                               {"NoFingerPop", "name"},
                               {"Touches", "count"},
                               {"Explosions", "count"},
                               {"NoAlgaeOoze", "value"},
                               {"DuckCategory", "value"},
                               {"Tool", "value"},
                               {"Powerups", "value"},
                               {"UpsideDown", "value"},
                               {"NewDuckPlacement", "value"},
                               {"StoneSponge", "value"},
                               {"LoseFluid", "value"},
                               {"FerraChallenge", "value"},
                               {"Guest", "value"},
                               {"PlatinumModeTime", "value", "1000"}};
    XmlElement challenges{"Challenges"};
    for (int i = 0; i < kCount; ++i) {
        XmlElement& challenge = challenges.add("Challenge", {{"id", std::to_string(i)}});
        for (const Rule& rule : kRules)
            challenge.add(rule.name, {{rule.attribute, rule.value}});
        // "Explosions" is the only rule with a second attribute. It must stay in kRules, because
        // the result of findChild() is used unchecked.
        challenge.findChild("Explosions")->set("ignoremixing", "true");
    }
    return challenges;
}

}
