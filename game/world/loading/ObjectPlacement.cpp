/*
 * Makes objects from the things in a level file. Each thing is filtered by mode and rules, turned
 * if the level is upside down, then created, loaded and given room in the soil before the level's
 * objects take ownership of it. Links are only collected by name meanwhile, because their targets
 * may come later in the file; link() resolves them and has to run after all things are placed. The
 * order of the things matters too: a travelling duck's destinations are added to a duck that
 * already exists.
 */
#include "game/world/loading/ObjectPlacement.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "game/ground/Ground.h"
#include "game/objects/Algae.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/ObjectKinds.h"
#include "game/objects/Spout.h"
#include "game/world/LevelObjects.h"
#include "game/world/loading/LevelStart.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

using Tessaro::PropertyList;
using Tessaro::StringHelper::toLowerCase;

// Object names are cut to this length, and so are the targets of links before they are looked up.
// Otherwise a link to an object with a longer name would find nothing.
constexpr std::size_t kLongestName = 47;
// Radii of what is cleared in front of drains and switches.
constexpr float kDrainRoom = 4;
constexpr float kSwitchRoom = 3;
constexpr int kRim = 2;   // columns at both sides that stay closed, to keep the fluid in
constexpr float kFarthest = 10000;

// Returns a point in front of an object: above it, if the object isn't turned.
Vector2 inFrontOf(const InteractiveObject& object, float lengths) {
    // The scale counts by the length of its vector. An unturned object with scale 1,1 has a length
    // of about 1.41, so 2 lengths lead to a point about 2.83 units above it.
    const float angle = object.getWorldAngle() + Tessaro::kPi / 2;
    return object.getWorldPosition2D() + Vector2(Tessaro::cosine(angle), Tessaro::sine(angle)) *
                                             (lengths * object.getWorldScale2D().length());
}

bool isDrain(const std::string& definition) {
    const char* const kDrains[] = {"basic_drain", "pump.hs", "broken_pipe.hs", "broken_pipe_grumbo.hs",
                                   "broken_pipe_ferra.hs"};
    // Part of the name is enough, so the folder and, for the first entry, the extension don't
    // matter.
    return std::any_of(std::begin(kDrains), std::end(kDrains),
                       [&](const char* name) { return definition.find(name) != std::string::npos; });
}

// Notes belong to melody challenges and other ducks to all other levels, except that mystery
// levels take notes as well. On top of that, the rule for new placement swaps the whole set: with
// it only newly placed ducks appear, without it only the others.
bool isWantedDuck(const PropertyList& properties, const LevelStart& start, const LevelRules& rules) {
    const bool isNote = StarSeed::parseKind(properties.getString("StarType")) == StarSeed::Note;
    const bool isMelody = start.type == kChallengeLevel && rules.isMelody;
    const bool isNewlyPlaced = properties.getString("NewDuckPlacement") == "true";
    return (isNote == isMelody || (isNote && start.isMystery)) && isNewlyPlaced == rules.hasNewDuckPlacement;
}

}

ObjectPlacement::ObjectPlacement(const LevelStart& start, const LevelRules& rules, LevelServices& level,
                                 Ground& ground, LevelObjects& objects)
    : mStart(start), mRules(rules), mLevel(level), mGround(ground), mObjects(objects) {}

void ObjectPlacement::place(const LevelFile::Thing& thing) {
    const std::string kind = toLowerCase(thing.properties.getString("Type"));
    if (!isPlaced(thing, mStart, mRules))
        return;
    Vector2 position = thing.place.on(mGround.soil.grid());
    float angle = thing.properties.getFloat("Angle") * Tessaro::kDegree;
    // This comes before any object is made, so a stray position costs only this thing and the rest
    // of the level still loads.
    if (std::max(std::fabs(position.x), std::fabs(position.y)) > kFarthest) {
        Tessaro::Logger::printf("ODN", Tessaro::Logger::Error, "%s: %s is far outside the level\n",
                                mStart.getThingsFile().c_str(), thing.name.c_str());
        return;
    }
    // The level is turned by half a turn around the origin: a thing at 3,-5 moves to -3,5 and its
    // angle grows by 180 degrees.
    if (mRules.isUpsideDown) {
        position = -position;
        angle += Tessaro::kPi;
    }
    // If the entry was used up as a destination or as the nest, no object is made. In the editor
    // each entry gets an object of its own, so that it can be seen there.
    if (kind == "star" && !mStart.isInEditor && _addDestination(thing, position))
        return;
    // A thing without a name gets the number of objects so far: with five objects in the level, it
    // is called "5".
    const std::string name = thing.name.empty() ? std::to_string(mObjects.all().size()) : thing.name;
    const std::string definition = getDefinition(thing, mStart, mRules);
    // If the rules chose another definition for a duck, the fluid properties in the file were
    // written for the old one and are taken out.
    const bool isSwapped = kind == "star" && definition != thing.properties.getString("Filename");
    InteractiveObject* object =
        add(kind, name, definition, position, angle,
            isSwapped ? StarSeed::withoutFluidProperties(thing.properties) : thing.properties);
    if (!object)
        return;
    // Position and angle were already turned before the object was made. Its path follows here,
    // once it is loaded.
    if (mRules.isUpsideDown)
        object->mirrorPath();
    _readLinks(*object, thing.properties);
}

