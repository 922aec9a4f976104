/*
 * Holds a level as a list of things that the editor can change, and converts it from and to the
 * form of its file. The constructor moves connections and paths out of the properties into fields
 * of their own, and _write() puts them back, so the tools handle lists instead of numbered keys.
 * Properties that a thing lacks are looked up in its definition. The tools work on the chosen
 * things by their index in mThings, whose order is also that of the file, while connections refer
 * to things by name.
 */
#include "game/editors/LevelDocument.h"

#include "engine/core/StringHelper.h"
#include "game/editors/LevelWriter.h"
#include "game/objects/Band.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Fluvo {

namespace {

using Tessaro::Property;
using Tessaro::PropertyList;
using Tessaro::XmlElement;
using Tessaro::StringHelper::toLowerCase;

constexpr const char* kOutlet = "ConnectedSpout";   // numbered, except for a balloon, which has only one
constexpr const char* kShare = "ConnectedSpoutProbability";
constexpr const char* kGoal = "Goal";   // 1 for a drain that leads to the friend
constexpr const char* kSwitched = "ConnectedObject";
constexpr const char* kPathPoint = "PathPos";
constexpr const char* kPath = "PathPoints";
constexpr const char* kOpensAsPath = "PathEditorDefault";
// An attribute in the file of groups: how many earlier things of the level have the same name. A thing of the
// day and one of the night may share a name.
constexpr const char* kNumber = "number";

// Stops at the first gap: of the numbers 0, 1 and 3, it takes 0 and 1, and 3 stays an ordinary
// property.
template <class F> void takeNumbered(PropertyList& properties, const char* key, F&& f) {
    for (int i = 0; properties.keyExists(numbered(key, i)); ++i) {
        f(i, properties[numbered(key, i)]);
        properties.removeValueForKey(numbered(key, i));
    }
}

// True for properties that are saved even if the definition has the same value, because readers of the file
// need them.
bool isAlwaysWritten(const std::string& key) {
    // The last two are searched for within the key, so keys that have something before or after
    // them count as well.
    return key == "Type" || key == "StarType" || key == "Filename" ||
           key.find("FluidType") != std::string::npos || key.find("NumberParticles") != std::string::npos;
}

// True for things that the game adds to levels by itself.
bool comesWithTheGame(const std::string& name, const std::string& definition) {
    // Only a part of the text has to match, so the folder of the definition doesn't matter.
    for (const char* shower : {"shower_head_gubbo.hs", "shower_head_grumbo.hs", "shower_head_ferra.hs"})
        if (definition.find(shower) != std::string::npos)
            return true;
    for (const char* part : {"PORTAL_DOOR_", "PORTAL_BOTTOM_", "_autotrack"})
        if (name.find(part) != std::string::npos)
            return true;
    return name == "GRUMBO_FOOD" || name == "VEXO_EVIL_OBJ";
}

// Expects the lower case of kindOf(). Other kinds, and an empty one, give "Object".
const char* prefixOf(const std::string& kind) {
    constexpr std::pair<const char*, const char*> kPrefixes[] = {{"collectible", "Collectible"},
                                                                 {"spout", "Spout"},
                                                                 {"star", "Ducky"},
                                                                 {"switch", "Switch"},
                                                                 {"pipe", "Pipe"},
                                                                 {"toadstool", "Toadstool"},
                                                                 {"waterballoon", "WaterBalloon"}};
    for (const auto& [name, prefix] : kPrefixes)
        if (kind == name)
            return prefix;
    return "Object";
}

// Adds a connection to the thing `name`, or removes it. Returns true if it was added.
bool toggle(std::vector<LevelDocument::Connection>& connections, const std::string& name) {
    // Removes every connection with this name, so a duplicate can't survive.
    const bool wasThere = std::erase_if(connections, [&](const auto& c) { return c.name == name; }) > 0;
    if (!wasThere)
        connections.push_back({name});
    return !wasThere;
}

void share(std::vector<LevelDocument::Connection>& connections) {
    // Four connections get 0.25 each. With none, the loop doesn't run, so nothing is divided by
    // zero.
    for (auto& connection : connections)
        connection.probability = 1 / float(connections.size());
}

}

