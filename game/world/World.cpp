/*
 * Builds a level from its file and soil image, then runs it step by step. LevelParts holds the
 * state, and the helpers work on it through references, so a step is mainly a list of calls whose
 * order matters. Construction sets the rules, closes ground, places things and the friend, sets up
 * the challenge and makes the painters last. In play, touches wait in a queue until preUpdate(),
 * update() moves the ground before the objects and the challenges, and postUpdate() brings the
 * pictures up to date. Places in the file are upright, and _turned() converts between them and
 * positions in the level.
 */
#include "game/world/World.h"

#include "engine/core/ScreenMetrics.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/levels/LevelScore.h"
#include "game/ground/SoilImage.h"
#include "game/objects/Algae.h"
#include "game/objects/Collectible.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/PouringSpout.h"
#include "game/world/LevelParts.h"
#include "game/world/LevelPowerups.h"
#include "game/world/ObjectContacts.h"
#include "game/world/SoftBodyContacts.h"
#include "game/world/WorldServices.h"
#include "game/world/effects/FriendGulps.h"
#include "game/world/effects/GroundEffects.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/effects/TrickleSound.h"
#include "game/world/fingers/FingerTools.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/loading/ObjectPlacement.h"
#include "game/world/painting/SoilGrowthPainter.h"
#include "game/world/painting/WorldPainter.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/Outlook.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Fluvo {

namespace {

// In world units. The grid of the soil and the playfield are both built with it, so they agree.
constexpr float kCellSize = 0.8f;

// The number follows from the shape of the screen: a width of 0.7 times the height gives 84
// columns. At 0.5625 the result is 68, which becomes 80 in play and 90 in the editor. A square
// screen gives 120 in the editor, but 90 in play.
int columnsOnScreen(bool isInEditor) {
    const Vector2 screen = Tessaro::screenMetrics().size;
    const int columns = int(120 * (screen.x / screen.y) + 0.5f);
    return isInEditor ? std::max(columns, 90) : std::clamp(columns, 80, 90);
}

Playfield playfieldOf(const SoilImage& image, bool isUpsideDown) {
    Playfield field(image.columns, image.rows, kCellSize, isUpsideDown);
    field.headroom = Tessaro::screenMetrics().isPhone() ? 15.0f : 0.0f;   // there is sky above the soil
    return field;
}

// The file may set the kind of the challenge. In the editor, it also decides what kind of level this is, and
// may name its friend.
LevelStart asWritten(LevelStart start, const LevelFile& file) {
    // A challenge in the file wins over the one that the caller asked for, in the editor and in
    // play alike.
    start.challenge = file.rules.challenge.value_or(start.challenge);
    if (!start.isInEditor)
        return start;
    // The property can only turn the level into a duck rush. With any other value, the caller's
    // type stays.
    if (file.properties.getInt("DuckRush") == 1)
        start.type = kDuckRush;
    start.character = file.findFriend().value_or(start.character);
    return start;
}

GroundRules groundRulesOf(const LevelStart& start, const LevelRules& rules) {
    // Only a challenge level with the drill finger turns soil into driller rock instead of plain
    // rock. The type is tested too, because a challenge may be set in other levels as well.
    const bool drills = start.type == kChallengeLevel && start.challenge == kDrillFinger;
    // With the tapping tool, driller rock can be dug like dirt. For other tools the set is empty
    // and adds nothing.
    const MaterialSet tapped = rules.tool == FingerTool::Tap ? only(kDrillerRock) : 0;
    return {.bonusLevel = rules.isBonus,
            .spongeRock = rules.isSpongeRock,
            .petrified = drills ? kDrillerRock : kRock,
            .diggable = only(kDirt) | tapped};
}

}

// Some of these get a reference to another one further down, which doesn't exist yet. Their constructors may
// only keep it.
struct World::Helpers {
    // Members are built in the order in which they are declared, whatever this list says. A helper
    // that uses another one in its constructor must stand below it.
    explicit Helpers(LevelParts& parts) : level(parts) {}

