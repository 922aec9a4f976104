#include "game/world/World.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/render/SpriteBatch.h"
#include "game/data/ChallengeType.h"
#include "game/ground/SoilImage.h"
#include "game/objects/Algae.h"
#include "game/objects/Collectible.h"
#include "game/objects/ObjectDefinition.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace Fluvo {

namespace {

constexpr float kCellSize = 0.8f;
constexpr float kNarrow = 0.65f;   // width by height of a telephone

float screenShape() { return Tessaro::screenMetrics().size.x / Tessaro::screenMetrics().size.y; }

int columnsOnScreen(bool isInEditor) {
    const int columns = int(120 * screenShape() + 0.5f);
    return isInEditor ? std::max(columns, 90) : std::clamp(columns, 80, 90);
}

Playfield playfieldOf(const SoilImage& image, bool isUpsideDown) {
    Playfield field(image.columns, image.rows, kCellSize, isUpsideDown);
    field.headroom = screenShape() < kNarrow ? 15.0f : 0.0f;   // there is sky above the soil
    return field;
}

// In the editor the file alone tells what kind of level it is, and it may tell whose.
LevelStart asWritten(LevelStart start, const LevelFile& file) {
    if (!start.isInEditor)
        return start;
    if (file.properties.getInt("DuckRush") == 1)
        start.type = kDuckRush;
    start.character = file.findFriend().value_or(start.character);
    return start;
}

GroundRules groundRulesOf(const LevelStart& start, const LevelRules& rules) {
    const ChallengeType challenge = rules.challenge.value_or(start.challenge);
    const bool drills = start.type == kChallengeLevel && challenge == kDrillFinger;
    const MaterialSet tapped = rules.tool == FingerTool::Tap ? only(kDrillerRock) : 0;
    return {.bonusLevel = rules.isBonus,
            .spongeRock = rules.isSpongeRock,
            .petrified = drills ? kDrillerRock : kRock,
            .diggable = only(kDirt) | tapped};
}

}

World::World(const LevelStart& start, WorldListener* listener)
    : World(start, listener, LevelFile::read(start.getThingsFile(), start)) {}

World::World(const LevelStart& start, WorldListener* listener, LevelFile file)
    : World(start, listener, file,
            SoilImage::load(start.soil, columnsOnScreen(start.isInEditor), file.rules.isUpsideDown)) {}

World::World(const LevelStart& start, WorldListener* listener, const LevelFile& file, const SoilImage& image)
    : mStart(asWritten(start, file)), mListener(listener), mFile(file),
      mGround(image, playfieldOf(image, file.rules.isUpsideDown), kCellSize),
      mChallenges(mStart, mFile.rules, mOutlook, character()) {
    const DefinitionReading reading;
    mGround.rules = groundRulesOf(mStart, mFile.rules);
    mCamera = getBounds();   // as long as nobody looks closer
    const Grid& grid = mGround.soil.grid();
    if (!image.markers.empty())
        mFocus =
            (grid.getCellCenter(image.markers.front()) + grid.getCellCenter(image.markers.back())) * 0.5f;
    const auto firstFluid = std::find_if(image.seeds.begin(), image.seeds.end(),
                                         [](const SoilImage::Seed& seed) { return seed.kind != kMud; });
    if (firstFluid != image.seeds.end())
        mStartPoint = grid.getCellCenter(firstFluid->cell) + Vector2(0, 5);

    for (const LevelFile::Thing& thing : mFile.things)
        mPlacement.place(thing);
    _placeFriend();
    if (mFile.rules.guest)
        _exchangeThings(character());
    mChallenges.setUp(mPlacement.link(), mObjects);
    if (!mStart.hasPresentation)
        for (const auto& duck : mObjects.ducks())
            if (duck->getState() == StarSeed::Waiting)
                duck->setState(StarSeed::Collecting);
    _startRegions();
    if (mFile.rules.isUpsideDown)
        mGround.fluid.setGravityDirection({0, 1});
    for (const PowerupType powerup : mFile.rules.powerups)
        mPowerups.activate(powerup);
    mGround.refresh();
    mGrowth = std::make_unique<SoilGrowthPainter>(mGround.soil, mEffects);
    mPainter = std::make_unique<WorldPainter>(*this);
}

// The things still talk to the level while they go.
World::~World() { mObjects.clear(); }