InteractiveObject* ObjectPlacement::add(const std::string& kind, const std::string& name,
                                        const std::string& definition, Vector2 position, float angle,
                                        const PropertyList& properties) {
    const Vector2 cell = mGround.soil.grid().absoluteCellSize();
    std::unique_ptr<InteractiveObject> object =
        makeObject(kind, definition, properties, position, cell, angle);
    // The name has to be set before loading, because the message about a failure uses it.
    object->setName(name.substr(0, kLongestName));
    object->setLevel(&mLevel);
    // The level is turned but the screen isn't, so gravity points up in its coordinates.
    if (mRules.isUpsideDown)
        object->setGravityDirection({0, 1});
    if (object->loadFromFile(definition, properties) != Tessaro::kLoaded) {
        Tessaro::Logger::printf(
            "ODN", Tessaro::Logger::Error,
            "%s: %s (%s): Failed to load Interactive Object!!! deleting object and continuing...\n",
            mStart.getThingsFile().c_str(), object->getName().c_str(), definition.c_str());
        // The object was not handed over yet, so it is destroyed here. Callers have to expect
        // null.
        return nullptr;
    }
    Tessaro::Logger::printf("ODN", Tessaro::Logger::Debug, "got object: %s\n", definition.c_str());
    // Room is made while `object` still owns the object; after the move below the pointer is
    // empty.
    _makeRoom(*object);
    return &mObjects.add(std::move(object));
}

bool ObjectPlacement::isPlaced(const LevelFile::Thing& thing, const LevelStart& start,
                               const LevelRules& rules) {
    const PropertyList& p = thing.properties;
    const std::string kind = toLowerCase(p.getString("Type"));
    const std::string mode = toLowerCase(p.getString("PlatinumType"));
    // Things marked "normal" are left out of expert levels, and those marked "platinum" out of all
    // others. Without a mark they appear in both.
    if (!start.isInEditor && mode == (start.isExpert ? "normal" : "platinum"))
        return false;
    if (kind == "collectible") {
        const std::string level = p.getString("LevelID");
        if (!start.hasCollectibles)
            return false;
        // A collectible with a LevelID belongs to that level alone, even if it is a challenge.
        // Without one it appears in every level that has collectibles, except challenges. The
        // editor ignores the id.
        if (!start.isInEditor && !level.empty())
            return level == start.id;
        return start.type != kChallengeLevel;
    }
    return start.isInEditor || kind != "star" || isWantedDuck(p, start, rules);
}

std::string ObjectPlacement::getDefinition(const LevelFile::Thing& thing, const LevelStart& start,
                                           const LevelRules& rules) {
    const std::string file = thing.properties.getString("Filename");
    const std::string kind = toLowerCase(thing.properties.getString("Type"));
    if (kind == "collectible")
        return Tessaro::StringHelper::changeExtension(file, ".hs");
    const bool isPlainDuck =
        kind == "star" && StarSeed::parseKind(thing.properties.getString("StarType")) == StarSeed::Normal;
    // The rule only replaces plain ducks, and only in levels without a presentation. Notes,
    // travellers and other kinds keep their own definition.
    if (!isPlainDuck || !rules.duckCategory || start.hasPresentation)
        return file;
    static const char* const kDucks[kCharacterCount] = {
        "/Fluvo/Objects/star.hs", "/Fluvo/Objects/star_poison.hs", "/Fluvo/Objects/star_steam_ferra.hs"};
    // The category is the index, so the array has to stay in the order of Character.
    return kDucks[*rules.duckCategory];
}