    // This must stay first, since the initializers below read it.
    LevelParts& level;
    WorldServices services{level, challenges, reactions, duckReactions};
    ObjectPlacement placement{level.start, level.rules(), services, level.ground, level.objects};
    TrickleSound trickle{level.ground.fluid, level.sounds};
    ObjectContacts contacts{level.ground, level.objects};
    SoftBodyContacts softContacts{level.ground, level.objects};
    // Outlook and LevelChallenges need each other. Outlook comes first and gets a reference to
    // challenges that are not built yet, while outlook.fates() can already be called further down.
    Outlook outlook{level, challenges, fingers, friendMood};
    LevelChallenges challenges{level.start, level.rules(), outlook, level.character()};
    LevelFingers fingers{level.objects, level.cutter, challenges, level.listener};
    ObjectReactions reactions{level, challenges, outlook.fates()};
    FingerTools tools{level, fingers, reactions};
    GroundEffects groundEffects{level, challenges, outlook.fates()};
    LevelPowerups powerups{level.objects, placement, level.sounds};
    IntroEffects introEffects{level};
    DuckReactions duckReactions{level, introEffects, reactions, powerups};
    FriendMood friendMood{level, challenges, fingers, outlook};
    FriendGulps friendGulps{level.character()};
    // Both painters stay null until the end of the World constructor, when the ground is complete.
    std::unique_ptr<SoilGrowthPainter> growth;
    // It is built with a reference to growth. Declared after it, it is also destroyed before it.
    std::unique_ptr<WorldPainter> painter;
};

// The three constructors form a chain: this one reads the file, the next one loads the soil image
// with the file's rules, and the last one builds the level from both.
World::World(const LevelStart& start, WorldListener* listener)
    : World(start, listener, LevelFile::read(start.getThingsFile(), start)) {}

World::World(const LevelStart& start, WorldListener* listener, const LevelFile& file)
    : World(start, listener, file,
            SoilImage::load(start.soil, columnsOnScreen(start.isInEditor), file.rules.isUpsideDown)) {}

// The file given here is only a source. From here on the code reads mLevel->file, while the start
// has already been changed by asWritten(). LevelParts must exist before the helpers, which get a
// reference to it.
World::World(const LevelStart& start, WorldListener* listener, const LevelFile& file, const SoilImage& image)
    : mLevel(new LevelParts{.start = asWritten(start, file),
                            .file = file,
                            .listener = listener,
                            .ground{image, playfieldOf(image, file.rules.isUpsideDown), kCellSize}}),
      mHelpers(std::make_unique<Helpers>(*mLevel)) {
    const DefinitionReading reading;
    // The helpers were built before this line, so their constructors can't rely on the ground
    // rules.
    mLevel->ground.rules = groundRulesOf(mLevel->start, mLevel->rules());
    const Grid& grid = mLevel->ground.soil.grid();
    // The friend's place is halfway between the first and the last marker. A single marker counts
    // as both and gives its own centre. Without markers, _placeFriend() looks for a room.
    if (!image.markers.empty())
        mLevel->focus =
            (grid.getCellCenter(image.markers.front()) + grid.getCellCenter(image.markers.back())) * 0.5f;
    // Mud doesn't count as the first fluid. If there is nothing but mud, or no seed at all, the
    // start point isn't set here.
    const auto firstFluid = std::find_if(image.seeds.begin(), image.seeds.end(),
                                         [](const SoilImage::Seed& seed) { return seed.kind != kMud; });
    if (firstFluid != image.seeds.end())
        mStartPoint = grid.getCellCenter(firstFluid->cell) + Vector2(0, 5);

    // Ground is closed before anything is placed, so the objects meet the soil and fluid that the
    // level starts with.
    _closeGround();
    for (const LevelFile::Thing& thing : mLevel->file.things) {
        // Things in closed ground are left out, except those with this property. The cell is
        // looked up without turning, because both the thing and the closed cells are written
        // upright.
        const bool isOfChallenge = thing.properties.getString("NewDuckPlacement") == "true";
        if (isOfChallenge || !mLevel->file.isClosed(grid.getCellAtPosition(thing.place.on(grid))))
            mHelpers->placement.place(thing);
    }
    // The friend brings a shower and perhaps food, which are objects too. They have to be there
    // before link() and setUp() go through the level.
    _placeFriend();
    if (mLevel->rules().guest)
        _exchangeThings(character());
    mHelpers->challenges.setUp(mHelpers->placement.link(), mLevel->objects);
    // Without a presentation nothing is shown before play, so ducks that wait start collecting at
    // once. Ducks in other states are left as they are.
    if (!mLevel->start.hasPresentation)
        for (const auto& duck : mLevel->objects.ducks())
            if (duck->getState() == StarSeed::Waiting)
                duck->setState(StarSeed::Collecting);
    // This comes after _closeGround(), so only fluid that is left gets a speed.
    _startRegions();
    // Up is the positive direction of y, so fluid rises in these levels.
    if (mLevel->rules().isUpsideDown)
        mLevel->ground.fluid.setGravityDirection({0, 1});
    // Powerups may act on objects, so all of them are placed by now.
    for (const PowerupType powerup : mLevel->rules().powerups)
        mHelpers->powerups.activate(powerup);
    // The soil may have been changed by _closeGround(), and the painters should start from its
    // final state. Growth comes before the painter, which takes a reference to it.
    mLevel->ground.refresh();
    mHelpers->growth = std::make_unique<SoilGrowthPainter>(mLevel->ground.soil, mLevel->effects);
    mHelpers->painter = std::make_unique<WorldPainter>(*mLevel, *mHelpers->growth);
}