void World::_placeFriend() {
    for (const LevelPlace& room : mFile.rooms)
        if (mFocus == kNowhere)
            mFocus = _turned(room.on(mGround.soil.grid()));
    if (mFile.rules.isBonus)
        mFocus = kNowhere;
    if (mStart.type == kDuckRush) {   // he rides along; what reaches him is only counted
        _addShower({-100, 0});
        return;
    }
    if (mFocus == kNowhere)
        return;
    // Rooms keep clear of the sides, and he stands below his pipe, wherever that is.
    const float cells = getProperties().getFloat("FriendAside");
    const float aside = (mFile.rules.isUpsideDown ? -cells : cells) * cellSize();
    mFriend = std::make_unique<LevelFriend>(character(), mFocus, aside, mStart.location);
    mFocus.x += aside;
    _addShower(mFriend->getShowerPlace());
    _serveFood();
    mFriend->play(mStart.type == kChallengeLevel ? "ChallengeStart" : mStart.location + "_Idle");
}

void World::_addShower(Vector2 place) {
    if (!mPlacement.wantsShower() && !mStart.isInEditor)   // there it can be connected yet
        return;
    const char* definition = LevelFriend::getShowerDefinition(character());
    if (auto* shower =
            dynamic_cast<Spout*>(mPlacement.add("spout", ObjectPlacement::kShowerName, definition, place)))
        shower->setCharacterSpout();
}

// Grumbo's dinner has grown over with moss. What pours over him eats it away.
void World::_serveFood() {
    constexpr const char* kName = "GRUMBO_FOOD";
    if (auto* old = dynamic_cast<Algae*>(mObjects.find(kName))) {
        old->releaseAllCells();
        mObjects.remove(*old);
    }
    if (mFriend->who() != kGrumbo)
        return;
    mFriend->setFood(mPlacement.add("algaehider", kName, LevelFriend::chooseFood(), mFriend->getFoodPlace()));
}

void World::setMainCharacter(Character who) {
    if (!mFriend)
        return;
    mFriend->setMainCharacter(who);
    mFriend->play(mStart.location + "_Idle");
    _serveFood();
    _exchangeThings(who);
}

// Pipes, drains and showers differ from friend to friend. Level files name those of the usual friend.
void World::_exchangeThings(Character who) {
    static const char* const kThings[][kCharacterCount] = {
        {"basic_drain", "basic_drain_grumbo", "basic_drain"},
        {"pipe_new_gubbo", "pipe_new_grumbo", "pipe_new_ferra"},
        {"pipe_into_wall_gubbo", "pipe_into_wall_grumbo", "pipe_into_wall_ferra"},
        {"broken_pipe", "broken_pipe_grumbo", "broken_pipe_ferra"},
        {"shower_head_gubbo", "shower_head_grumbo", "shower_head_ferra"}};
    const auto pathOf = [](const char* name) { return "/Fluvo/Objects/" + std::string(name) + ".hs"; };
    for (const auto& object : mObjects.all())
        for (const auto& names : kThings)
            if (std::any_of(std::begin(names), std::end(names),
                            [&](const char* name) { return object->getDefinitionFile() == pathOf(name); })) {
                const Tessaro::PropertyList properties = object->getProperties();
                object->loadFromFile(pathOf(names[who]), properties);
                break;
            }
}

// The files of upside-down levels describe them upright.
Vector2 World::_turned(Vector2 place) const { return mFile.rules.isUpsideDown ? -place : place; }

void World::_startRegions() {
    const Grid& grid = mGround.soil.grid();
    const Vector2 half = grid.absoluteCellSize() * 0.5f;
    for (const LevelFile::Region& region : mFile.regions) {
        AABB box;
        for (const GridCell corner : {region.topLeft, region.bottomRight})
            box.expandToInclude(_turned(grid.getCellCenter(corner)));
        box = {box.min - half, box.max + half};
        mGround.fluid.forEach(region.fluid, [&](int particle) {
            const Vector2 position = mGround.fluid.position(particle);
            if (box.contains(position))
                mGround.fluid.previous(particle) = position - _turned(region.velocity) * kStep;
        });
    }
}

void World::setCamera(Vector2 centre, Vector2 size) {
    mCamera = AABB(centre - size * 0.5f, centre + size * 0.5f);
    if (mStart.type == kDuckRush)
        mOutlook.setRushView({std::trunc(centre.y), _lowestInRush()});
}