// A travelling duck is in the file once for each of its places: the first entry is the duck, the others are
// its destinations. But if a duckling comes before all of these entries, they only mark the place where
// ducklings come from.
bool ObjectPlacement::_addDestination(const LevelFile::Thing& thing, Vector2 position) {
    // No object is loaded at this point, so its properties are put together by hand: the defaults
    // of the definition first, then those of the thing, which replace them. The kind of duck may
    // be given in either.
    PropertyList p = readObjectDefinition(thing.properties.getString("Filename")).defaults;
    for (const auto& [key, value] : thing.properties)
        p.setValueForKey(key, value);
    if (StarSeed::parseKind(p.getString("StarType")) != StarSeed::Traveller)
        return false;
    // The first duck that fits decides. A duckling in front of the matching traveller turns the
    // entry into the nest, whatever its TeleportID.
    for (const auto& duck : mObjects.ducks()) {
        if (duck && duck->getKind() == StarSeed::Baby) {
            mNest = position;
            return true;
        }
        if (!duck || duck->getKind() != StarSeed::Traveller || duck->getTravelId() != p.getInt("TeleportID"))
            continue;
        duck->travel().addPlace({position, p.getFloat("TeleportWaitTime", 4), p.getFloat("TeleportMoveTime"),
                                 p.keyExists("TeleportMoveEase")
                                     ? DuckTravel::parseEase(toLowerCase(p.getString("TeleportMoveEase")))
                                     : DuckTravel::Out,
                                 p.getInt("CutsRock") != 0});
        return true;
    }
    // No duck fits yet, so the caller makes this entry the travelling duck itself. Three entries
    // with the same TeleportID and no duckling before them give one duck with two added places.
    return false;
}

void ObjectPlacement::_readLinks(const InteractiveObject& object, const PropertyList& p) {
    const std::string& name = object.getName();
    const ObjectType type = object.getType();
    // Numbers start at 0 and stop at the first gap: with ConnectedSpout0 and ConnectedSpout2, only
    // the first is read. Any type may have these links here; link() drops those that don't join
    // two spouts.
    for (int i = 0; p.keyExists("ConnectedSpout" + std::to_string(i)); ++i)
        mSpoutLinks.push_back({name, p.getString("ConnectedSpout" + std::to_string(i)),
                               p.getFloat("ConnectedSpoutProbability" + std::to_string(i), 1)});
    for (int i = 0; type == ObjectType::Switch && p.keyExists("ConnectedObject" + std::to_string(i)); ++i)
        mLinks.push_back({name, p.getString("ConnectedObject" + std::to_string(i))});
    // Fans and balloons have a single link, whose key has no number.
    if ((type == ObjectType::Fan || type == ObjectType::Balloon) && p.keyExists("ConnectedSpout"))
        mLinks.push_back({name, p.getString("ConnectedSpout")});
}

// Clears a hollow for ducks and drains, even if the painted soil has none.
void ObjectPlacement::_makeRoom(InteractiveObject& object) {
    Soil& soil = mGround.soil;
    // Digs, then puts back what was cut in the rim: in a soil of 40 columns, these are columns 0,
    // 1, 38 and 39. The changes are copied first, so that the loop doesn't depend on what
    // soil.set() does to the list.
    const auto clearWay = [&](Vector2 from, Vector2 to, float radius, MaterialSet materials) {
        const auto cut = soil.digSegment(from, to, materials, radius).cut;
        for (const CellChange& cell : std::vector(cut.begin(), cut.end()))
            if (std::min(cell.cell.column, soil.grid().columns() - 1 - cell.cell.column) < kRim)
                soil.set(cell.cell, cell.from);
    };
    const auto clear = [&](Vector2 at, float radius, MaterialSet materials) {
        at = soil.grid().nearestCorner(at);   // makes the hollow symmetrical
        clearWay(at, at, radius, materials);
    };
    if (auto* duck = dynamic_cast<StarSeed*>(&object)) {
        if (duck->getKind() == StarSeed::Mega && duck->getState() == StarSeed::Hidden)
            return;   // it breaks out of the ground by itself
        const MaterialSet soft = only(kDirt) | only(kRock) | only(kAlgae) | only(kCoal);
        clear(duck->getWorldPosition2D(), duck->getCutRadius(), duck->cutsRock() ? soft : only(kDirt));
    } else if (isDrain(object.getDefinitionFile())) {
        // A spout decides for itself whether it cuts a hole. Other drains do it unless their
        // property forbids it.
        const auto* drain = dynamic_cast<Spout*>(&object);
        if (drain ? drain->cutsHole() : !object.getProperties().getInt("NoCutHole"))
            clear(inFrontOf(object, 2), kDrainRoom, only(kDirt));
    } else if (object.getType() == ObjectType::Switch) {
        // A switch gets a short channel instead of a round hollow, from 3 to 5 lengths in front of
        // it. Its ends aren't moved to the corners of cells.
        if (!object.getProperties().getInt("NoCutHole"))
            clearWay(inFrontOf(object, 3), inFrontOf(object, 5), kSwitchRoom, only(kDirt));
    } else if (auto* moss = dynamic_cast<Algae*>(&object)) {
        _growMoss(*moss);
    } else if (object.clearsSoil()) {
        _forEachCellOf(object, [&](GridCell cell) { soil.set(cell, kFixed); });   // fixed soil can't be dug
    }
}