LevelDocument::LevelDocument(LevelFile file, const Grid& grid) : mFile(std::move(file)) {
    for (LevelFile::Thing& read : mFile.things) {
        // The fields are set in this order, so "Filename" and "Angle" are read before the
        // properties are moved away.
        Thing thing{.name = read.name,
                    .definition = read.properties.getString("Filename"),
                    .position = read.place.on(grid),
                    .angle = read.properties.getFloat("Angle"),
                    .properties = std::move(read.properties),
                    .others = std::move(read.others),
                    .remarks = std::move(read.remarks)};
        PropertyList& p = thing.properties;
        // The key of a balloon has no number, so takeNumbered() wouldn't find it.
        if (kindOf(thing) == "waterballoon" && p.keyExists(kOutlet)) {
            thing.outlets.push_back({p.getString(kOutlet)});
            p.removeValueForKey(kOutlet);
        }
        takeNumbered(p, kOutlet, [&](int i, const Property& name) {
            // An outlet without a share counts as 1.
            thing.outlets.push_back({name.asString(), p.getFloat(numbered(kShare, i), 1)});
            p.removeValueForKey(numbered(kShare, i));
        });
        takeNumbered(p, kSwitched,
                     [&](int, const Property& name) { thing.switched.insert(name.asString()); });
        // These keys are dropped, and don't come back when the level is saved.
        for (const char* old : {"ConnectedGenerator", "ConnectedDoor"})
            takeNumbered(p, old, [](int, const Property&) {});
        if (p.keyExists(kPath)) {
            thing.path = readPath(p.getString(kPath));
            thing.isPathOneText = true;
            p.removeValueForKey(kPath);
        }
        // If a thing has both forms, these points are added behind those of the text, and the path
        // is saved in the numbered form.
        takeNumbered(p, kPathPoint, [&](int, const Property& point) {
            thing.path.push_back(point.asVector2());
            thing.isPathOneText = false;
        });
        thing.opensAsPath = p.getInt(kOpensAsPath) == 1;
        mThings.push_back(std::move(thing));
    }
    // The things live in mThings from here on. mFile keeps the rest of the level, and toFile() and
    // toView() add the things to a copy of it.
    mFile.things.clear();
    // Only a first guess for a free number, as _newName() passes over names that are taken.
    mNextNumber = int(mThings.size()) + 1;
}

int LevelDocument::find(const std::string& name) const {
    // Several things may share a name. A chosen one goes before one that is merely seen, and that
    // before an unseen one. Among equals, the first is found.
    const auto rank = [this](const Thing& thing) { return thing.isChosen ? 2 : int(isSeen(thing)); };
    int found = -1;
    for (int i = 0; i < int(mThings.size()); ++i)
        if (thing(i).name == name && (found < 0 || rank(thing(i)) > rank(thing(found))))
            found = i;
    return found;
}

const PropertyList& LevelDocument::_defaultsOf(const std::string& definition) const {
    // The file of a definition is read at the first request, and later ones use the stored list.
    // An empty name gets an empty list without reading a file.
    const auto [entry, isNew] = mDefaults.try_emplace(definition);
    if (isNew && !definition.empty())
        entry->second =
            readObjectDefinition(Tessaro::StringHelper::changeExtension(definition, ".hs")).defaults;
    return entry->second;
}

std::string LevelDocument::get(const Thing& thing, const std::string& key) const {
    // The thing's own value goes before that of its definition.
    return thing.properties.getString(key, _defaultsOf(thing.definition).getString(key));
}

std::string LevelDocument::kindOf(const Thing& thing) const { return toLowerCase(get(thing, "Type")); }

std::vector<Vector2> LevelDocument::pathOf(const Thing& thing) const {
    std::vector<Vector2> path = thing.path;
    const PropertyList& defaults = _defaultsOf(thing.definition);
    // Points of the definition are used only if the thing has no path of its own.
    for (int i = 0; thing.path.empty() && defaults.keyExists(numbered(kPathPoint, i)); ++i)
        path.push_back(defaults.getVector2(numbered(kPathPoint, i)));
    return path;
}

