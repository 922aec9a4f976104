/*
 * Shows a friend who bathes below the level, or sits in a steaming hut above it, once a duck rush
 * is won. For a rush, levelStarted loads the pictures and the actor; open relies on them, fixes
 * the place of the pipe and starts the clock. Until then, update and draw do nothing. The rooms
 * are laid out in pixels of a picture 720 wide, which _place turns into world positions. Apart
 * from the actor, all movement is derived from mTime, so water and steam keep no state of their
 * own.
 */
#include "game/play/RushBath.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/SkeletonActorManager.h"
#include "game/objects/Spout.h"
#include "game/play/Stage.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/painting/SoilPainter.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

namespace {

// All places and sizes are in pixels of the room's picture.
constexpr float kUnit = 64 / 720.0f;   // world units per pixel
constexpr float kBathHeight = 760, kHutHeight = 860;
constexpr float kGap = 30;       // soil between the level and the bath
constexpr float kSnow = 100;     // from the top of the soil to the floor of the hut
constexpr float kMargin = 36;    // between the bath and the end of the view
constexpr float kTray = 110;     // between the hut and the upper end of the view, for the row of ducks
constexpr float kShower = 240;   // upper end of the shower
// Heights of the tub's floor and of the surface when the tub is full, which makes the water 72
// pixels deep at most.
constexpr float kTubFloor = 676, kFull = 604;

constexpr float kSecondsToWater = 0.9f, kSecondsToFill = 3.2f;

constexpr const char* kSlot = "rush_bath";

// The values are also the indices into mPictures.
enum Picture {
    kSoil,
    kBath,
    kTub,
    kHut,
    kPoolOfWater,
    kPoolOfPoison,
    kShowerHead,
    kPipe,
    kJoint,
    kJet,
    kWavesOfWater,
    kWavesOfPoison,
    kFoam,
    kLittleFoam,
    kSteamPuff,
    kNote,
    kNotes
};
// The files of these pictures, in the same order.
constexpr const char* kNames[] = {"level_dirt",     "rush_bath",           "rush_tub",
                                  "rush_hut",       "rush_pool_water",     "rush_pool_poison",
                                  "rush_shower",    "rush_pipe",           "rush_joint",
                                  "results_shower", "results_waves_gubbo", "results_waves_grumbo",
                                  "results_foam",   "results_foam_small",  "menu_steam",
                                  "menu_note",      "menu_notes"};

struct Bather {
    const char* actor;
    const char* skeleton;
    const char* movements;
    Vector2 feet;   // x from the pipe, y from the top of the picture
    float scale;    // world units per unit of the skeleton
};
// Indexed by mWho, so the entries must keep the order of the Character enum.
constexpr Bather kBathers[kCharacterCount] = {{"GUBBO",
                                               "/Fluvo/Skeletons/Gubbo_gubbo_bind-P.skeleton",
                                               "/Fluvo/Animations/Gubbo_Gubbo.xml",
                                               {13, 667},
                                               0.113f},
                                              {"GRUMBO",
                                               "/Fluvo/Skeletons/Grumbo_grumbo_bind-P.skeleton",
                                               "/Fluvo/Animations/Grumbo_Grumbo.xml",
                                               {13, 680},
                                               0.0724f},
                                              {"FERRA",
                                               "/Fluvo/Skeletons/Ferra_ferra_rig-P.skeleton",
                                               "/Fluvo/Animations/Ferra_Ferra.xml",
                                               {-115, 780},
                                               0.113f}};

}

// Defined here because the header only declares the texture and the actor, while their full types
// are known in this place.
RushBath::~RushBath() = default;

// Loading, placing, the view and drawing all ask this, so they agree on the room.
bool RushBath::_isAbove() const { return mWho == kFerra; }

void RushBath::levelStarted(bool isRush) {
    mIsOpen = false;
    // Other levels don't need the room, so whatever an earlier rush has loaded is released.
    if (!isRush) {
        mPictures.clear();
        mActor.reset();
        Tessaro::SkeletonActorManager::getInstancePtr()->unload(kSlot);
        return;
    }
    // Has to be set before the loop, because the friend decides which large picture is left out.
    mWho = mStage.world->getStart().character;
    // The entry of the other room's large picture may stay empty. That is no problem, since
    // _drawTub doesn't use kHut and _drawHut doesn't use kBath.
    mPictures.resize(std::size(kNames));
    for (int i = 0; i < int(std::size(kNames)); ++i)
        if (i != (_isAbove() ? kBath : kHut))   // doesn't load the large picture that isn't needed
            mPictures[std::size_t(i)] = Tessaro::TextureManager::getManager()->getTexture(
                std::string("/Fluvo/Textures/") + kNames[i] + ".webp");
    const Bather& bather = kBathers[mWho];
    mActor = Tessaro::SkeletonActorManager::getInstancePtr()->getCharacter(kSlot, bather.actor);
    if (!mActor->isReady())
        mActor->load(bather.actor, bather.skeleton, bather.movements);
}

