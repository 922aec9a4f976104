/*
 * Turns the motors of connected objects on and off when fluid hits a switch. handleParticle
 * collects different drops until there are enough, and setOn then passes the new state to the
 * targets and the level. A momentary switch also has buttons: wet drops press the nearest one and
 * restart a timer, and update turns the switch off when that runs out. A finger only makes the
 * switch wobble and its buttons slide halfway in.
 */
#include "game/objects/Switch.h"

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/PropertyReading.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundPressed = 100;
constexpr int kSoundReleased = 101;
constexpr float kButtonSpeed = 4;   // units a second

}

Switch::Switch(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Switch, position, scale, angle) {
    mIsOn = false;
    mIsInteractive = true;
}

void Switch::touchDown(Vector2 position) {
    InteractiveObject::touchDown(position);   // a finger may drag it
    _knock();
}

void Switch::touchUp(Vector2 position) {
    InteractiveObject::touchUp(position);
    mIsTouched = false;
}

void Switch::_knock() {
    // A switch that is on doesn't react to a finger.
    if (mIsSwitchedOn)
        return;
    mIsTouched = true;
    mWobble.start();
    playSound(kSoundPressed, 0.5f, 0.6f);
    if (mLevel)
        mLevel->switchKnocked(*this);
}

void Switch::_swing(float dt) {
    if (mWobble.isOver() && mIsTouched && !mIsSwitchedOn)
        _knock();   // repeats the wobble while the finger is down
    if (Sprite* body = mSprites[0]; body && !mWobble.isOver())
        body->setLocalAngle(mWobble.swing(dt));
}

void Switch::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    if (p.keyExists("SwitchType"))
        mIsMomentary = Tessaro::StringHelper::toLowerCase(p.getString("SwitchType")) == "momentary";
    mHoldTime = p.getFloat("MomentaryTimeout", mHoldTime);
    mDropsToPress = p.getInt("DropsToPress", mDropsToPress);
    // The numbers must follow each other from 0, because the first gap ends the list.
    for (int i = 0; p.keyExists(numbered("Button", i)); ++i)
        mButtons.push_back({p.getInt(numbered("Button", i))});
    mPressedDistance = p.getFloat("ButtonIn", mPressedDistance);
    mReleasedDistance = p.getFloat("ButtonOut", mReleasedDistance);
    mWetShape = p.getInt("SpoutCollisionIndex", mWetShape);
    // Has to come after SwitchType, because setOn treats momentary switches differently. Other
    // values than 1 turn the switch off.
    if (p.keyExists("StartOn"))
        setOn(p.getInt("StartOn") == 1);
}

void Switch::definitionLoaded() {
    _playAll(mIsSwitchedOn ? "IDLE_ON" : "IDLE");
    if (Sprite* body = mSprites[0])
        body->onEvent = [this](const Tessaro::SpriteEvent& event) {
            const std::string& name = event.animation.getName();
            // Goes by the present state and not by the name of the animation, so a switch that has
            // changed again in the meantime still comes to rest correctly.
            if (event.code == Tessaro::SpriteEvent::kFinished && (name == "TURN_ON" || name == "TURN_OFF"))
                _playAll(mIsSwitchedOn ? "IDLE_ON" : "IDLE");
        };
}

void Switch::_playAll(const char* animation) {
    for (int i = 0; i < mSprites.count(ObjectSprites::Foreground); ++i)
        mSprites.play(i, animation);
}

void Switch::connect(InteractiveObject& target) {
    if (std::ranges::find(mTargets, &target) != mTargets.end())
        return;
    mTargets.push_back(&target);
    // An object that is connected late catches up with a switch that is already on.
    if (mIsSwitchedOn)
        target.setMotorOn(true);
}

// The only trigger is fluid, because a finger can't press a switch.
void Switch::addProspects(Prospects& prospects) const {
    AABB place = mShapes.bounds();
    if (mWetShape >= 0 && mWetShape < mShapes.count()) {
        place = {};
        for (const Vector2 corner : mShapes.world(mWetShape))
            place.expandToInclude(corner);
    }
    const AABB reach = findReach(), &body = mShapes.bounds();
    // Widens the wet shape by the same margins by which the reach exceeds the body. If the body
    // spans 0 to 10, its reach 0 to 30 and the wet shape 2 to 4, the result is 2 to 24.
    place = AABB(place.min + (reach.min - body.min), place.max + (reach.max - body.max));
    prospects.triggers.push_back({place, {mTargets.begin(), mTargets.end()}});
}