bool LevelDocument::isSeen(const Thing& thing) const {
    // A thing without this property is seen by day and by night. Only "platinum" things are
    // missing from the normal view, and only "normal" ones from the expert view.
    const std::string mode = toLowerCase(thing.properties.getString("PlatinumType"));
    return !thing.isHidden && !(view == Normal && mode == "platinum") &&
           !(view == Expert && mode == "normal");
}

// Files

LevelFile::Thing LevelDocument::_write(const Thing& thing) const {
    LevelFile::Thing out{.name = thing.name,
                         .place = {.point = thing.position},
                         .others = thing.others,
                         .remarks = thing.remarks};
    const PropertyList& defaults = _defaultsOf(thing.definition);
    PropertyList all = thing.properties;
    // Adding 0 turns a negative zero into a plain one, so no "-0" gets into the file.
    all.setValueForKey("Angle", thing.angle + 0.0f);
    // A value is left out if the definition has the same text for it, since get() finds it there.
    // An angle of 0 is therefore still saved if the definition has another one or none.
    for (const auto& [key, value] : all)
        if (isAlwaysWritten(key) || !defaults.keyExists(key) || defaults[key].asString() != value.asString())
            out.properties.setValueForKey(key, value);
    PropertyList& p = out.properties;
    const bool isBalloon = kindOf(thing) == "waterballoon";
    // The numbers start at 0 and have no gaps, which takeNumbered() needs to read them all again.
    for (int i = 0; const Connection& outlet : thing.outlets) {
        p.setValueForKey(isBalloon ? kOutlet : numbered(kOutlet, i), outlet.name);
        if (!isBalloon)
            p.setValueForKey(numbered(kShare, i), outlet.probability);
        ++i;
    }
    for (int i = 0; const std::string& name : thing.switched)
        p.setValueForKey(numbered(kSwitched, i++), name);
    // The path keeps the form it was read in, unless setPath() has changed it. An empty path
    // writes no key in either form.
    if (thing.isPathOneText) {
        std::string text;
        for (const Vector2 point : thing.path)
            text += (text.empty() ? "" : ",") + LevelWriter::vector2ToString(point);
        if (!text.empty())
            p.setValueForKey(kPath, text);
    } else {
        for (int i = 0; const Vector2 point : thing.path)
            p.setValueForKey(numbered(kPathPoint, i++), point);
    }
    return out;
}

LevelFile LevelDocument::toFile() const {
    LevelFile file = mFile;
    // Hidden things and those of the other view are saved as well. What the game adds by itself is
    // left out, as it would otherwise come twice.
    for (const Thing& thing : mThings)
        if (!thing.isOfGame && !comesWithTheGame(thing.name, thing.definition))
            file.things.push_back(_write(thing));
    if (!isDuckRush && std::ranges::find(file.others, "Challenges", &XmlElement::name) == file.others.end())
        file.others.push_back(LevelWriter::makeEmptyChallenges());
    return file;
}

// For showing and not for saving: unseen things are missing. The others keep the order of mThings,
// on which EditedLevel relies to pair them with objects.
LevelFile LevelDocument::toView() const {
    LevelFile file = mFile;
    for (const Thing& thing : mThings)
        if (isSeen(thing) && !thing.isOfGame)
            file.things.push_back(_write(thing));
    return file;
}

std::vector<std::string> LevelDocument::challenges() const {
    std::vector<std::string> ids;
    for (const XmlElement& element : mFile.others)
        if (element.name == "Challenges")
            for (const XmlElement& challenge : element.children)
                if (const std::string* id = challenge.find("id"); id && challenge.name == "Challenge")
                    ids.push_back(*id);
    return ids;
}

// Called after each new world, so a thing that exists already stays as it is. With its type,
// _roleOf() sees a spout, to which others can be connected.
void LevelDocument::addOfGame(const std::string& name, const std::string& definition, Vector2 position) {
    if (find(name) < 0)
        mThings.push_back({.name = name,
                           .definition = definition,
                           .position = position,
                           .properties = {{"Type", "spout"}},
                           .isOfGame = true});
}