// Where it goes up. The lowest strip of the picture is as good as gone, once that has come so far.
float World::_lowestInRush() const {
    constexpr float kStrip = 20;
    if (mFile.rules.scrolling.speed <= 0)
        return std::numeric_limits<float>::lowest();
    return mCamera.min.y + std::min(mCamera.min.y - getBounds().min.y, kStrip);
}

void World::queueTouchDown(int finger, Vector2 position) {
    mFingers.queue({finger, FingerReport::Down, position, position, false});
}
void World::queueTouchMoved(int finger, Vector2 position, Vector2 previous) {
    mFingers.queue({finger, FingerReport::Moved, previous, position, false});
}
void World::queueTouchUp(int finger, Vector2 position) {
    mFingers.queue({finger, FingerReport::Up, position, position, false});
}
void World::queueTouchTaken(int finger, Vector2 position) {
    mFingers.queue({finger, FingerReport::Taken, position, position, false});
}

void World::preUpdate() {
    mGround.beginFrame();
    const FingerTool tool = mFile.rules.tool;
    mFingers.work({.diggable = mGround.rules.diggable,
                   .radius = mFile.rules.isBonus ? LevelFingers::kWideFinger : LevelFingers::kFinger,
                   .hasTool = tool != FingerTool::None && tool != FingerTool::Tap,
                   .popsDetails = tool == FingerTool::Tap,
                   .drawsLines = !mFile.rules.touches.empty()});
}

void World::update(float dt) {
    mGround.step(dt);
    mGroundEffects.run(dt);
    mContacts.run();
    mSoftContacts.run();
    _cullExpiredParticles();
    mPowerups.update(dt);
    mTools.update(dt);
    mObjects.update(dt);
    mReactions.update(dt);
    mEffects.step(dt);
    mGrowth->update(dt);
    mTrickle.update(dt);
    if (constexpr float kMoment = 0.25f; mGrowth->hasCoalsIn(mCamera))
        mSounds.keep(LevelSounds::Coals, kMoment);
    mSounds.update(dt);
    mChallenges.update(dt);
    mFriendGulps.update(dt, mChallenges.takeNewSips());
    ++mSteps;
}

void World::postUpdate(float dt) {
    mIntroEffects.update(dt);
    mFriendMood.update(dt);
    if (mFriend)
        mFriend->update(dt);
    if (mGround.soil.refresh()) {
        mGrowth->followSoil();
        mObjects.forEach<Collectible>([this](Collectible& thing) { thing.lookAround(mGround.soil); });
    }
    mPainter->update(dt);
}

void World::_cullExpiredParticles() {
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        mGround.fluid.forEach(FluidType(kind), [&](int particle) {
            if (!(mGround.fluid.life(particle) >= kFluidKinds[kind].minimumLife))
                mGround.fluid.removeParticle(particle);
        });
}

void World::rebuildGraphics() { mPainter = std::make_unique<WorldPainter>(*this); }

bool World::castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open,
                     float minimum, RayHit& hit) const {
    hit = {.distance = distance(from, to) + 0.01f, .point = to};
    AABB way(from, from);
    way.expandToInclude(to);
    for (const auto& object : mObjects.all()) {
        const bool isTransparent = object.get() == &asker || object.get() == asker.getParent() ||
                                   object->getType() == ObjectType::Duck || object->letsWindThrough();
        if (isTransparent || !way.intersects(object->shapes().bounds()))
            continue;
        RayHit candidate{.object = object.get()};
        if (object->shapes().raycast(from, to, object->wind().shape(), candidate.distance, candidate.point,
                                     candidate.normal) &&
            candidate.distance < hit.distance)
            hit = candidate;
    }
    if (SoilHit wall;
        mGround.soil.raycast(from, to, open | only(kEmpty), minimum, wall) && wall.distance < hit.distance)
        hit = {.distance = wall.distance, .point = wall.point};
    return hit.distance <= distance(from, to);
}

void World::duckTransformed(StarSeed&) {
    mChallenges.updateDuckKinds();
    if (mListener)
        mListener->duckKindsChanged();
}

void World::draw(Tessaro::SpriteBatch& batch, int layers) { mPainter->draw(batch, layers); }

}
