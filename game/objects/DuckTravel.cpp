/*
 * Runs a duck round a closed list of places on one countdown, mTimer. step() lowers it, lets
 * _vanish() and _travel() act on the time that is left, and calls _moveOn() when it runs out; that
 * makes the next place current and adds its travel and wait times. The list must not be empty when
 * step() is called, since _here() and _next() index it unchecked.
 */
#include "game/objects/DuckTravel.h"

#include "engine/core/Trigonometry.h"
#include "game/objects/DuckEvent.h"
#include "game/objects/StarSeed.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kDigSeconds = 0.3f;
constexpr float kSparkleSeconds = 2.5f;
constexpr float kTrailsASecond = 60;

// At t = 0.5, In gives about 0.29, Out about 0.71, and Both and Linear 0.5.
float eased(DuckTravel::Ease ease, float t) {
    switch (ease) {
    case DuckTravel::In:
        return 1 - Tessaro::cosine(t * Tessaro::kPi / 2);
    case DuckTravel::Out:
        return Tessaro::sine(t * Tessaro::kPi / 2);
    case DuckTravel::Both:
        return 0.5f - 0.5f * Tessaro::cosine(t * Tessaro::kPi);
    default:
        return t;
    }
}

}

DuckTravel::Ease DuckTravel::parseEase(const std::string& word) {
    return word == "in" ? In : word == "out" ? Out : word == "both" ? Both : Linear;
}

void DuckTravel::start(const Place& home) {
    // Inserting at the front makes home index 0, even if other places were added before.
    mPlaces.insert(mPlaces.begin(), home);
    mTimer += home.wait;
    mLast = home.position;
}

bool DuckTravel::hasRockAhead() const {
    return isCuttingRock() ||
           (hasStarted() && std::any_of(mPlaces.begin() + mIndex + 1, mPlaces.end(),
                                        [](const Place& place) { return place.cutsRock; }));
}

void DuckTravel::step(StarSeed& duck, float dt) {
    mTimer -= dt;
    if (_next().travel == 0)
        _vanish(duck);
    if (_here().travel > 0)
        _travel(duck, dt);
    if (mTimer <= 0)
        _moveOn(duck);
}

void DuckTravel::_vanish(StarSeed& duck) {
    if (mTimer <= 0) {
        duck.report({duck, DuckEvent::Returned, duck.getWorldPosition2D(), mLast, duck.getCutRadius(),
                     duck.getBlastPower(), 1, _next().cutsRock});
        duck.appear();
        return;
    }
    // Within the last 0.3 seconds at most, the radius grows from 0 to the full cut radius; with
    // 0.15 of 0.3 seconds left it is half. Growth under 0.25 isn't reported yet.
    const float seconds = std::min(_here().wait + _here().travel, kDigSeconds);
    if (mTimer < seconds) {
        const float radius = duck.getCutRadius() * (1 - mTimer / seconds);
        if (radius - mHole >= 0.25f) {
            mHole = radius;
            duck.report({duck, DuckEvent::DiggingOut, duck.getWorldPosition2D(), mLast, radius,
                         duck.getBlastPower(), 1, _next().cutsRock});
        }
        duck.disappear(mTimer);
    }
    const float before = std::min(_here().wait, kSparkleSeconds);
    const float rest = 1 - mTimer / before;
    // The cube saves most sparkles for the end: halfway, rest cubed is 0.125, so about 8 of 60
    // have been sent. With no wait, the first test fails and the quotient isn't used.
    if (mTimer < before && mSparkle > 1 - rest * rest * rest) {
        duck.report({duck, DuckEvent::Sparkle, _next().position, mLast});
        mSparkle -= 1 / 60.0f;
    }
}

void DuckTravel::_travel(StarSeed& duck, float dt) {
    if (mHasArrived)
        return;
    mLast = duck.getWorldPosition2D();
    // The timer holds travel and wait together: with travel 2 and wait 4 it starts at 6, and at 5
    // the way is half done.
    const float done = 1 - std::clamp((mTimer - _here().wait) / _here().travel, 0.0f, 1.0f);
    const std::size_t before = (std::size_t(mIndex) + mPlaces.size() - 1) % mPlaces.size();
    const Vector2 position = lerp(mPlaces[before].position, _here().position, eased(_here().ease, done));
    duck.setLocalPosition(position);
    duck.refreshShapes(true);
    const auto tell = [&](DuckEvent::Type type) {
        duck.report(
            {duck, type, position, mLast, duck.getCutRadius(), duck.getBlastPower(), 1, _here().cutsRock});
    };
    for (mTrail += kTrailsASecond * dt; mTrail >= 1; mTrail -= 1)
        tell(DuckEvent::Trail);
    tell(DuckEvent::Travelling);
    mHasArrived = done >= 1;
}

void DuckTravel::_moveOn(StarSeed& duck) {
    // Read before mIndex changes, because _next() then means another place.
    const bool vanishes = _next().travel == 0;
    if (vanishes)
        duck.cut({0, 1.5f}, 0.5f);
    mIndex = (mIndex + 1) % int(mPlaces.size());
    // Added rather than set, so that the overshoot of the last step isn't lost.
    mTimer += _here().travel + _here().wait;
    if (vanishes) {
        duck.setLocalPosition(_here().position);
        duck.refreshShapes(true);
    }
    mHole = mTrail = 0;
    mSparkle = 1;
    mHasArrived = false;
    mLast = duck.getWorldPosition2D();
}

float DuckTravel::vanishing(Vector2& next) const {
    if (mPlaces.empty() || _next().travel > 0)
        return -1;
    next = _next().position;
    const float seconds = std::min(_here().wait, kSparkleSeconds);
    return mTimer >= 0 && mTimer < seconds ? 1 - mTimer / seconds : -1;
}

}