void LevelDocument::readGroups(const XmlElement& data) {
    const XmlElement* groups = data.findChild("Groups");
    // Without a "Groups" element, this is an empty list, and nothing happens.
    for (const XmlElement& group : groups ? groups->children : std::vector<XmlElement>()) {
        if (group.name != "Group")
            continue;
        for (const XmlElement& member : group.children) {
            const std::string *name = member.find("name"), *number = member.find(kNumber);
            // Counts down at each thing with this name: with 1, the first thing lowers it to 0,
            // and the second one is taken. After that it is negative, so no further thing matches.
            // Without a number, the first thing is meant.
            int before = number ? Property(*number).asInt() : 0;
            for (Thing& thing : mThings)
                if (member.name == "Object" && name && thing.name == *name && before-- == 0)
                    thing.groups.insert(mNextGroup);
        }
        // A group whose members weren't found uses up a number, too. That does no harm, because
        // writeGroups() leaves out empty groups.
        ++mNextGroup;
    }
}

bool LevelDocument::hasGroups() const {
    return std::ranges::any_of(mThings, [](const Thing& thing) { return !thing.groups.empty(); });
}

XmlElement LevelDocument::writeGroups() const {
    XmlElement data{"LevelData"};
    XmlElement& groups = data.add("Groups");
    for (int number = 0; number < mNextGroup; ++number) {
        XmlElement group{"Group"};
        std::map<std::string, int> count;   // of things with each name
        for (const Thing& thing : mThings) {
            // Things outside the group are counted as well, because readGroups() counts all things
            // with the name.
            const int before = count[thing.name]++;
            if (!thing.groups.contains(number))
                continue;
            XmlElement& member = group.add("Object", {{"name", thing.name}});
            if (before > 0)
                member.set(kNumber, std::to_string(before));
        }
        if (!group.children.empty())
            groups.children.push_back(std::move(group));
    }
    return data;
}

// The choice

void LevelDocument::choose(int index, bool withGroups) {
    Thing& picked = thing(index);
    if (withGroups)
        for (Thing& other : mThings)
            if (&other != &picked && isSeen(other) &&
                std::ranges::any_of(other.groups, [&](int group) { return picked.groups.contains(group); }))
                other.isChosen = !picked.isChosen;
    picked.isChosen = isSeen(picked);
}

void LevelDocument::chooseAll() {
    for (Thing& thing : mThings)
        thing.isChosen = isSeen(thing) && !thing.isOfGame;
}

void LevelDocument::clearChoice() {
    for (Thing& thing : mThings)
        thing.isChosen = false;
}

// The indices are in rising order, and hold only until things are removed or change their places.
std::vector<int> LevelDocument::chosen() const {
    std::vector<int> indices;
    for (int i = 0; i < int(mThings.size()); ++i)
        if (thing(i).isChosen)
            indices.push_back(i);
    return indices;
}

// The tools

std::string LevelDocument::_newName(const std::string& prefix) {
    // The number goes up with each attempt: if "Pipe5" is taken, "Pipe6" is next. Hidden things
    // count as well, since find() looks at all of them.
    std::string name;
    do
        name = prefix + std::to_string(mNextNumber++);
    while (find(name) >= 0);
    return name;
}

// Puts the thing at the end, so older indices stay valid. It becomes the only chosen one, so a
// caller that needs the former choice has to read it first.
int LevelDocument::add(const std::string& definition, Vector2 position) {
    // The thing starts with all values of its definition. When it is saved, _write() drops those
    // that are still the same.
    Thing thing{.definition = definition, .position = position, .properties = _defaultsOf(definition)};
    thing.properties.setValueForKey("Filename", definition);
    thing.properties.removeValueForKey("IgnoreInEditorObjectSelect");
    const std::string kind = kindOf(thing);
    if (kind.empty())
        thing.properties.setValueForKey("Type", "plain");
    thing.isPathOneText = kind == "pipe";
    thing.name = _newName(prefixOf(kind));
    thing.angle = thing.properties.getFloat("Angle");
    clearChoice();
    thing.isChosen = true;
    mThings.push_back(std::move(thing));
    return int(mThings.size()) - 1;
}