// Objects still call the level while they are destroyed.
World::~World() { mLevel->objects.clear(); }

void World::_placeFriend() {
    // Only the first room counts, and only if the markers gave no place: once the focus is set,
    // the condition fails for the rooms that follow.
    for (const LevelPlace& room : mLevel->file.rooms)
        if (mLevel->focus == LevelParts::kNowhere)
            mLevel->focus = _turned(room.on(mLevel->ground.soil.grid()));
    // A bonus level has no friend, even if its image or file has a place for one. Clearing the
    // focus makes the test below return.
    if (mLevel->rules().isBonus)
        mLevel->focus = LevelParts::kNowhere;
    if (mLevel->start.type == kDuckRush) {   // the friend isn't in the level; fluid is only counted
        // The shower still has to exist for the counting, so it gets a place far to the side.
        _addShower({-100, 0});
        return;
    }
    if (mLevel->focus == LevelParts::kNowhere)
        return;
    // Rooms keep a distance from the sides of the level, but the friend always stands below the pipe.
    const float cells = mLevel->file.properties.getFloat("FriendAside");
    // The distance is written in cells and becomes world units here. An upside-down level is
    // turned by half a circle, so left and right change places too.
    const float aside = (mLevel->rules().isUpsideDown ? -cells : cells) * cellSize();
    mLevel->resident =
        std::make_unique<LevelFriend>(character(), mLevel->focus, aside, mLevel->start.location);
    // The friend got the old focus and the distance separately. Only now does the focus move, so
    // that getFocus() gives the friend's own middle.
    mLevel->focus.x += aside;
    // From here on the calls need the resident, which is why it is made first.
    _addShower(mLevel->resident->getShowerPlace());
    _serveFood();
    _greet();
}

// In a challenge, a friend who arrives looks forward to it.
void World::_greet() {
    mLevel->resident->play(mLevel->start.type == kChallengeLevel ? "ChallengeStart"
                                                                 : mLevel->start.location + "_Idle");
}

void World::_addShower(Vector2 place) {
    if (!mHelpers->placement.wantsShower() && !mLevel->start.isInEditor)   // the editor can connect it later
        return;
    const char* definition = LevelFriend::getShowerDefinition(character());
    // If the definition yields another kind of object, or none, there is no spout to mark.
    if (auto* shower = dynamic_cast<PouringSpout*>(
            mHelpers->placement.add("spout", ObjectPlacement::kShowerName, definition, place)))
        shower->setCharacterSpout();
}

