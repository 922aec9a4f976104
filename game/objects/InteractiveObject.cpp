/*
 * Moves an object, keeps its collision shapes in step with its pose, and lets it act on fluid,
 * fingers and blasts. Loading fills the sprites and shapes; after that, update turns gravity,
 * drag, drive and binding into one pose, and only then places the shapes that handleParticle,
 * overlaps and the wind work with. Touches merely record a target in mDrag, which the next update
 * follows. The prospects methods describe, without moving anything, where the object could lift,
 * block, cover or convert fluid.
 */
#include "game/objects/InteractiveObject.h"

#include "engine/core/AABB.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/Texture.h"
#include "engine/sound/SoundManager.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundImpact = 111;
constexpr int kSoundFallsShut = 112;
constexpr float kBounce = 0.05f;   // fraction of the speed that is left when fluid bounces off
constexpr float kTrembleSeconds = 0.4f;

}

// mPreviousPosition starts at the given position, so the first update doesn't see a jump from
// elsewhere.
InteractiveObject::InteractiveObject(ObjectType type, Vector2 position, Vector2 scale, float angle)
    : Node("", int(type)), mType(type), mDrive(angle), mPreviousPosition(position) {
    setLocalPosition(position);
    setLocalAngle(angle);
    setLocalScale(scale);
}

InteractiveObject::~InteractiveObject() = default;

// If the definition can't be read, the old sprites and shapes stay, though mDefinitionFile already
// names the new path. The level's properties are loaded after the defaults so that they win.
// definitionLoaded comes last, when properties and shapes are settled.
Tessaro::LoadStatus InteractiveObject::loadFromFile(const std::string& path,
                                                    const PropertyList& levelProperties) {
    mDefinitionFile = path;
    const ObjectDefinition definition = readObjectDefinition(path);
    if (definition.status != Tessaro::kLoaded)
        return definition.status;

    mSprites.clear();
    // The wind has a shape of its own in mShapes, so it has to let go before they are cleared.
    mWind.drop(mShapes);
    mShapes.clear();
    for (const Polygon& shape : definition.shapes)
        mShapes.add(shape);
    for (const ObjectSprites::Look& look : definition.looks)
        mSprites.add(*this, look);
    definitionRead(definition);
    loadProperties(definition.defaults);
    loadProperties(levelProperties);
    // Forced, because the shapes are new even if the pose and scale are the same as before.
    refreshShapes(true);
    definitionLoaded();
    return Tessaro::kLoaded;
}

// The order matters: everything that changes the pose runs before refreshShapes, and the wind
// comes after it. mPreviousPosition is renewed near the end, because _strain and the sliding sound
// measure this step's movement against it.
void InteractiveObject::update(float dt) {
    mPumpClock += dt;
    if (mDrive.isRunning())
        mVelocity = {};
    else
        mVelocity += mGravityDirection * (10 * dt * mGravityScale);
    _runTimers(dt);
    if (mIsDraggable && mDrag.isFingerDown) {
        // The speed that would reach the target in this one step, so dt must be above 0. With the
        // target 1 unit away and no cap reached, the factor 0.9 moves the object 0.9 units and
        // leaves 0.1 for later steps. This replaces the speed that gravity gave it.
        Vector2 way = (mDrag.target - getWorldPosition2D()) / dt;
        if (way.length() > mMaxDragVelocity)
            way = way.normalized() * mMaxDragVelocity;
        mVelocity = way * 0.9f;
    }
    if (mVelocity != Vector2())
        _setPose({getWorldPosition2D() + mVelocity * dt, getWorldAngle()});
    if (mAngularVelocity != 0)
        setLocalAngle(getLocalAngle() + mAngularVelocity * dt);
    // _runDrive stands first in the condition because a mute object must still be driven.
    const bool isHeard = _runDrive(dt) && !mIsMute;
    _holdBinding();
    _strain(dt);
    refreshShapes(false);
    mWind.update(*this, mLevel, dt);

    // Damping applies once a step and isn't scaled by dt, so its strength depends on the step
    // length.
    mVelocity *= mVelocityDamping;
    mAngularVelocity *= mAngularDamping;
    mSprites.update(dt);
    if (mIsOn)
        mSprites.pump(mPumpClock);
    if (isHeard && mLevel)
        mLevel->slides(std::min(distance(getWorldPosition2D(), mPreviousPosition), 0.5f));
    mPreviousPosition = getWorldPosition2D();
    mFlashTime = std::max(mFlashTime - dt, 0.0f);
}