void LevelDocument::remove() {
    std::set<std::string> gone;
    for (const int index : chosen())
        if (!thing(index).isOfGame)
            gone.insert(thing(index).name);
    std::erase_if(mThings, [](const Thing& thing) { return thing.isChosen && !thing.isOfGame; });
    // A name stays in use if another thing has it, such as the one for the other view, and then
    // the connections to it remain. This works only after the things were erased.
    std::erase_if(gone, [this](const std::string& name) { return find(name) >= 0; });
    for (Thing& other : mThings) {
        // The remaining outlets share equally again: if one of three goes, the others get 0.5
        // each. Lists that lost nothing keep their shares.
        if (std::erase_if(other.outlets, [&](const Connection& c) { return gone.contains(c.name); }) > 0)
            share(other.outlets);
        std::erase_if(other.switched, [&](const std::string& name) { return gone.contains(name); });
    }
    clearChoice();
}

void LevelDocument::duplicate() {
    constexpr Vector2 kBeside = {4, -4};
    // Taken before the choice is cleared. The copies go to the end, so these indices stay right
    // during the loop.
    const std::vector<int> sources = chosen();
    clearChoice();
    for (const int index : sources) {
        if (thing(index).isOfGame)
            continue;
        // A real copy and not a reference, because push_back() may move all things to another
        // place in memory.
        Thing copy = thing(index);
        copy.name = _newName(prefixOf(kindOf(copy)));
        copy.position += kBeside;
        // The copy has no outlets, so it doesn't lead to the friend either.
        if (_roleOf(copy) == kDrain)
            copy.properties.removeValueForKey(kGoal);
        // Connections of other things still lead to the original, as they use its name.
        copy.outlets.clear();
        copy.switched.clear();
        copy.groups.clear();
        copy.remarks.clear();
        copy.isChosen = true;
        mThings.push_back(std::move(copy));
    }
}

void LevelDocument::bringTo(bool front) {
    const std::vector<int> one = chosen();
    if (one.size() != 1)
        return;
    // The front is the end of the list. With B chosen in A B C D, the front gives A C D B, and the
    // back gives B A C D. The others keep their order.
    const auto at = mThings.begin() + one[0];
    if (front)
        std::rotate(at, at + 1, mThings.end());
    else
        std::rotate(mThings.begin(), at, at + 1);
}

void LevelDocument::hideOrShowAll() {
    // With a choice, the chosen things join those that are hidden already. Without one, everything
    // is shown again.
    const bool hides = !chosen().empty();
    for (Thing& thing : mThings)
        thing.isHidden = hides && (thing.isHidden || thing.isChosen);
    clearChoice();
}

void LevelDocument::group() {
    const std::vector<int> members = chosen();
    // If all members of an existing group are chosen, this dissolves the first such group and
    // stops. Only otherwise does it make a new one.
    for (int number = 0; number < mNextGroup; ++number) {
        const auto isIn = [&](const Thing& thing) { return thing.groups.contains(number); };
        // The first condition is needed because a number without members would pass the second
        // one.
        const bool isWhole =
            std::ranges::any_of(mThings, isIn) &&
            std::ranges::none_of(mThings, [&](const Thing& thing) { return isIn(thing) && !thing.isChosen; });
        if (!isWhole)
            continue;
        for (Thing& thing : mThings)
            thing.groups.erase(number);
        return;
    }
    // The assignment replaces the whole set, so the members leave their former groups.
    for (const int index : members)
        thing(index).groups = {mNextGroup};
    // Adds 1 if there were members and 0 if not, so an empty choice uses up no number.
    mNextGroup += !members.empty();
}

LevelDocument::Role LevelDocument::_roleOf(const Thing& thing) const {
    const std::string kind = kindOf(thing);
    if (kind == "spout") {
        const std::string way = toLowerCase(get(thing, "SpoutType"));
        // A splitter counts as a drain, since it has outlets, too. Any other spout is a source.
        return way == "drain" || way == "splitter" ? kDrain : kSource;
    }
    return kind == "switch" ? kSwitch : kind == "waterballoon" ? kBalloon : kOther;
}

bool LevelDocument::canConnect() const {
    const std::vector<int> both = chosen();
    if (both.size() != 2)
        return false;
    const Role a = _roleOf(thing(both[0])), b = _roleOf(thing(both[1]));
    const auto are = [&](Role one, Role other) {
        return (a == one && b == other) || (a == other && b == one);
    };
    // A switch can be connected to anything, even to another switch. The other pairs need a
    // source, in either order.
    return a == kSwitch || b == kSwitch || are(kDrain, kSource) || are(kBalloon, kSource);
}

