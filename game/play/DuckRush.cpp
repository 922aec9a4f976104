/*
 * Runs levels in which the view scrolls by itself from one end to the other while a friend keeps
 * its place on the screen. levelStarted() sets everything up, start() sets the scroll going, and
 * update() moves it, stops it at the end and follows it with the friend and the progress bar.
 * After a win, the scroll hurries to its stop; then the finale shows the bath and counts the
 * ducks. mFriend exists only in a rush, and start(), update() and fail() do nothing without it.
 * Starting and stopping go through broadcast messages, whereas speed and limits are set on mScroll
 * directly.
 */
#include "game/play/DuckRush.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_PlayGroupSound.h"
#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/SkeletonActorManager.h"
#include "game/ground/Ground.h"
#include "game/play/DuckRow.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using Tessaro::Vector2;

namespace {

enum Widgets { kFriendsPlace = 5005, kProgress = 5200, kTrack = 5201, kBurrow = 5202, kNoDigging = 5203 };
enum Sounds { kDuckCounted = 700, kAllCounted = 701 };

constexpr const char* kFriendSlot = "duckrush_character";
constexpr float kHurry = 50;   // acceleration after a win, in units/s²
constexpr float kHurryLimit = 100;

// Scale that makes the friend as small as a button, so that no duck is hidden.
constexpr float kInBurrow = 0.48f;

// The animations of each friend in a rush.
struct Ride {
    const char* skeleton;
    const char* start;
    const char* fail;
    float scale;
};
// Indexed by Character, so the order matters. All friends play from the same animation file,
// loaded in _loadFriend(), under names of their own.
constexpr Ride kRides[kCharacterCount] = {
    {"DuckRush_Gbbo_gubbo", "GubboStart", "GubboFail", 0.095f * kInBurrow},
    {"DuckRush_grumbo", "GrumboStart", "GrumboFail", 0.085f * kInBurrow},
    {"DuckRush_ferra", "FerraStart", "FerraFail", 0.064f * kInBurrow}};

void send(int message) {
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, message);
}

}

DuckRush::DuckRush(Stage& stage, const DuckRow& ducks)
    : mStage(stage), mDucks(ducks), mScroll(stage.camera.camera()), mBath(stage) {}

DuckRush::~DuckRush() = default;

// Asks for the friend instead of the level's type, because mStage may already have the next level.
bool DuckRush::_isRush() const { return mFriend != nullptr; }
Character DuckRush::_rider() const { return mStage.world->getStart().character; }
bool DuckRush::_runsUpwards() const { return _rider() == kFerra; }

// Returns the height of the view's middle for a share of the run, 0 at its start and 1 at its end.
// Half a view is kept from both ends so that the view doesn't leave the level and its sky. If
// these reach from 0 to 300 and the view is 100 high, a share of 0.25 gives 200 on the way down
// and 100 on the way up.
float DuckRush::_placeOnRun(float share) const {
    const AABB& level = mStage.camera.getLevel();
    const float half = mStage.camera.getFullSize().y / 2;
    const float top = level.max.y + LevelCamera::kSky - half, bottom = level.min.y + half;
    return _runsUpwards() ? bottom + (top - bottom) * share : top + (bottom - top) * share;
}

// True if no duck on the screen is waiting and the fluid has come far enough, so that the view can scroll
// faster.
bool DuckRush::_isPlayerAhead() const {
    // Fractions of the view's height, from its middle in the direction of the run.
    constexpr float kSoon = 0.35f, kFar = -0.1f;
    World& world = *mStage.world;
    const Tessaro::Camera& camera = mStage.camera.camera();
    // Makes shares positive ahead of the view's middle and negative behind it, in either
    // direction; 0.5 is the edge that the view runs towards.
    const float way = _runsUpwards() ? 1.0f : -1.0f;
    const auto shareOf = [&](Vector2 place) {
        return way * (place.y - camera.getPosition().y) / camera.getSize().y;
    };
    // Only ducks less than 0.35 from the middle hold the view back. A waiting duck at 0.4, close
    // to the edge, doesn't.
    for (const auto& duck : world.objects().ducks())
        if (duck && duck->getState() != StarSeed::IsFull && duck->getState() != StarSeed::IsSpoiled)
            if (const float share = shareOf(duck->getWorldPosition2D()); std::abs(share) < kSoon)
                return false;
    // A single drop that is less than a tenth of the view behind the middle, or ahead of it, is
    // enough. Without any fluid, the view isn't hurried.
    bool isFollowed = false;
    world.fluid().forEach(
        [&](int drop) { isFollowed = isFollowed || shareOf(world.fluid().position(drop)) > kFar; });
    return isFollowed;
}