// Does nothing while pose and scale are exactly those of the last placement, unless forced. An
// object without shapes takes its bounds from its sprites, so that methods such as findReach still
// have an area to use.
void InteractiveObject::refreshShapes(bool force) {
    const Pose pose = _pose();
    const Vector2 scale = getWorldScale2D();
    const bool stands =
        pose.position == mPlaced.position && pose.angle == mPlaced.angle && scale == mPlacedScale;
    if (stands && !force)
        return;
    mPlaced = pose;
    mPlacedScale = scale;
    mShapes.placeLike(*this, !force && mWind.keepsOutline() ? mWind.shape() : -1);
    if (mShapes.count() == 0)
        mShapes.setBounds(mSprites.bounds());
}

// Tests the corners both ways, because a small object inside a large one has its corners in the
// large one, but not the reverse.
bool InteractiveObject::overlaps(const InteractiveObject& other) const {
    const auto reaches = [](const InteractiveObject& a, const InteractiveObject& b) {
        for (int i = 0; i < a.mShapes.count(); ++i)
            for (Vector2 corner : a.mShapes.local(i)) {
                const Vector2 point = corner + a.getWorldPosition2D();
                if (b.mShapes.bounds().contains(point) && b.mShapes.findContaining(point) >= 0)
                    return true;
            }
        return false;
    };
    return reaches(*this, other) || reaches(other, *this);
}

bool InteractiveObject::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (shape == mWind.shape())
        mWind.push(fluid, particle, mShapes);
    else
        applyContact(fluid, particle, shape);
    return false;
}

// A particle's speed is the difference between its position and its previous one, so both are
// rewritten: the first puts it on the outline, the second sets the new speed. With a normal of (0,
// 1) and a speed of (3, -2), inwards is -2, and the particle leaves with (3, 0.1): it keeps its
// speed along the edge and 5% of the impact, reversed.
void InteractiveObject::applyContact(FluidSimulation& fluid, int particle, int shape) const {
    const Vector2 position = fluid.position(particle);
    const EdgePoint edge = nearestOnOutline(mShapes.world(shape), position);
    if (edge.edge < 0)
        return;
    const Vector2 speed = position - fluid.previous(particle);
    fluid.position(particle) = edge.point;
    const float inwards = dot(speed, edge.normal);
    // It's already on its way out, so it must not be turned back.
    if (inwards >= 0)
        return;
    const Vector2 along(-edge.normal.y, edge.normal.x);
    fluid.previous(particle) = edge.point - (edge.normal * (-kBounce * inwards) + along * dot(speed, along));
}

void InteractiveObject::touchDown(Vector2 position) {
    if (!mIsDraggable)
        return;
    // The target is the object's own position, so it stays put until the finger moves.
    mDrag = {true, false, position - getWorldPosition2D(), getWorldPosition2D()};
    mVelocity = {};
    mStrainTime = kTrembleSeconds;
    for (int index : mTouchSprites)
        mSprites.play(index, "TOUCHED");
}

void InteractiveObject::touchMoved(Vector2 position, Vector2) {
    if (!mIsDraggable || !mDrag.isFingerDown)
        return;
    if (mDrag.isAnchored) {
        mDrag.target = position - mDrag.grabOffset;
    } else {
        // The first move takes hold again at the present position, since the object may have moved
        // since touchDown. Later moves keep that offset: grabbed 2 units right of its middle, it
        // aims 2 units left of the finger.
        mDrag = {true, true, position - getWorldPosition2D(), getWorldPosition2D()};
        mVelocity = {};
    }
}

void InteractiveObject::touchUp(Vector2) {
    if (!mIsDraggable)
        return;
    mDrag.isFingerDown = false;
    mVelocity = {};
    for (int index : mTouchSprites)
        mSprites.play(index, "IDLE");
}

void InteractiveObject::stopSinking() {
    if (mIsDraggable && mDrive.hasPath())
        mGravityScale = 0;
}

void InteractiveObject::setMotorOn(bool on) {
    mDrive.setOn(on, *this, mGravityScale != 0);
    _showGear();
    // Follows isMotorOn() and not the argument, so the wind matches the state that the drive
    // really took.
    if (mWind.exists() && mWind.isOn() != isMotorOn())
        mWind.setOn(isMotorOn());
}

void InteractiveObject::blasted(bool isHit) {
    if (isHit && mDrive.isRunning())
        mDrive.breakDown();
    if (isHit && mType == ObjectType::Details)
        requestRemoval();
}