// Calls f for each cell whose centre lies in one of the object's shapes. Rows count downwards
// while y grows upwards, so the upper left corner of the box gives the first cell. The lowest row
// comes first, which matters for moss: if its room runs out, the upper cells stay bare.
template <class F> void ObjectPlacement::_forEachCellOf(const InteractiveObject& object, F&& f) {
    const Grid& grid = mGround.soil.grid();
    const AABB& box = object.shapes().bounds();
    const GridCell first = grid.getCellAtPosition({box.min.x, box.max.y});
    const GridCell last = grid.getCellAtPosition({box.max.x, box.min.y});
    for (int row = last.row; row >= first.row; --row)
        for (int column = first.column; column <= last.column; ++column)
            if (object.shapes().findContaining(grid.getCellCenter({column, row})) >= 0)
                f(GridCell{column, row});
}

// Fills the open cells of the patch with moss. If these aren't enough, it goes on around its middle: first in
// open cells, then in the dirt.
void ObjectPlacement::_growMoss(Algae& moss) {
    Soil& soil = mGround.soil;
    // Returns false if the cell isn't of the wanted material or the moss is full. The loops below
    // rely on this to end.
    const auto grow = [&](GridCell cell, Material ground) {
        if (soil.at(cell) != ground || !moss.hasRoom())
            return false;
        moss.addCell(cell);
        soil.set(cell, kAlgae);
        return true;
    };
    _forEachCellOf(moss, [&](GridCell cell) { grow(cell, kEmpty); });
    const GridCell middle = soil.grid().getCellAtPosition(moss.shapes().bounds().centre());
    // Each success turns a cell into algae, so the next search finds a different one. Dirt is only
    // used when no open cell is found any more and the moss still has room.
    for (const Material ground : {kEmpty, kDirt})
        while (grow(soil.findNearest(middle, 20, ground), ground)) {
        }
}

// Answers from the collected links, so the things have to be placed first. An object with this
// name has to exist before link() runs, or these links are ignored.
bool ObjectPlacement::wantsShower() const {
    return std::any_of(mSpoutLinks.begin(), mSpoutLinks.end(),
                       [](const Link& link) { return link.to == kShowerName || link.from == kShowerName; });
}

// Calls f for each link. They are sorted by name, so that the result doesn't depend on the order in the file.
// Links to missing objects are ignored.
template <class F> void ObjectPlacement::_forEach(std::vector<Link>& links, F&& f) const {
    // The sort is stable: links from the same object keep the order in which they were read, such
    // as ConnectedSpout0 before ConnectedSpout1.
    std::stable_sort(links.begin(), links.end(),
                     [](const Link& a, const Link& b) { return a.from < b.from; });
    for (const Link& link : links) {
        InteractiveObject* from = mObjects.find(link.from);
        InteractiveObject* to = mObjects.find(link.to.substr(0, kLongestName));
        if (from && to)
            f(*from, *to, link);
    }
}

std::vector<Spout*> ObjectPlacement::link() {
    std::vector<Spout*> goals;
    _forEach(mSpoutLinks, [&](InteractiveObject& from, InteractiveObject& to, const Link& link) {
        auto* spout = dynamic_cast<Spout*>(&from);
        auto* target = dynamic_cast<Spout*>(&to);
        if (!spout || !target)
            return;
        // The target is added even if neither end is a goal; goals are a separate matter below.
        spout->addSplitTarget(*target, link.probability);
        // If a drain is marked as a goal, the spout that it leads to is the goal, because fluid is counted
        // where it comes out.
        if ((spout->isGoal() || target->isGoal()) &&
            std::find(goals.begin(), goals.end(), target) == goals.end())
            goals.push_back(target);
    });
    // Goals are only set after all links are read. Otherwise the mark would travel down a chain:
    // with links from A to B and from B to C and only A marked, B would become a goal in time for
    // the second link to make C one too.
    for (Spout* goal : goals)
        goal->setGoal(true);
    _forEach(mLinks, [](InteractiveObject& from, InteractiveObject& to, const Link&) {
        // A switch may be connected to anything. Fans and balloons only connect to spouts, so a
        // link of theirs to another type is dropped.
        if (from.getType() == ObjectType::Switch || to.getType() == ObjectType::Spout)
            from.connect(to);
    });
    mObjects.linkParents();
    return goals;
}

}
