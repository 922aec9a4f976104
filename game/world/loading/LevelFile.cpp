/*
 * Turns the XML of a level into things, regions, rooms and the rules of play. Outside the editor,
 * a challenge being played is read first and fills the rules and closed areas. Then one pass sorts
 * the root's children: objects become things, property lists are merged, and the rest is kept as
 * copies, from which regions and rooms are also parsed. The level's properties become rules after
 * that pass, when they are complete. In the editor a last pass attaches the comments by counting
 * elements, so it depends on the order in which the earlier pass stored them.
 */
#include "game/world/loading/LevelFile.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "game/data/levels/ChallengeType.h"
#include "game/world/loading/LevelStart.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <utility>

namespace Fluvo {

namespace {

using Tessaro::Property;
using Tessaro::PropertyList;
using Tessaro::XMLNodeIterator;

constexpr float kLongestNight = 1000;   // seconds

GridCell readCell(const std::string& text) {
    // A float beyond the range of int has no defined conversion, so numbers are limited to a
    // million either way first. NaN would slip through the clamp and is caught before it.
    const auto whole = [](float number) {
        constexpr float kFarthest = 1e6f;
        return std::isnan(number) ? 0 : int(std::clamp(number, -kFarthest, kFarthest));
    };
    // Numbers that can't be read stay 0, and fractions are cut towards zero: "3.7,-2.5" gives
    // column 3 and row -2, while "5" gives column 5 and row 0.
    float column = 0, row = 0;
    std::sscanf(text.c_str(), "%f,%f", &column, &row);
    return {whole(column), whole(row)};
}

// Returns false and leaves `place` alone if the element isn't a location, so callers can use it as
// a test and treat the element as something else.
bool readPlace(const XMLNodeIterator& element, LevelPlace& place) {
    const std::string kind = element.getNodeName();
    const Property value = element.getAttribute("value");
    if (kind == "GridLocation")
        place = {true, readCell(value.asString()), {}};
    else if (kind == "AbsoluteLocation")
        place = {false, {}, value.asVector2()};
    else
        return false;
    return true;
}

// Adds to what `properties` already holds, so several lists can be read into one. Entries without
// a name or a value are skipped.
void readProperties(const XMLNodeIterator& element, PropertyList& properties) {
    for (auto p = element.getChildNamedIterator("Property"); p; ++p)
        if (p.hasAttribute("name") && p.hasAttribute("value"))
            properties.setValueForKey(p.getAttribute("name").asString(), p.getAttribute("value"));
}

LevelFile::Area readArea(const XMLNodeIterator& element) {
    return {readCell(element.getAttribute("tlCell").asString()),
            readCell(element.getAttribute("brCell").asString())};
}

std::vector<std::string> readNames(const XMLNodeIterator& rule) {
    return Tessaro::StringHelper::split(rule.getAttribute("name").asString(), ',');
}

void append(std::vector<std::string>& to, const std::vector<std::string>& names) {
    to.insert(to.end(), names.begin(), names.end());
}

// Rules that change the level. Only exactly "true" switches something on.
const std::pair<const char*, void (*)(const std::string&, LevelRules&)> kChanges[] = {
    {"DuckCategory",
     [](const std::string& value, LevelRules& rules) {
         const char* const kDucks[] = {"gubboducks", "grumboducks", "ferraducks"};
         // If several of these rules occur, the lowest category wins, whatever their order: after
         // "ferraducks" (2), "grumboducks" (1) brings it down to 1. While nothing is set, kFerra
         // stands in, so that the first match counts. Other words change nothing.
         for (int i = 0; i < kCharacterCount; ++i)
             if (value == kDucks[i])
                 rules.duckCategory = std::min(rules.duckCategory.value_or(kFerra), Character(i));
     }},
    {"Tool",
     [](const std::string& value, LevelRules& rules) {
         // The range is checked before the cast, so that a number outside the enum gives no tool.
         const int tool = Property(value).asInt();
         rules.tool = tool >= 0 && tool <= int(FingerTool::Drill) ? FingerTool(tool) : FingerTool::None;
     }},
    {"Powerups",
     [](const std::string& value, LevelRules& rules) {
         for (const std::string& name : Tessaro::StringHelper::split(value, ','))
             rules.powerups.push_back(stringToPowerupType(name));
     }},
    {"NewDuckPlacement",
     [](const std::string& value, LevelRules& rules) { rules.hasNewDuckPlacement |= value == "true"; }},
    {"StoneSponge",
     [](const std::string& value, LevelRules& rules) { rules.isSpongeRock |= value == "true"; }},
    {"LoseFluid",
     [](const std::string& value, LevelRules& rules) {
         for (const std::string& name : Tessaro::StringHelper::split(value, ','))
             rules.fluidsToLose.push_back(stringToFluidType(name));
     }},
    {"FerraChallenge",
     [](const std::string& value, LevelRules& rules) { rules.isMelody |= value == "true"; }},
    {"Guest", [](const std::string& value, LevelRules& rules) { rules.guest = stringToCharacter(value); }},
    {"PlatinumModeTime",
     [](const std::string& value, LevelRules& rules) { rules.secondsLeft = float(Property(value).asInt()); }},
    {"ShortDescription",
     [](const std::string& value, LevelRules& rules) { rules.challenge = challengeTypeFromNameKey(value); }},
    {"UpsideDown",
     [](const std::string& value, LevelRules& rules) { rules.isUpsideDown |= value == "true"; }},
    {"NoAlgaeOoze",
     [](const std::string& value, LevelRules& rules) { rules.keepsOozeOffAlgae |= value == "true"; }},
};

// Reads the rules that the player has to follow. A rule that needs a "count" but has none is ignored, and so
// are all later rules with the same name.
void readDemands(const XMLNodeIterator& challenge, LevelRules& rules) {
    const auto counts = [&](const char* name, const std::function<void(const XMLNodeIterator&, int)>& take) {
        for (auto rule = challenge.getChildNamedIterator(name); rule; ++rule) {
            const std::string count = rule.getAttribute("count").asString();
            // Returning leaves the whole loop, not just this round: with the counts "2", none and
            // "5", only 2 is taken.
            if (count.empty())
                return;
            take(rule, Property(count).asInt());
        }
    };
    counts("Duck", [&](const auto&, int count) { rules.duckCounts.push_back(count); });
    counts("Touches", [&](const auto&, int count) { rules.touches.push_back(count); });
    counts("Explosions", [&](const auto& rule, int count) {
        rules.explosions.push_back({count, rule.getAttribute("ignoremixing").asString() == "true"});
    });
    // These rules need no count. Each may hold several names, separated by commas, and repeated
    // rules add to the same list.
    const std::pair<const char*, std::vector<std::string>*> kNames[] = {
        {"NoSwitch", &rules.untouchedSwitches},
        {"NoSpout", &rules.untouchedSpouts},
        {"NoPop", &rules.unpoppedBalloons},
        {"NoFingerPop", &rules.notPoppedByFinger}};
    for (const auto& [name, list] : kNames)
        for (auto rule = challenge.getChildNamedIterator(name); rule; ++rule)
            append(*list, readNames(rule));
    // The loop stops as soon as winWait is 0 or more, so the first such wait counts. Waits without
    // seconds are passed over, and a negative one can still be replaced by a later one.
    for (auto wait = challenge.getChildNamedIterator("WinWait"); wait && rules.winWait < 0; ++wait)
        if (!wait.getAttribute("seconds").asString().empty())
            rules.winWait = wait.getAttribute("seconds").asFloat();
}

void readChallenge(const XMLNodeIterator& root, const LevelStart& start, LevelFile& level) {
    LevelRules& rules = level.rules;
    const auto challenges = root.getChildNamedIterator("Challenges");
    for (auto challenge = challenges.getChildNamedIterator("Challenge"); challenge; ++challenge) {
        const std::string id = challenge.getAttribute("id").asString();
        // An expert level also accepts the challenge of the normal level that it is based on. Only
        // the first match is used, so if the file has both, their order decides.
        if (id != start.id && !(start.isExpert && id == start.expertId))
            continue;
        // Rules are applied in the order of the file. Where a change assigns a value, such as
        // Guest, the last one counts; switches set with |= stay on, and lists grow. Empty values
        // are ignored, so they can't reset anything.
        for (auto rule = challenge.getChildIterator(); rule; ++rule)
            for (const auto& [name, change] : kChanges)
                if (const std::string value = rule.getAttribute("value").asString();
                    rule.getNodeName() == name && !value.empty())
                    change(value, rules);
        readDemands(challenge, rules);
        for (auto area = challenge.getChildNamedIterator("Closed"); area; ++area)
            level.closed.push_back(readArea(area));
        break;
    }
    // turnsOver remembers what the challenge asks for, while isUpsideDown tells how the level is
    // built now. With staysUpright, an upside-down challenge ends with turnsOver true and
    // isUpsideDown false.
    rules.turnsOver = rules.isUpsideDown;
    rules.isUpsideDown = rules.turnsOver && !start.staysUpright;
}

void readLevelProperties(const PropertyList& properties, const LevelStart& start, LevelRules& rules) {
    rules.isBonus = properties.getInt("BonusLevel") == 1;
    // Expert levels read their own keys, such as "CameraInitSpeedExpert"; only CameraHaste is
    // shared. A missing key keeps the value that the rules already have, not that of the normal
    // level.
    const std::string expert = start.isExpert ? "Expert" : "";
    if (start.type == kDuckRush)
        rules.scrolling = {properties.getFloat("CameraInitSpeed" + expert, rules.scrolling.speed),
                           properties.getFloat("CameraAccel" + expert, rules.scrolling.acceleration),
                           properties.getFloat("CameraMaxSpeed" + expert, rules.scrolling.limit),
                           properties.getFloat("CameraHaste", rules.scrolling.haste)};
    // A challenge gets its time from its own rule of the same name, which was read earlier and
    // would be overwritten here.
    if (start.isExpert && start.type != kChallengeLevel)
        rules.secondsLeft = properties.getFloat("PlatinumModeTime", kLongestNight);
}

LevelFile::Region readRegion(const XMLNodeIterator& element) {
    PropertyList properties;
    for (auto list = element.getChildNamedIterator("Properties"); list; ++list)
        readProperties(list, properties);
    return {readArea(element), stringToFluidType(properties.getString("FluidType")),
            properties.getVector2("InitialVelocity")};
}

LevelFile::Thing readThing(const XMLNodeIterator& element) {
    LevelFile::Thing thing;
    thing.name = element.getAttribute("name").asString();
    // A second location replaces the first. What is neither a property list nor a location is
    // copied as it is.
    for (auto child = element.getChildIterator(); child; ++child)
        if (child.getNodeName() == "Properties")
            readProperties(child, thing.properties);
        else if (!readPlace(child, thing.place))
            thing.others.push_back(child.copy());
    return thing;
}

// Stores each comment with the element that follows it, so that it is saved in the same place.
void readRemarks(const Tessaro::XmlElement& root, LevelFile& level) {
    level.preface = root.preface;
    std::vector<Tessaro::XmlElement> remarks;
    std::size_t thing = 0, other = 0;
    // Inserts the waiting comments in front of the element at index `other` and steps past them.
    // With others A and B and a comment before B, `other` is 1 after A; the list becomes A,
    // comment, B and `other` becomes 2, which is again the index of B.
    const auto putBeforeOthers = [&] {
        level.others.insert(level.others.begin() + std::ptrdiff_t(other), remarks.begin(), remarks.end());
        other += remarks.size();
        remarks.clear();
    };
    for (const Tessaro::XmlElement& child : root.children) {
        if (child.name.empty()) {
            remarks.push_back(child);
        } else if (child.name == "Object") {
            // Counts along with the pass in read(), which stored one thing for each object in the
            // same order. If that pass ever skipped an object, comments would move to the wrong
            // things and the index could run past the end.
            LevelFile::Thing& after = level.things[thing++];
            after.remarks = std::exchange(remarks, {});
            for (const Tessaro::XmlElement& inner : child.children)
                if (inner.name.empty())
                    after.others.push_back(inner);
        } else if (child.name != "Properties") {
            putBeforeOthers();
            ++other;
        }
    }
    // Comments after the last element have nothing to follow them, so they go to the end of the
    // others.
    putBeforeOthers();
}

}

bool LevelFile::isClosed(GridCell cell) const {
    // Both corners belong to the area: from 2,3 to 4,5 it covers columns 2 to 4 and rows 3 to 5.
    // If the corners are swapped, it contains no cell.
    return std::ranges::any_of(closed, [cell](const Area& area) {
        return cell.column >= area.topLeft.column && cell.column <= area.bottomRight.column &&
               cell.row >= area.topLeft.row && cell.row <= area.bottomRight.row;
    });
}

std::optional<Character> LevelFile::findFriend() const {
    // The first thing with a preset decides; later ones aren't looked at.
    for (const Thing& thing : things)
        if (const std::string name = thing.properties.getString("GoalPreset"); !name.empty())
            return stringToCharacter(name);
    return {};
}

LevelFile LevelFile::read(const std::string& path, const LevelStart& start) {
    LevelFile level;
    Tessaro::FileManager& files = *Tessaro::FileManager::getInstancePtr();
    if (!files.fileExists(path)) {
        Tessaro::Logger::printf("Fluvo", Tessaro::Logger::Warn, "%s is missing: the level has no objects\n",
                                path.c_str());
        return level;
    }
    const Tessaro::FileReadResult file = files.readFile(path);
    const Tessaro::XMLDocument document(file, "Objects");
    const XMLNodeIterator root = document.getRootIterator();
    // The editor shows the level without the rules and closed areas of a challenge.
    if (start.type == kChallengeLevel && !start.isInEditor)
        readChallenge(root, start, level);
    for (auto element = root.getChildIterator(); element; ++element) {
        const std::string kind = element.getNodeName();
        if (kind == "Object") {
            level.things.push_back(readThing(element));
            continue;
        }
        if (kind == "Properties") {
            readProperties(element, level.properties);
            continue;
        }
        // Regions and rooms are stored twice: parsed for playing, and as a copy for saving.
        level.others.push_back(element.copy());
        if (kind == "Region")
            level.regions.push_back(readRegion(element));
        else if (kind == "Room")
            for (auto child = element.getChildIterator(); child; ++child)
                if (LevelPlace place; readPlace(child, place))
                    level.rooms.push_back(place);
    }
    readLevelProperties(level.properties, start, level.rules);
    // This has to come after the pass above, because it finds its places in `things` and `others`
    // by position.
    if (start.isInEditor && root)
        readRemarks(root.copy(), level);
    return level;
}

}