void Switch::setOn(bool on) {
    // Targets and level hear only of real changes.
    if (on == mIsSwitchedOn)
        return;
    mIsSwitchedOn = on;
    // The next press needs its full number of drops again.
    mDrops.clear();
    // A momentary switch is reported by pressNearestButton instead, once for each button that goes
    // in. Turning off is reported for both types, after the targets have stopped and the buttons
    // are out.
    if (on && !mIsMomentary && mLevel)
        mLevel->switched(*this, true);
    _playAll(on ? "TURN_ON" : "TURN_OFF");
    for (InteractiveObject* target : mTargets)
        target->setMotorOn(on);
    if (on)
        return;
    for (Button& button : mButtons)
        if (button.isPressed) {
            playSound(kSoundReleased);
            button.isPressed = false;
        }
    if (mLevel)
        mLevel->switched(*this, false);
}

void Switch::pressNearestButton(Vector2 position) {
    Button* nearest = nullptr;
    float best = 99999.9f;
    for (Button& button : mButtons) {
        const Sprite* sprite = mSprites[button.sprite];
        // A button without a sprite gets the best distance so far, which isn't less than itself,
        // so it can't be chosen.
        const float away = sprite ? distance(sprite->getWorldPosition2D(), position) : best;
        if (away < best) {
            best = away;
            nearest = &button;
        }
    }
    if (!nearest)
        return;
    if (!nearest->isPressed) {
        playSound(kSoundPressed);
        if (mLevel)
            mLevel->switched(*this, true);
    }
    nearest->isPressed = true;
    // Also runs for a button that is already in, so the switch stays on while drops keep coming.
    mReleaseTimer = mHoldTime;
}

// True if enough drops have hit the switch. Each drop counts once.
bool Switch::_isPressedBy(ParticleRef drop) {
    // The number alone isn't enough: the birth tells apart drops that have had the same number.
    const auto isSame = [&](ParticleRef o) { return o.particle == drop.particle && o.birth == drop.birth; };
    if (std::none_of(mDrops.begin(), mDrops.end(), isSame))
        mDrops.push_back(drop);
    // With 3 drops to press, the third different drop returns true; with 0, the first one does.
    return int(mDrops.size()) >= mDropsToPress;
}

bool Switch::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    const Vector2 position = fluid.position(particle);
    // A drop may touch another shape that overlaps the wet one, so its position counts as well.
    // Without a valid wet shape, fluid can't turn the switch on.
    const bool isWet = mWetShape >= 0 && mWetShape < mShapes.count() &&
                       (shape == mWetShape || containsPoint(mShapes.world(mWetShape), position));
    const bool turnsOn = isWet && !mIsSwitchedOn && _isPressedBy(fluid.refTo(particle));
    if (turnsOn)
        setOn(true);
    // Comes after setOn, so that the drop that turns the switch on also presses a button and sets
    // the timer before update checks it.
    if (isWet && mIsMomentary && mIsSwitchedOn)
        pressNearestButton(position);
    applyContact(fluid, particle, shape);
    return turnsOn && !mIsMomentary;
}

void Switch::update(float dt) {
    InteractiveObject::update(dt);
    // The timer only runs while a momentary switch is on.
    if (mIsMomentary && mIsSwitchedOn && (mReleaseTimer -= dt) <= 0)
        setOn(false);
    if (Sprite* gear = getGear(); gear && mIsSwitchedOn)
        gear->setLocalAngle(gear->getLocalAngle() + dt * Tessaro::kPi / 2);
    _slideButtons(dt);
    _swing(dt);
}

void Switch::_slideButtons(float dt) {
    // Sorted, because the pressed distance may be the larger one; std::clamp needs its limits in
    // order.
    const auto [nearest, farthest] = std::minmax(mPressedDistance, mReleasedDistance);
    for (const Button& button : mButtons) {
        Sprite* sprite = mSprites[button.sprite];
        if (!sprite)
            continue;
        const Vector2 place = sprite->getLocalPosition2D();
        const float length = place.length();
        const float target = button.isPressed ? mPressedDistance
                             : mIsTouched     ? (mPressedDistance + mReleasedDistance) / 2
                                              : mReleasedDistance;
        // Limits the move for each step. From 4 to a pressed distance of 2 with a dt of 0.1, the
        // button gets to 3.6 first. It stays on its line through the origin, because only the
        // length changes.
        const float most = kButtonSpeed * dt;
        const float moved = length + std::clamp(target - length, -most, most);
        sprite->setLocalPosition(place.normalized() * std::clamp(moved, nearest, farthest));
    }
}

}