void LevelDocument::connect() {
    if (!canConnect())
        return;
    const std::vector<int> both = chosen();
    // The order of the roles decides which side holds the connection: a switch goes before a
    // drain, and both go before a balloon. Between two switches, the one that is earlier in the
    // list controls the other.
    for (const Role role : {kSwitch, kDrain, kBalloon})
        for (const int turn : {0, 1}) {
            Thing& from = thing(both[std::size_t(turn)]);
            const Thing& to = thing(both[std::size_t(1 - turn)]);
            if (_roleOf(from) != role)
                continue;
            if (role == kSwitch) {
                // erase() returns 0 if there was no connection, and only then is one made. A
                // second call therefore undoes the first.
                if (!from.switched.erase(to.name))
                    from.switched.insert(to.name);
                return;
            }
            const bool isConnected = toggle(from.outlets, to.name);
            // Has to follow the change: when a second outlet joins one with a share of 1, both get
            // 0.5.
            share(from.outlets);
            // The goal is set and removed together with the connection to the game's own shower.
            if (role == kDrain && to.isOfGame) {
                if (isConnected)
                    from.properties.setValueForKey(kGoal, 1);
                else
                    from.properties.removeValueForKey(kGoal);
            }
            return;
        }
}

bool LevelDocument::canFillPath() const { return chosen().size() == 2; }

const char* LevelDocument::pathPiece() const {
    // One smooth end is enough to make the whole path smooth.
    const bool isSmooth = std::ranges::any_of(mThings, [](const Thing& thing) {
        return thing.isChosen && thing.definition.find("smooth") != std::string::npos;
    });
    return isSmooth ? "/Fluvo/Objects/path_smooth_mid.hs" : "/Fluvo/Objects/path_locking_mid.hs";
}

void LevelDocument::fillPath(float pieceLength) {
    const std::vector<int> ends = chosen();
    // Written in this way, the test also refuses a length that isn't a number.
    if (ends.size() != 2 || !(pieceLength > 0))
        return;
    int left = ends[0], right = ends[1];
    if (thing(right).position.x < thing(left).position.x)
        std::swap(left, right);
    const Vector2 way = thing(right).position - thing(left).position;
    const float length = way.length();
    // Two ends in the same place give no direction.
    if (length <= 0)
        return;
    float angle = std::atan2(way.y, way.x);
    // For a way of (1, -5), the angle is about -79 degrees and becomes 101. The ends are swapped
    // as well, so that the path still runs from `left` to `right`.
    if (std::fabs(way.x) < std::fabs(way.y) && angle < 0) {   // steep paths go upwards
        angle += std::numbers::pi_v<float>;
        std::swap(left, right);
    }
    // Rounds to the nearest number of pieces, but at least 1. With pieces of 4, a length of 9
    // gives 3 at first, and the rest of 1 is less than 2, so it becomes 2. A length of 10 has a
    // rest of 2 and keeps 3.
    int steps = int(length / pieceLength) + 1;
    if (std::fmod(length, pieceLength) < pieceLength / 2 && steps >= 2)
        --steps;
    // Read before the loop, because add() replaces the choice that pathPiece() looks at.
    const char* const piece = pathPiece();
    // A copy, since add() may move the things in memory.
    const Vector2 start = thing(left).position;
    const Vector2 step = Vector2(std::cos(angle), std::sin(angle)) * pieceLength;
    const float degrees = angle * 180 / std::numbers::pi_v<float>;
    thing(left).angle = thing(right).angle = degrees;
    // The far end moves so that whole pieces fit. In the example with a length of 9, it ends up 8
    // from the start.
    thing(right).position = start + step * float(steps);
    // The two ends take the first and the last place, so 3 steps need only 2 new pieces.
    for (int i = 1; i < steps; ++i)
        thing(add(piece, start + step * float(i))).angle = degrees;
    // add() has left the last new piece chosen.
    clearChoice();
}

void LevelDocument::setPath(int index, std::vector<Vector2> path) {
    Thing& changed = thing(index);
    changed.path = std::move(path);
    // Pipes are saved with one text and all other kinds with numbered points, whatever form the
    // path had before.
    changed.isPathOneText = kindOf(changed) == "pipe";
}

}