void DuckRush::levelStarted() {
    const bool isRush = mStage.world->getStart().type == kDuckRush;
    // From here on _isRush() is false until _loadFriend() has run, and the friend is released
    // before its slot is unloaded.
    mFriend.reset();
    mBath.levelStarted(isRush);
    mStage.setVisible({kProgress, kTrack, kBurrow, kFriendsPlace, kNoDigging}, isRush);
    if (!isRush) {
        Tessaro::SkeletonActorManager::getInstancePtr()->unload(kFriendSlot);
        return;
    }
    send(VelocityCamera::kReset);
    const LevelRules::Scrolling& scrolling = mStage.world->getRules().scrolling;
    mScroll.speed = scrolling.speed;
    mScroll.acceleration = scrolling.acceleration;
    mScroll.limit = scrolling.limit;
    // This works before the friend is loaded, because the direction of the run comes from the
    // level's start data and not from mFriend.
    mStage.camera.camera().setPosition({mStage.camera.getLevel().centre().x, _placeOnRun(0)});
    mFinale = Finale::Ahead;
    mSparkles.init(1000);
    mSparklePictures = {
        Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/part_duckrush_sparkle_1.png")};
    _loadFriend();
    _showProgress();
}

void DuckRush::_loadFriend() {
    const Ride& ride = kRides[_rider()];
    mFriend = Tessaro::SkeletonActorManager::getInstancePtr()->getCharacter(kFriendSlot, ride.skeleton);
    if (!mFriend->isReady())
        mFriend->load("CHARACTER", std::string("/Fluvo/Skeletons/") + ride.skeleton + ".skeleton",
                      "/Fluvo/Animations/DuckRush_Gbbo_DuckRush_Gbbo.xml");
    mFriend->setScene({}, {}, {ride.scale, ride.scale});
    mFriend->playAnimationFromGroup(ride.start);
    _placeFriend(0);
}

void DuckRush::start() {
    // The two checks allow repeated calls: a scroll that is active or has started isn't sent
    // another start message.
    if (_isRush() && !mScroll.isActive() && !mScroll.hasStarted())
        send(VelocityCamera::kStart);
}

void DuckRush::update(float dt, bool isWon) {
    if (!_isRush())
        return;
    const float haste = mStage.world->getRules().scrolling.haste;
    // Haste stretches the time of the scroll only. With a haste of 2, a frame of 0.02 s scrolls
    // for 0.04 s, while friend and sparkles still advance by 0.02 s. A haste of 1 saves the search
    // through ducks and fluid.
    mScroll.update(haste != 1 && _isPlayerAhead() ? haste * dt : dt);
    const float place = mStage.camera.camera().getPosition().y;
    const float end = _placeOnRun(1);
    // The comparison has to follow the direction, since the end is the highest place for one run
    // and the lowest for the other.
    if (mScroll.isActive() && (_runsUpwards() ? place >= end : place <= end))
        send(VelocityCamera::kStop);
    if (isWon) {
        const float way = _runsUpwards() ? 1.0f : -1.0f;
        // The sign points the hurry along the run. These values replace those of the level until
        // levelStarted() sets them again.
        mScroll.acceleration = kHurry * way;
        mScroll.limit = kHurryLimit * way;
        // The finale waits until the scroll has stopped. mFinale leaves Ahead at once, so later
        // frames don't queue it a second time.
        if (!mScroll.isActive() && mFinale == Finale::Ahead)
            _playFinale();
    }
    mSparkles.step(dt);
    mBath.update(dt);
    _placeFriend(dt);
    _showProgress();
}

void DuckRush::_placeFriend(float dt) {
    // The place is fixed on the screen but the friend is drawn in the world, so it is converted
    // anew each frame, after the scroll has moved the camera.
    if (const Tessaro::Widget* place = mStage.widgets.getWidget(kFriendsPlace))
        mFriend->setPosition(mStage.camera.camera().screenToWorld(place->getWorldPosition2D()));
    mFriend->update(dt);
}

void DuckRush::_showProgress() const {
    Tessaro::Widget* done = mStage.widgets.getWidget(kProgress);
    const Tessaro::Widget* track = mStage.widgets.getWidget(kTrack);
    if (!done || !track)
        return;
    // On a downward run both differences are negative, so the share still grows from 0 to 1.
    const float share =
        (mStage.camera.camera().getPosition().y - _placeOnRun(0)) / (_placeOnRun(1) - _placeOnRun(0));
    const float width = done->getSize().x;
    // Leaves the same margin at the ends of the track as at its sides. A track of 30 by 400 with a
    // bar 20 wide has room for 390, and a share of 0.5 gives a length of 195. The bar is never
    // shorter than three times its width.
    const float room = track->getSize().y - (track->getSize().x - width);
    const float length = std::max(3 * width, room * std::clamp(share, 0.0f, 1.0f));
    done->setSize({width, length});
    // Shifting the bar by half of the unused room keeps its starting end in place. At a length of
    // 195 the shift is 97.5, and at full length it is 0.
    done->setLocalPosition(track->getLocalPosition2D() +
                           Vector2(0, (_runsUpwards() ? room - length : length - room) / 2));
}

void DuckRush::fail() {
    if (!_isRush())
        return;
    send(VelocityCamera::kStop);
    mStage.camera.camera().moveTo({mStage.camera.getLevel().centre().x, _placeOnRun(0)}, 1);
    // As long as the camera's way back, so the friend fails when the view has arrived at the
    // start.
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kRush, 1.0f);
    mStage.timeline.add<Tessaro::Action_Callback>(Stage::kRush, [this] {
        // Asked again, because another level may have started during the delay.
        if (_isRush())
            mFriend->playAnimationFromGroup(kRides[_rider()].fail);
    });
}