// Needs a call of levelStarted(true) before it, since the actor is used without a test.
void RushBath::open() {
    mIsOpen = true;
    mTime = 0;
    const auto& goals = mStage.world->challenges().getGoals();
    const float middle = mStage.camera.getLevel().centre().x;
    // The pipe continues the spout of the first goal. A spout 8 units to the right of the level's
    // middle gives 360 + 8 / kUnit = 450. Without goals, the pipe stands in the middle, at 360.
    mPipe = 360 + (goals.empty() ? 0 : (goals.front().spout->getWorldPosition2D().x - middle) / kUnit);
    const Bather& bather = kBathers[mWho];
    mActor->setScene(_place(mPipe + bather.feet.x, bather.feet.y), "LevelResults",
                     {bather.scale, bather.scale});
    mActor->playAnimation("ResultMain");
}

// Column 360 falls on the middle of the level. Pixels count downwards while world heights grow
// upwards, hence the minus before y.
Vector2 RushBath::_place(float x, float y) const {
    const AABB& level = mStage.camera.getLevel();
    // The hut's floor is 48 pixels above the lower end of its picture, at y = 812. This places it
    // kSnow pixels above the level: kSnow + kHutHeight - 48 - 812 leaves 100. The bath's picture
    // begins kGap pixels below the level.
    const float top =
        _isAbove() ? level.max.y + (kSnow + kHutHeight - 48) * kUnit : level.min.y - kGap * kUnit;
    return {level.centre().x + (x - 360) * kUnit, top - y * kUnit};
}

Vector2 RushBath::getView() const {
    const float half = mStage.camera.getFullSize().y / 2;
    const float x = mStage.camera.getLevel().centre().x;
    // Works from the outer edge of the view, which lies kTray above the hut or kMargin below the
    // bath. Half the height of the view then leads back to its centre, and the rest of the view
    // shows the level.
    return _isAbove() ? Vector2(x, _place(0, -kTray).y - half)
                      : Vector2(x, _place(0, kBathHeight + kMargin).y + half);
}

void RushBath::update(float dt) {
    if (!mIsOpen)
        return;
    mTime += dt;
    mActor->update(dt);
}

// Centre and size are in pixels. The height is negated for the same reason as in _place.
void RushBath::_draw(Tessaro::SpriteBatch& batch, int picture, Vector2 centre, Vector2 size,
                     float opacity) const {
    batch.drawQuad(mPictures[std::size_t(picture)], {.centre = _place(centre.x, centre.y),
                                                     .size = Vector2(size.x, -size.y) * kUnit,
                                                     .color = Tessaro::faded({}, opacity)});
}

void RushBath::draw(Tessaro::SpriteBatch& batch) const {
    if (!mIsOpen)
        return;
    // Quads that are already waiting go out first. The room then needs InOrder, because its layers
    // overlap and later ones have to cover earlier ones.
    batch.flush();
    batch.start(Tessaro::BatchMode::InOrder);
    if (_isAbove())
        _drawHut(batch);
    else
        _drawTub(batch);
    // Callers go on drawing with this batch, so it is handed back started, in its default mode.
    batch.flush();
    batch.start();
}

// Draws more soil below the level.
void RushBath::_drawGround(Tessaro::SpriteBatch& batch) const {
    constexpr float kHeight = 100, kBeside = 4;   // units; a shaking camera shows more than the level
    const AABB& level = mStage.camera.getLevel();
    // One copy of the pattern is a cell wider than the level. The part below is measured from the
    // level's upper left corner: it begins kBeside to the left and one level height down, as if
    // the pattern had run on through the level.
    const float pattern = level.size().x + mStage.world->cellSize();
    const Vector2 size(level.size().x + 2 * kBeside, kHeight);
    batch.drawQuad(mPictures[kSoil], {.centre = {level.centre().x, level.min.y - kHeight / 2},
                                      .size = {size.x, -size.y},
                                      .color = SoilPainter::shadeOfDirt(1),
                                      .part = {Vector2(-kBeside, level.size().y) / pattern, size / pattern}});
}

// Both ends are pixel heights, the upper one first: -30 and 240 give a centre at 105 and a length
// of 270.
void RushBath::_drawPipe(Tessaro::SpriteBatch& batch, float from, float to) const {
    _draw(batch, kPipe, {mPipe, (from + to) / 2}, {24, to - from});
}

