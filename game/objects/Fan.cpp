/*
 * Animates a blowing or sucking machine and passes its wind on to the level. While the wind is on,
 * update() turns the gears and shakes a vacuum; the blades of other fans speed up and run down
 * with it. Then _report() compares the wind, that of the controller if one is connected, with
 * mWasOn, and tells the level of a change and that the wind blows. Gears and shaking follow
 * mWasOn, so they start one step after the wind.
 */
#include "game/objects/Fan.h"

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>

namespace Fluvo {

bool Fan::sAcceptAllFluids = false;

Fan::Fan(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Fan, position, scale, angle) {
    mIsOn = false;
}

void Fan::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    for (int gear : readNumbers(p, "Gears"))
        mGears.push_back(gear);
    for (int blade : readNumbers(p, "Fans"))
        mBlades.push_back({blade});
    if (p.keyExists("FanType"))
        mIsVacuum = Tessaro::StringHelper::toLowerCase(p.getString("FanType")) == "vacuum";
    mAllowedFluid = p.getInt("AllowFluid", mAllowedFluid);
}

void Fan::definitionLoaded() {
    mWind.settle();   // "MotorOn" may have switched it just now
    mPlaces.clear();
    for (int i = 0; i < mSprites.count(ObjectSprites::Foreground); ++i)
        mPlaces.push_back({mSprites[i]->getLocalPosition2D(), mSprites[i]->getLocalAngle()});
    for (Blade& blade : mBlades)
        if (Sprite* sprite = mSprites.get(ObjectSprites::Background, blade.sprite)) {
            // The angle at rest is read first, since _turnBlades() adds the angle of the frame to
            // it.
            blade.angle = sprite->getLocalAngle();
            if (Tessaro::SpriteAnimation* turning = sprite->playAnimation("On", 0.01f))
                turning->speed = 0;
        }
}

bool Fan::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (sAcceptAllFluids || mAllowedFluid == -1 || mAllowedFluid == fluid.kindOf(particle))
        return InteractiveObject::handleParticle(fluid, particle, shape);
    return false;
}

void Fan::objectRemoved(InteractiveObject& other) {
    // The fan doesn't own its controller, so it must forget it here, before the pointer dangles.
    // After that its own wind counts again.
    if (mController == &other)
        mController = nullptr;
}

void Fan::update(float dt) {
    InteractiveObject::update(dt);
    if (mWasOn) {
        _turnGears(dt);
        if (mIsVacuum)
            _shiver();
    }
    if (!mIsVacuum)
        _turnBlades();
    _report();
}

void Fan::_turnGears(float dt) {
    // Force 10 or less gives 90 degrees a second, 100 or more gives 360; 55 gives 90 + 270 * 0.5 =
    // 225.
    const float speed = (90 + 270 * std::clamp((mWind.force() - 10) / 90, 0.0f, 1.0f)) * Tessaro::kDegree;
    for (int gear : mGears)
        if (Sprite* sprite = mSprites[gear])
            sprite->setLocalAngle(sprite->getLocalAngle() + speed * dt);
}

void Fan::_shiver() {
    const float t = mWind.secondsSinceSwitched();
    const float angle = Tessaro::sine(20 * t), reach = 0.1f * Tessaro::cosine(10 * t);
    const Vector2 offset(reach * Tessaro::cosine(angle), reach * Tessaro::sine(angle));
    for (int i = 0; i < int(mPlaces.size()); ++i) {
        const Place& place = mPlaces[std::size_t(i)];
        // Set from the place at rest, so the offsets don't add up. Gears keep their angle here,
        // because _turnGears() builds on the one from the step before.
        mSprites[i]->setLocalPosition(place.position + offset);
        if (std::find(mGears.begin(), mGears.end(), i) == mGears.end())
            mSprites[i]->setLocalAngle(place.angle + 0.075f * Tessaro::sine(8 * t));
    }
}

// Sprites are drawn without the angles of their frames, so this turns the sprites instead.
void Fan::_turnBlades() {
    const float started = std::clamp(mWind.secondsSinceSwitched() / 2, 0.0f, 1.0f);
    for (const Blade& blade : mBlades)
        if (Sprite* sprite = mSprites.get(ObjectSprites::Background, blade.sprite);
            sprite && sprite->getCurrentAnimation()) {
            Tessaro::SpriteAnimation& turning = *sprite->getCurrentAnimation();
            // One second after switching, started is 0.5 and the speed is 1 either way; after two
            // seconds it is 2 if on and 0 if off.
            turning.speed = 2 * (mWind.isOn() ? started : 1 - started);
            if (const Tessaro::SpriteFrame* frame = turning.getCurrentFrame())
                sprite->setLocalAngle(blade.angle + frame->angle);
        }
}

void Fan::_report() {
    InteractiveObject& source = mController ? *mController : *this;
    const bool isOn = source.wind().isOn();
    if (isOn != mWasOn && mLevel)
        mLevel->windTurned(source, isOn);
    mWasOn = isOn;
    if (isOn && mLevel)
        mLevel->windBlows(source);
}

}