// The area is invalid if the object can't move.
AABB InteractiveObject::_findSweptArea() const {
    return mDrive.findSweptArea(getWorldPosition2D(), mShapes.bounds(), mIsDraggable);
}

AABB InteractiveObject::findReach() const {
    const AABB swept = _findSweptArea();
    return swept.valid ? swept : mShapes.bounds();
}

// Returns the highest speed at which the object throws fluid upwards.
float InteractiveObject::_findTopSpeed(const AABB& swept) const {
    if (mDrive.getTurnSpeed() != 0)
        return std::abs(mDrive.getTurnSpeed()) * swept.size().y / 2;
    const float speed =
        std::max(mIsDraggable ? mMaxDragVelocity : 0, mDrive.getMoveSpeed() * getWorldScale2D().y);
    const Vector2 way = swept.size() - mShapes.bounds().size();
    return speed * way.y / std::max(way.length(), 0.01f);
}

void InteractiveObject::addConversion(Prospects& prospects, FluidType from, FluidType into) const {
    const AABB swept = _findSweptArea();
    Vector2 exit = getWorldPosition2D();
    // Takes the side against gravity, the highest place to which the object can bring the
    // converted fluid.
    if (swept.valid)
        exit.y = mGravityDirection.y < 0 ? swept.max.y : swept.min.y;
    prospects.ways.push_back({from, findReach(), into, exit});
}

void InteractiveObject::_addMovement(Prospects& prospects) const {
    // In units: the least way up that counts as a lift, the height of the fluid that lies on the object, and
    // how far below the object fluid counts as covered.
    constexpr float kFlat = 1, kOnTop = 8, kBelow = 16;
    const AABB swept = _findSweptArea();
    const bool isOff = !mIsDraggable && mDrive.isTurnedOff();
    const bool shuts = mDrive.hasPath() || mDrive.isFlap();
    // Barriers are added before the check of the swept area, since an object that can't move may
    // still block the way.
    if (isOff && shuts)
        for (int i = 0; i < mShapes.count(); ++i)
            if (i != mWind.shape())
                prospects.barriers.push_back({mShapes.world(i), this});
    if (!swept.valid)
        return;
    // Prospects are shared between objects, so a true value from an earlier one has to survive.
    prospects.movesByItself = prospects.movesByItself || (!isOff && !mIsDraggable);
    const auto extendedBy = [&](Vector2 way) {
        AABB area = swept;
        area.expandToInclude(swept.min + way);
        area.expandToInclude(swept.max + way);
        return area;
    };
    if (mIsDraggable)
        prospects.covers.push_back({extendedBy(mGravityDirection * kBelow)});
    if (swept.size().y - mShapes.bounds().size().y >= kFlat) {
        const float above = kOnTop + FluidSimulation::riseOf(_findTopSpeed(swept));
        prospects.lifts.push_back(
            {extendedBy(mGravityDirection * -above), isOff ? this : nullptr, mDrive.isFlap()});
    }
}

void InteractiveObject::addProspects(Prospects& prospects) const {
    constexpr float kFlies = 10;   // how far fluid flies beyond the wind, in units
    if (mIsInteractive && mType != ObjectType::Collectible)
        prospects.hasToolForFingers = true;
    if (mWind.exists()) {
        AABB area;
        for (const Vector2 corner : mShapes.local(mWind.shape()))
            area.expandToInclude(localToWorld(corner));
        const Vector2 around(kFlies, kFlies);
        // Wind with timers doesn't count as off, because _runTimers will switch it on without
        // help.
        const bool isOff = !mWind.isOn() && mTimers.empty();
        prospects.lifts.push_back(
            {AABB(area.min - around, area.max + around), isOff ? this : nullptr, mIsPowerup});
    }
    if (mFluidsCollide && mShapes.count() > 0)
        _addMovement(prospects);
}

// Paths and pins are in world space, even if another object carries this one.
void InteractiveObject::_setPose(const Pose& pose) {
    const Node* carrier = getParent();
    setLocalPosition(carrier ? carrier->worldToLocal(pose.position) : pose.position);
    setLocalAngle(carrier ? pose.angle - carrier->getWorldAngle() : pose.angle);
}

void InteractiveObject::_runTimers(float dt) {
    if (mTimers.empty())
        return;
    mTimerClock += dt;
    if (mTimerClock > mTimers[mTimer].duration) {
        // Keeps the overshoot, so phases don't drift: with a duration of 2 and a clock of 2.1, the
        // next phase starts at 0.1.
        mTimerClock -= mTimers[mTimer].duration;
        mTimer = (mTimer + 1) % mTimers.size();
    }
    if (mWind.exists() && mWind.isOn() != mTimers[mTimer].isOn)
        mWind.setOn(mTimers[mTimer].isOn);
}