void RushBath::_drawTub(Tessaro::SpriteBatch& batch) const {
    // Offsets from the pipe, heights of the centres, and angles in degrees.
    constexpr struct {
        float x, y, angle;
    } kJets[] = {{-17, 462, 0}, {0, 470, 0}, {17, 458, 0}, {-65, 464, -13}, {65, 464, 13}};
    // Negative while the water is still on its way through the pipe. Jets, pool and foam all wait
    // for it.
    const float water = mTime - kSecondsToWater;
    // After 2.5 seconds, water is 1.6 and the tub is half full.
    const float full = std::clamp(water / kSecondsToFill, 0.0f, 1.0f);
    const bool isPink = mWho == kGrumbo;

    // The order is from back to front: the jets fall behind the friend, the pool covers the
    // friend's lower part, and the front of the tub comes last.
    _drawGround(batch);
    _draw(batch, kBath, {360, kBathHeight / 2}, {720, kBathHeight});
    _drawPipe(batch, -kGap, kShower);
    _draw(batch, kJoint, {mPipe, 50}, {40, 32});
    _draw(batch, kShowerHead, {mPipe, kShower + 46}, {112, 112});
    // The jets fade in within a quarter of a second, and the moving part of the picture lets them
    // run.
    if (water > 0)
        for (const auto& jet : kJets)
            batch.drawQuad(mPictures[kJet], {.centre = _place(mPipe + jet.x, jet.y),
                                             .size = Vector2(16, -270) * kUnit,
                                             .color = Tessaro::faded({}, std::min(water * 4, 1.0f)),
                                             .angle = jet.angle * Tessaro::kDegree,
                                             .part = {{0, -3 * mTime}, {1, 2.1f}}});
    mActor->draw(batch);
    // A half full tub gives a depth of 36 and a surface at 640. Up to one pixel, nothing is drawn,
    // so waves and foam don't appear on a dry floor.
    if (const float depth = (kTubFloor - kFull) * full; depth > 1) {
        const float surface = kTubFloor - depth;
        _draw(batch, isPink ? kPoolOfPoison : kPoolOfWater, {360, (surface + kTubFloor) / 2}, {500, depth});
        batch.drawQuad(mPictures[isPink ? kWavesOfPoison : kWavesOfWater],
                       {.centre = _place(360, surface - 2),
                        .size = Vector2(492, -16) * kUnit,
                        .part = {{0.12f * mTime, 0}, {3.84f, 1}}});
        // Foam comes with the last quarter of the water: full = 0.75 gives 0, and 0.875 gives 0.5.
        // The two patches bob in opposite directions.
        const float foam = std::clamp(4 * full - 3, 0.0f, 1.0f), bob = 3 * std::sin(2 * mTime);
        _draw(batch, kFoam, {mPipe - 58, surface - 4 + bob}, {80, 60}, foam);
        _draw(batch, kLittleFoam, {mPipe + 84, surface + 2 - bob}, {64, 48}, foam);
    }
    _draw(batch, kTub, {360, 630}, {720, 180});
}

// Draws the hut with musical notes, and with more and more steam.
void RushBath::_drawHut(Tessaro::SpriteBatch& batch) const {
    constexpr int kPuffs = 14;
    constexpr float kLeft = 410, kRight = 580, kFloor = 740, kRise = 330, kSeconds = 3.6f;
    // The 48 is the same as in _place; if one changes, the other must follow.
    const float floor = kHutHeight - 48;
    _draw(batch, kHut, {360, kHutHeight / 2}, {720, kHutHeight});
    // The lower end, at 812 + 100 = 912, is exactly the upper edge of the level.
    _drawPipe(batch, 770, floor + kSnow);
    _draw(batch, kJoint, {mPipe, floor + 20}, {40, 32});
    // Counts puffs, not a share. At 7.5, the first seven have full strength, the eighth has half,
    // and the others are still invisible.
    const float full = std::clamp((mTime - kSecondsToWater) / kSecondsToFill, 0.0f, 1.0f) * kPuffs;
    for (int i = 0; i < kPuffs; ++i) {
        const float strength = std::clamp(full - float(i), 0.0f, 1.0f);
        const float way = std::fmod(mTime / kSeconds + float(i) * 0.618f, 1.0f);   // spreads the puffs evenly
        const float x = kLeft + (kRight - kLeft) * std::fmod(float(i) * 0.275f, 1.0f);
        const float size = 70 + 70 * way;
        // The sine is 0 at both ends of the way, which hides the jump of a puff from the top back
        // to the floor.
        _draw(batch, kSteamPuff, {x + 12 * std::sin(3 * way + float(i)), kFloor - kRise * way}, {size, size},
              strength * std::sin(way * Tessaro::kPi));
    }
    mActor->draw(batch);
    // The notes start together with the steam, a quarter of a cycle apart, and fade at both ends
    // like the puffs.
    for (int i = 0; i < 4 && full > 0; ++i) {
        const float way = std::fmod(mTime / 2 + float(i) * 0.25f, 1.0f);
        _draw(batch, i % 2 ? kNote : kNotes,
              {mPipe - 150 + 60 * float(i) + 14 * std::sin(5 * way), 560 - 190 * way}, {44, 44},
              std::sin(way * Tessaro::kPi));
    }
}

}