// Grumbo's food is covered with moss, which the fluid from the shower eats away.
void World::_serveFood() {
    constexpr const char* kName = "GRUMBO_FOOD";
    // The old food goes first, so that no two objects share the name. It gives back its cells
    // before it is removed.
    if (auto* old = dynamic_cast<Algae*>(mLevel->objects.find(kName))) {
        old->releaseAllCells();
        mLevel->objects.remove(*old);
    }
    // For other friends the work ends here. A change from Grumbo to one of them thus takes the
    // food away.
    if (mLevel->resident->who() != kGrumbo)
        return;
    mLevel->resident->setFood(mHelpers->placement.add("algaehider", kName, LevelFriend::chooseFood(),
                                                      mLevel->resident->getFoodPlace()));
}

// Does nothing in a level without a friend. The resident has to change first, because _serveFood()
// asks it who it is.
void World::setMainCharacter(Character who) {
    if (!mLevel->resident)
        return;
    mLevel->resident->setMainCharacter(who);
    _greet();
    _serveFood();
    _exchangeThings(who);
}

// Each friend has other pipes, drains and showers. Level files name those of the level's usual friend.
void World::_exchangeThings(Character who) {
    // Each row holds one thing for each Character, in the order of that enum, since names[who]
    // picks the column. A new friend needs an entry in every row: a gap would be null, and
    // pathOf() can't make a string from that.
    static const char* const kThings[][kCharacterCount] = {
        {"basic_drain", "basic_drain_grumbo", "basic_drain"},
        {"pipe_new_gubbo", "pipe_new_grumbo", "pipe_new_ferra"},
        {"pipe_into_wall_gubbo", "pipe_into_wall_grumbo", "pipe_into_wall_ferra"},
        {"broken_pipe", "broken_pipe_grumbo", "broken_pipe_ferra"},
        {"shower_head_gubbo", "shower_head_grumbo", "shower_head_ferra"}};
    // The whole path is compared, so an object with a definition from another folder is never
    // exchanged.
    const auto pathOf = [](const char* name) { return "/Fluvo/Objects/" + std::string(name) + ".hs"; };
    for (const auto& object : mLevel->objects.all())
        for (const auto& names : kThings)
            if (std::any_of(std::begin(names), std::end(names),
                            [&](const char* name) { return object->getDefinitionFile() == pathOf(name); })) {
                // This is a copy, because loadFromFile() works on the same object that owns the
                // original. It lets the new thing keep the settings of the old one.
                const Tessaro::PropertyList properties = object->getProperties();
                object->loadFromFile(pathOf(names[who]), properties);
                // The definition has just changed, so the object must not be compared with further
                // rows.
                break;
            }
}

// The files of upside-down levels describe them upright.
Vector2 World::_turned(Vector2 place) const { return mLevel->rules().isUpsideDown ? -place : place; }

// Closes the cells that the file lists: their fluid is removed, and those that are empty become
// dirt. Rock and other soil stay as they are.
void World::_closeGround() {
    if (mLevel->file.closed.empty())
        return;
    Soil& soil = mLevel->ground.soil;
    FluidSimulation& fluid = mLevel->ground.fluid;
    const Grid& grid = soil.grid();
    // Fluid goes first, or particles would be stuck inside the new dirt. Positions are turned back
    // into those of the file, which works with the same function because two half turns cancel
    // out.
    fluid.forEach([&](int particle) {
        if (mLevel->file.isClosed(grid.getCellAtPosition(_turned(fluid.position(particle)))))
            fluid.removeParticle(particle);
    });
    for (int i = 0; i < grid.count(); ++i) {
        // Here i numbers a cell as the file sees it, and this is the cell where it lies in the
        // level. Upright, both are the same.
        const GridCell cell = grid.getCellAtPosition(_turned(grid.getCellCenter(grid.cellOf(i))));
        if (mLevel->file.isClosed(grid.cellOf(i)) && soil.at(cell) == kEmpty)
            soil.set(cell, kDirt);
    }
}