bool InteractiveObject::_runDrive(float dt) {
    Pose pose = _pose();
    const ObjectDrive::Event event = mDrive.run(pose, getWorldScale2D(), dt);
    if (event != ObjectDrive::Event::Off)
        _setPose(pose);
    if (event == ObjectDrive::Event::Hits)
        playSound(kSoundImpact);
    if (event == ObjectDrive::Event::FallsShut)
        playSound(kSoundFallsShut);
    // True while the drive makes a lasting noise, which update passes on as sliding: for turning,
    // and for moving if there is a gear.
    return event == ObjectDrive::Event::Turns || (event == ObjectDrive::Event::Moves && mGearIndex >= 0);
}

void InteractiveObject::_holdBinding() {
    if (!mDrive.isBound())
        return;
    Pose pose = _pose();
    mDrive.hold(pose, mVelocity);
    _setPose(pose);
}

// Makes an object on a path tremble when a finger touches it, which shows players that it can be moved. It
// also trembles if the finger pulls it away from its path, or beyond the end of the path.
void InteractiveObject::_strain(float dt) {
    constexpr float kPull = 2, kStill = 0.05f;     // units, units a step
    constexpr float kSwings = 3, kWidest = 0.7f;   // units, at the object's ends
    if (!mIsDraggable || !mDrive.hasPath())
        return;
    const Vector2 here = getWorldPosition2D();
    if (mDrag.isFingerDown && distance(mDrag.target, here) > kPull &&
        distance(here, mPreviousPosition) < kStill && mStrainTime <= 0)
        mStrainTime = kTrembleSeconds;
    mStrainTime = std::max(mStrainTime - dt, 0.0f);
    const float left = mStrainTime / kTrembleSeconds;
    // Larger objects turn less, so their ends swing equally far: a diagonal of 14 gives 0.7 / 7 =
    // 0.1 radians.
    const float widest = kWidest / std::max(mShapes.bounds().size().length() / 2, 1.0f);   // radians
    const float wanted = widest * left * Tessaro::sine(left * kSwings * 2 * Tessaro::kPi);
    // Adds only the change since the last step, so the sprites keep the angles that they have for
    // other reasons. As the time runs out, wanted becomes 0 and the rest of the tremble is taken
    // back. The shapes don't tremble, so fluid isn't disturbed.
    for (const auto plane : {ObjectSprites::Background, ObjectSprites::Foreground})
        for (int i = 0; i < mSprites.count(plane); ++i)
            mSprites.get(plane, i)->setLocalAngle(mSprites.get(plane, i)->getLocalAngle() + wanted - mStrain);
    mStrain = wanted;
}

void InteractiveObject::_showGear() {
    Sprite* gear = mSprites[mGearIndex];
    const char* wanted = mDrive.isRunning() ? "IDLE_ON" : "IDLE";
    // An animation that already plays is left alone, as starting it again would hold it at its
    // beginning.
    if (gear && (!gear->getCurrentAnimation() || gear->getCurrentAnimation()->getName() != wanted))
        gear->playAnimation(wanted);
}

void InteractiveObject::playSound(int group, float volume, float pitch) const {
    if (!mIsMute)
        Tessaro::SoundManager::getInstancePtr()->playSound(group, volume, pitch);
}

void InteractiveObject::draw(Tessaro::SpriteBatch& batch, int layer) {
    mSprites.draw(batch, ObjectSprites::Background, layer);
}

void InteractiveObject::drawWind(Tessaro::SpriteBatch& batch) const {
    mWind.draw(batch, mShapes, localVectorToWorld({mWind.reach(), 0}).length());
}

void InteractiveObject::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    mSprites.draw(batch, ObjectSprites::Foreground, layer);
}

void InteractiveObject::drawAvoidSign(Tessaro::SpriteBatch& batch) const {
    if (!mAvoidSign)
        return;
    const Vector2 size = mShapes.bounds().size();
    const float side = mAvoidSignOnShortEdge ? std::min(size.x, size.y) : std::max(size.x, size.y);
    // The sign shrinks during a flash and grows back as mFlashTime runs down: at 0.25 it has half
    // its size, at 0 its full size.
    const float grown = side * (1 - 2 * mFlashTime);
    batch.drawQuad(
        mAvoidSign,
        {.centre = getWorldPosition2D(), .size = {grown, grown}, .angle = getWorldAngle(), .layer = 3});
}

}