void DuckRush::buttonPressed(int id) {
    if (id == kFriendsPlace && _isRush() && !mStage.attempt.isDecided())
        mFriend->playAnimationFromGroup("Tap");
}

// Moves the view to the friend's bath. The ducks on the tray are counted one after another, then all of them
// sparkle.
void DuckRush::_playFinale() {
    constexpr int kRounds = 100;
    constexpr float kSecondsToBath = 1.3f;
    // Set before anything is queued, as update() checks it each frame.
    mFinale = Finale::Running;
    mBath.open();
    mStage.camera.camera().moveTo(mBath.getView(), kSecondsToBath);
    mStage.setVisible({kProgress, kTrack, kBurrow, kFriendsPlace, kNoDigging}, false);
    auto& timeline = mStage.timeline;
    timeline.add<Tessaro::Action_Delay>(Stage::kRush, kSecondsToBath);
    // The number of ducks is fixed when the steps are queued. Five ducks add 5 * 0.3 = 1.5 s of
    // delays between the camera's move and the closing pause.
    for (int duck = 0; duck < mStage.ducks; ++duck) {
        // `duck` is captured by value, since the callback runs after the loop has moved on.
        timeline.add<Tessaro::Action_Callback>(Stage::kRush, [=, this] {
            _sparkle(mDucks.getPlace(duck), 30);
            mDucks.bounce(duck);
        });
        timeline.add<Tessaro::Action_PlayGroupSound>(Stage::kRush, kDuckCounted);
        timeline.add<Tessaro::Action_Delay>(Stage::kRush, 0.3f);
    }
    timeline.add<Tessaro::Action_Delay>(Stage::kRush, 0.5f);
    timeline.add<Tessaro::Action_PlayGroupSound>(Stage::kRush, kAllCounted);
    for (int i = 0; i < kRounds; ++i)
        timeline.add<Tessaro::Action_Callback>(Stage::kRush, [this] {
            for (int duck = 0; duck < mStage.ducks; ++duck)
                _sparkle(mDucks.getPlace(duck), 3);
        });
    timeline.add<Tessaro::Action_Callback>(Stage::kRush, [this] { mFinale = Finale::Over; });
}

// Emits sparkles from a duck on the tray, downwards and to the sides.
void DuckRush::_sparkle(Vector2 from, int count) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    // Converts world units to pixels, because the sparkles fly in screen coordinates, where
    // getPlace() puts them.
    const float unit = mStage.camera.camera().worldSizeToScreen({1, 1}).x;
    for (int i = 0; i < count; ++i) {
        Tessaro::Particle* sparkle = mSparkles.spawn();
        // When no particle is free, the rest of this burst is dropped.
        if (!sparkle)
            return;
        const float speed = chance.between(3.75f, 16.5f), lean = chance.between(-0.48f, 0.48f);
        // The lean reaches 0.48 to either side of 1 downwards, about 26 degrees.
        sparkle->launch(from, Vector2(lean, 1) * speed);
        sparkle->size = Vector2(2, 2) * unit;
        sparkle->endSize = {0.25f, 0.25f};
        sparkle->shrinkEased = true;
        sparkle->spin = chance.between(-180, 180);
        sparkle->setLife(chance.between(0.25f, 0.45f));
    }
}

void DuckRush::drawFriend(Tessaro::SpriteBatch& batch) const {
    // Once the bath is open, the friend in the burrow isn't drawn; _playFinale() hides the widgets
    // around it as well.
    if (_isRush() && !mBath.isOpen())
        mFriend->draw(batch);
}

void DuckRush::drawSparkles(Tessaro::SpriteBatch& batch) const {
    if (mSparkles.getLiveCount() > 0)
        mSparkles.draw(batch, mSparklePictures, {}, 3);
}

}