// Gives the fluid in each region of the file its speed at the start. Where regions overlap, a
// later one replaces the speed from an earlier one.
void World::_startRegions() {
    const Grid& grid = mLevel->ground.soil.grid();
    const Vector2 half = grid.absoluteCellSize() * 0.5f;
    for (const LevelFile::Region& region : mLevel->file.regions) {
        // Turning swaps the corners, so the box is built up from both points instead of taking one
        // as its minimum.
        AABB box;
        for (const GridCell corner : {region.area.topLeft, region.area.bottomRight})
            box.expandToInclude(_turned(grid.getCellCenter(corner)));
        // The corners are centres of cells. Half a cell on each side makes the box cover the outer
        // cells fully.
        box = {box.min - half, box.max + half};
        mLevel->ground.fluid.forEach(region.fluid, [&](int particle) {
            const Vector2 position = mLevel->ground.fluid.position(particle);
            // The speed lies in the distance between the previous and the present position. A
            // velocity of 6 upwards puts the previous position 6 / 60 = 0.1 lower.
            if (box.contains(position))
                mLevel->ground.fluid.previous(particle) = position - _turned(region.velocity) * kStep;
        });
    }
}

void World::setCamera(Vector2 centre, Vector2 size) {
    mLevel->camera = AABB(centre - size * 0.5f, centre + size * 0.5f);
    // The view has to be set before the steps of the frame, since the limit for lost fluid moves
    // with it.
    if (mLevel->start.type == kDuckRush)
        mHelpers->outlook.setRushView({std::trunc(centre.y), _lowestInRush()});
}

// Returns the height below which fluid is lost in a duck rush that scrolls upwards: kStrip above the lower
// end of the view, or less near the start of the level.
float World::_lowestInRush() const {
    constexpr float kStrip = 20;
    // No height is below this value, so no fluid is lost this way unless the level scrolls
    // upwards.
    if (mLevel->rules().scrolling.speed <= 0)
        return std::numeric_limits<float>::lowest();
    // If play starts at height 0, a view from 5 upwards gives 5 + 5 = 10, and one from 50 gives 50
    // + 20 = 70. The strip grows from nothing, so fluid at the very start isn't lost at once.
    return mLevel->camera.min.y + std::min(mLevel->camera.min.y - mLevel->ground.field.play.min.y, kStrip);
}

void World::queueTouchDown(int finger, Vector2 position) {
    mHelpers->fingers.queue({finger, FingerReport::Down, position, position, false});
}
// The report takes the previous position first, the other way round from the parameters here. The
// other three kinds have no movement and give the same position twice.
void World::queueTouchMoved(int finger, Vector2 position, Vector2 previous) {
    mHelpers->fingers.queue({finger, FingerReport::Moved, previous, position, false});
}
void World::queueTouchUp(int finger, Vector2 position) {
    mHelpers->fingers.queue({finger, FingerReport::Up, position, position, false});
}
void World::queueTouchTaken(int finger, Vector2 position) {
    mHelpers->fingers.queue({finger, FingerReport::Taken, position, position, false});
}

// Runs once per frame, before the steps, so that they all see the ground as the fingers left it.
void World::preUpdate() {
    mLevel->ground.beginFrame();
    const FingerTool tool = mLevel->rules().tool;
    // Tapping isn't passed on as a tool but as leave to remove decorations. What it can dig is
    // already part of the diggable materials.
    mHelpers->fingers.work(
        {.diggable = mLevel->ground.rules.diggable,
         .radius = mLevel->rules().isBonus ? LevelFingers::kWideFinger : LevelFingers::kFinger,
         .hasTool = tool != FingerTool::None && tool != FingerTool::Tap,
         .removesDecorations = tool == FingerTool::Tap,
         .drawsLines = !mLevel->rules().touches.empty()});
}

// Runs one fixed step. Walls are found before the ground moves, and contacts are worked out after
// it, from the new positions. Objects follow, then the reactions to what they did. Keep this order
// when adding a helper.
void World::update(float dt) {
    mHelpers->contacts.findWalls();
    mLevel->ground.step(dt);
    mHelpers->groundEffects.run(dt);
    mHelpers->contacts.run();
    mHelpers->softContacts.run();
    mHelpers->powerups.update(dt);
    mHelpers->tools.update(dt);
    mLevel->objects.update(dt);
    mHelpers->reactions.update(dt);
    mLevel->effects.step(dt);
    mHelpers->growth->update(dt);
    mHelpers->trickle.update(dt);
    // The request is repeated in each step while coals are in view. A quarter of a second is about
    // 15 steps, so the sound doesn't break off between two of them.
    if (constexpr float kMoment = 0.25f; mHelpers->growth->hasCoalsIn(mLevel->camera))
        mLevel->sounds.keep(LevelSounds::Coals, kMoment);
    mLevel->sounds.update(dt);
    // The challenges count first, so the friend gulps in the same step in which the sips were
    // counted.
    mHelpers->challenges.update(dt);
    mHelpers->friendGulps.update(dt, mHelpers->challenges.takeNewSips());
    ++mSteps;
}

// Runs once per frame, even when no step was due, so dt is the time of the frame here and not
// kStep.
void World::postUpdate(float dt) {
    mHelpers->introEffects.update(dt);
    mHelpers->friendMood.update(dt);
    if (mLevel->resident)
        mLevel->resident->update(dt);
    // Growth and collectibles look at the soil again only if refresh() reports a change. This
    // comes before the painter, which shows the result in the same frame.
    if (mLevel->ground.soil.refresh()) {
        mHelpers->growth->followSoil();
        mLevel->objects.forEach<Collectible>(
            [this](Collectible& thing) { thing.lookAround(mLevel->ground.soil); });
    }
    mHelpers->painter->update(dt);
}

void World::standStill(float dt) {
    mLevel->sounds.update(dt);
    if (mLevel->resident)
        mLevel->resident->update(dt);
}

void World::rebuildGraphics() {
    // Growth is kept, because it holds what has grown during play, and the new painter refers to
    // it.
    mHelpers->painter = std::make_unique<WorldPainter>(*mLevel, *mHelpers->growth);
}

void World::draw(Tessaro::SpriteBatch& batch, int layers) { mHelpers->painter->draw(batch, layers); }

const LevelStart& World::getStart() const { return mLevel->start; }
const LevelRules& World::getRules() const { return mLevel->rules(); }
const Tessaro::PropertyList& World::getProperties() const { return mLevel->file.properties; }
int World::getParSeconds() const { return getProperties().getInt("ParTime", GameSettings::kUsualParSeconds); }
std::string World::getLevelTag() const { return getProperties().getString("LevelTag"); }
const AABB& World::getBounds() const { return mLevel->ground.field.play; }
Vector2 World::getFocus() const { return mLevel->focus; }
Character World::character() const { return mLevel->character(); }
LevelType World::type() const { return mLevel->start.type; }
float World::cellSize() const { return mLevel->cellSize(); }
Material World::materialAt(Vector2 point) const { return mLevel->ground.soil.materialAt(point); }
void World::setGroundEdge(const GroundEdge& edge) { mLevel->edge = edge; }
void World::stopAllSounds() { mLevel->sounds.stopAll(); }

Ground& World::ground() { return mLevel->ground; }
FluidSimulation& World::fluid() { return mLevel->ground.fluid; }
LevelObjects& World::objects() { return mLevel->objects; }
LevelChallenges& World::challenges() { return mHelpers->challenges; }
const LevelChallenges& World::challenges() const { return mHelpers->challenges; }
Outlook& World::outlook() { return mHelpers->outlook; }
// Null in a bonus level, in a duck rush and where no place was found. setMainCharacter() changes
// this same object, so the pointer stays good.
LevelFriend* World::getFriend() { return mLevel->resident.get(); }
LevelPowerups& World::powerups() { return mHelpers->powerups; }
IntroEffects& World::introEffects() { return mHelpers->introEffects; }
LevelFingers& World::fingers() { return mHelpers->fingers; }
const FriendMood& World::friendMood() const { return mHelpers->friendMood; }
LevelSounds& World::sounds() { return mLevel->sounds; }
SoilCutter& World::cutter() { return mLevel->cutter; }
ObjectPlacement& World::placement() { return mHelpers->placement; }

}
