/*
 * Decides what becomes of a duck: which drops it takes, when it is full or spoiled, and what the
 * level hears about it. loadProperties reads the settings, and definitionLoaded relies on them to
 * dress the duck and choose its first state. Drops come in through handleParticle or feedParticle
 * and lead to _take, _becomeFull or _becomeSpoiled, which report to the level. update drives what
 * needs time, such as travel, the shockwave and a change of friend. mStateTime times the pause
 * between drops as well as the animations, so a reset affects both.
 */
#include "game/objects/StarSeed.h"

#include "engine/core/Random.h"
#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/Curve.h"
#include "engine/scene/CurveManager.h"
#include "game/data/levels/ChallengeType.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundVanishes = 283;

}

StarSeed::StarSeed(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Duck, position, scale, angle),
      mBobCurve(Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/test_curve_1.xml")),
      mScaleCurve(Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/StarScaleCurve.xml")) {
    auto& chance = Tessaro::Chance::show();
    // The star turns by this angle once in each update, whatever dt is, and in either direction
    // with equal chance.
    mSpin = chance.between(0.01f, 0.015f) * (chance.below(2) ? 1.0f : -1.0f);
    mBobPhase = chance.uniform();
    // mBobPhase grows without end, so the curve has to repeat beyond its last key.
    if (mBobCurve)
        mBobCurve->setPostLoop(Tessaro::Curve::Cycle);
}

StarSeed::~StarSeed() = default;

StarSeed::Kind StarSeed::parseKind(const std::string& word) {
    // The index of a word is cast to Kind, so the words must stay in the order of that enum:
    // "teleport" is at 3, which is Traveller. An unknown word gives Normal.
    static const char* const kWords[] = {"normal", "mega", "baby", "teleport", "note"};
    const std::string lower = Tessaro::StringHelper::toLowerCase(word);
    const auto found = std::find(std::begin(kWords), std::end(kWords), lower);
    return found == std::end(kWords) ? Normal : Kind(found - std::begin(kWords));
}

void StarSeed::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    if (p.keyExists("AllowedFluid"))
        mAllowedFluid = stringToFluidType(p.getString("AllowedFluid"));
    if (p.keyExists("IgnoreFluid"))
        mIgnoredFluid = stringToFluidType(p.getString("IgnoreFluid"));
    mTemperature = parseTemperature(p.getString("FluidTemperature"), mTemperature);
    if (p.keyExists("StarType"))
        mKind = parseKind(p.getString("StarType"));
    // With 0, the first drop already fills the duck, because _take counts it before it compares.
    mToHatch = std::clamp(p.getInt("NumParticlesToHatch", mToHatch), 0, 1000000);   // sums fit into an int
    mSwallowSeconds = p.getFloat("SwallowSeconds", mSwallowSeconds);
    mIsSponge = p.getInt("IsSponge", mIsSponge);
    // Only 1 allows it, unlike IsSponge, where other numbers than 0 count as well. Without the
    // key, the old value passes through as 1 or 0 and is kept.
    mAllowCollect = p.getInt("AllowCollect", mAllowCollect) == 1;

    mCutRadius = p.getFloat("CutRadius", mCutRadius);
    mBlastRadius = p.getFloat("BlastRadius", mBlastRadius);
    mBlastPower = p.getFloat("BlastPower", mBlastPower);
    mCutsRock = p.getInt("CutsRock", mCutsRock);
    if (p.keyExists("GnomeType")) {
        const std::string gnome = Tessaro::StringHelper::toLowerCase(p.getString("GnomeType"));
        mGnome = gnome == "steam" ? 1 : gnome == "sludge" ? 2 : 0;
    }

    if (p.keyExists("FillDirection"))
        mFillsDownwards = Tessaro::StringHelper::toLowerCase(p.getString("FillDirection")) == "down";
    // The default picture is only fetched while there is none, so a later list without this key
    // keeps the present one.
    if (p.keyExists("FillTexture") || !mFillTexture)
        mFillTexture = Tessaro::TextureManager::getManager()->getTexture(
            p.getString("FillTexture", "/Fluvo/Textures/ducky_water_tile.webp"));
    mColor = p.getColor("Color", mColor);

    mTravelId = p.getInt("TeleportID", mTravelId);
    mHome.wait = p.getFloat("TeleportWaitTime", mHome.wait);
    mHome.travel = p.getFloat("TeleportMoveTime", mHome.travel);
    // Copies the value that CutsRock has just set, so this must stay below that line.
    mHome.cutsRock = mCutsRock;
    if (p.keyExists("TeleportMoveEase"))
        mHome.ease = DuckTravel::parseEase(p.getString("TeleportMoveEase"));
    mVortexSprite = p.getInt("VortexSpriteIndex", mVortexSprite);
    if (const Sprite* vortex = mSprites[mVortexSprite])
        mVortexScale = vortex->getLocalScale2D();
}

void StarSeed::_play(const char* animation, const char* ofBody) const {
    mSprites.play(Fill, animation);
    mSprites.play(Body, ofBody);
    mSprites.play(mCapSprite, animation);
}

void StarSeed::_putOnCap(const char* cap) {
    const Sprite* fill = mSprites[Fill];
    if (!fill)
        return;
    // Taken before the sprite is added, so that the old count serves as the index of the new one.
    mCapSprite = mSprites.count(ObjectSprites::Foreground);
    mSprites.add(*this, {.file = std::string("/Fluvo/Sprites/") + cap + ".sprite",
                         .position = fill->getLocalPosition2D()});
}

// The cap has to exist before _play, which starts its animation together with that of the fill. A
// helmet takes precedence over a nightcap.
void StarSeed::definitionLoaded() {
    if (mKind == Traveller && mCutsRock)
        _putOnCap("duck_helmet");
    else if (mLevel && mLevel->isNight() && mKind != Note)
        _putOnCap("duck_nightcap");
    _play("DUCK_EMPTY", "IDLE");
    // _bob places the sprites relative to these positions. The cap isn't among them, because it
    // copies the place of the fill when it is drawn.
    for (int i = 0; i < kSprites; ++i)
        if (const Sprite* sprite = mSprites[i])
            mBasePositions[std::size_t(i)] = sprite->getLocalPosition2D();
    if (const Sprite* fill = mSprites[Fill])
        mFillScale = fill->getLocalScale2D();
    if (const Sprite* outline = mSprites[Outline])
        mOutlineScale = outline->getLocalScale2D();
    // Starts close to the empty end, on the side from which the duck fills. _fillUp moves it on
    // from there.
    mFillLevel = mFillsDownwards ? 0.85f : -0.85f;

    // Special ducks wait for the screen to reveal them. A normal duck waits only in a normal level
    // or without a level; otherwise it keeps its state, and so does a note.
    if (mKind == Mega || mKind == Baby || mKind == Traveller)
        mState = Hidden;
    else if (mKind == Normal && (!mLevel || mLevel->type() == kNormalLevel))
        mState = Waiting;
    if (mKind == Traveller)
        _prepareTravel();
    // The duck's own place is the first stop of its travels. Travels that have already started are
    // left as they are.
    if (mKind == Traveller && !mTravel.hasStarted()) {
        mHome.position = getWorldPosition2D();
        mTravel.start(mHome);
    }
}

// Adds a ring of puffs to the animations with which the duck vanishes and returns.
void StarSeed::_prepareTravel() {
    Sprite* fill = mSprites[Fill];
    if (!fill)
        return;
    enum Key { kReturns, kVanishes };
    if (Tessaro::SpriteAnimation* returning = fill->getAnimation("appear"))
        returning->addEvent(kReturns, 0.125f);
    if (Tessaro::SpriteAnimation* vanishing = fill->getAnimation("disappear"))
        vanishing->addEvent(kVanishes, 0.115f);
    // The keys come back as event.value. A vanishing duck makes half as strong a ring of puffs as
    // a returning one. Once "appear" has finished, the duck looks empty again and gets back the
    // outline that disappear hid.
    fill->onEvent = [this](const Tessaro::SpriteEvent& event) {
        if (event.code == Tessaro::SpriteEvent::kKey) {
            cut({}, event.value == kVanishes ? 0.5f : 1.0f);
            if (event.value == kVanishes)
                playSound(kSoundVanishes);
        } else if (event.code == Tessaro::SpriteEvent::kFinished && event.animation.getName() == "appear") {
            _play("DUCK_EMPTY", "IDLE");
            if (Sprite* outline = mSprites[Outline])
                outline->setVisible(true);
        }
    };
}

// Restarts the clock, so entrances and endings begin at 0, and a duck that starts to collect first
// waits for mSwallowSeconds.
void StarSeed::setState(State state) {
    mState = state;
    mStateTime = 0;
}

void StarSeed::setAllowCollect(bool allow) {
    mAllowCollect = allow;
    for (SpriteIndex i : {Star, Outline})
        if (Sprite* sprite = mSprites[i])
            sprite->setVisible(allow);
}

// Both places of the event are the duck's own position. cut differs: its second place is the last
// one of the duck's travels.
DuckEvent StarSeed::_event(DuckEvent::Type type, float radius) {
    const Vector2 here = getWorldPosition2D();
    return {*this, type, here, here, radius, mBlastPower, 1, mCutsRock, mAllowedFluid, mGnome};
}

void StarSeed::report(const DuckEvent& event) {
    if (mLevel)
        mLevel->duckDid(event);
}

void StarSeed::cut(Vector2 offset, float strength) {
    report({*this, DuckEvent::Cut, getWorldPosition2D() + offset, mTravel.lastPosition(), mCutRadius,
            mBlastPower, strength});
}

bool StarSeed::_likes(FluidType kind) const {
    return mAllowCollect && (kind == mAllowedFluid || mAcceptsAnyFluid);
}

// A duck that accepts any fluid is still particular about its temperature. Normal means exactly 0
// degrees, hot means above and cold below.
bool StarSeed::_takes(FluidType kind, float temperature) const {
    const bool isRightTemperature = mTemperature == Temperature::Any ||
                                    (mTemperature == Temperature::Normal && temperature == 0) ||
                                    (mTemperature == Temperature::Hot && temperature > 0) ||
                                    (mTemperature == Temperature::Cold && temperature < 0);
    return isRightTemperature && _likes(kind);
}

// Returns true if the duck uses up the drop. The order of the checks matters: the pause comes
// before the taste, so a wrong drop that arrives during the pause doesn't spoil the duck, and the
// ignored fluid is let off before the duck is spoiled.
bool StarSeed::handleParticle(FluidSimulation& fluid, int particle, int) {
    if (mLevel && mLevel->isLost())
        return false;
    if (!mAcceptsParticles || mState != Collecting)   // a duck that is still appearing can't be spoiled
        return false;
    const FluidType kind = fluid.kindOf(particle);
    // With 0.15 seconds, a duck that needs 5 drops takes at least 0.75 seconds of its own time to
    // fill this way. A sponge uses the pause to store drops.
    if (mStateTime <= mSwallowSeconds)
        return mIsSponge && _soak(kind);
    if (_takes(kind, fluid.temperature(particle))) {
        _take();
        return true;
    }
    if (kind == mIgnoredFluid)
        return false;
    // A fluid that it likes only gets this far if its temperature is wrong. For other fluids,
    // mMishap keeps its value, which is WrongFluid at first. A duck whose turn it isn't likes
    // nothing, so its own fluid counts as wrong too.
    if (const float degrees = fluid.temperature(particle); _likes(kind))
        mMishap = degrees < degreesOf(mTemperature) ? Mishap::TooCold : Mishap::TooHot;
    _becomeSpoiled();
    return true;
}

void StarSeed::_take() {
    ++mCollected;
    // Starts the next pause, and also the gulp that _bob reads from the scale curve.
    mStateTime = 0;
    if (mCollected >= mToHatch)
        _becomeFull();
    else
        report(_event(DuckEvent::ParticleTaken));
}

// Skips the pause and the checks of fluid and temperature. It adds nothing in other states, but
// still returns true for a duck that is already full.
bool StarSeed::feedParticle() {
    if (mState == Collecting)
        _take();
    return mState == IsFull;
}

// In its turn, a sponge stores its own fluid only up to its thirst: with 5 to hatch, 2 collected
// and 3 stored, the next drop is refused. Out of turn, it takes a single foreign drop, which makes
// it unclean and leads _wringOut to spoil it.
bool StarSeed::_soak(FluidType kind) {
    const bool isTaken = mAllowCollect ? kind == mAllowedFluid && mCollected + mSoaked < mToHatch
                                       : mIsClean && kind != mAllowedFluid && kind != mIgnoredFluid;
    if (isTaken && mAllowCollect)
        ++mSoaked;
    else if (isTaken)
        mIsClean = false;
    return isTaken;
}

void StarSeed::_wringOut() {
    if (!mIsClean) {
        mIsSponge = false;
        _becomeSpoiled();
    } else if (mSoaked > 0) {
        // Moves one stored drop to the collected ones, so getThirst stays the same until the duck
        // is full. _take restarts the pause, so 3 stored drops need three pauses.
        --mSoaked;
        _take();
    }
}

void StarSeed::_becomeFull() {
    // A full duck that stays would otherwise go on gulping, because _bob does so while mCollected
    // is above 0. getCollected therefore returns 0 from here on.
    mCollected = 0;
    setState(IsFull);
    mWind.drop(mShapes);   // first, because it removes its outline from mShapes
    mShapes.clear();       // fluid doesn't touch it any more
    _play("DUCK_FULL", "DUCK_FULL");
    report(_event(DuckEvent::Full));
    if (mLevel)
        mLevel->duckEnded(*this, true);
}

// Set mMishap before calling this, because the level is told of the loss here.
void StarSeed::_becomeSpoiled() {
    setState(IsSpoiled);
    _play("DUCK_SPOILED", "DUCK_SPOILED");
    report(_event(DuckEvent::Spoiled));
    if (mLevel)
        mLevel->duckEnded(*this, false);
}

void StarSeed::blasted(bool isHit) {
    if (!isHit)
        return;
    // A duck that has already ended isn't reported a second time. Its removal is requested in
    // either case, without the fade of _runEnd.
    if (mState != IsSpoiled && mState != IsFull) {
        mMishap = Mishap::Explosion;
        _becomeSpoiled();
    }
    requestRemoval();
}

// A mega duck breaks the ground when it appears, and some travellers cut through rock.
void StarSeed::addProspects(Prospects& prospects) const {
    const Vector2 here = getWorldPosition2D();
    if (mState == Collecting)
        prospects.inlets.push_back({findReach(), this});
    // Only while the explosion is still to come; the breach is a single point with the radius of
    // the blast.
    if (mKind == Mega && mState != Collecting && mState != IsFull && mState != IsSpoiled)
        prospects.breaches.push_back({here, here, mBlastRadius});
    if (mKind != Traveller || mState == IsFull || mState == IsSpoiled)
        return;
    Vector2 last = here;
    for (const DuckTravel::Place& place : mTravel.places()) {
        prospects.inlets.push_back({AABB(place.position, place.position), this});
        // A journey that takes time cuts a line from the last place, while a jump opens only its
        // destination. From A to B in 2 seconds and on to C in 0 gives the line AB and the point
        // C. A resting duck names itself, because the cut waits for its motor.
        if (place.cutsRock)
            prospects.breaches.push_back({place.travel > 0 ? last : place.position, place.position,
                                          mCutRadius, mRests ? this : nullptr});
        last = place.position;
    }
}

void StarSeed::appear() { _play("appear", "appear"); }

void StarSeed::disappear(float secondsLeft) {
    Sprite* body = mSprites[Body];
    const Tessaro::SpriteAnimation* vanishing = body ? body->getAnimation("disappear") : nullptr;
    // Waits until the time left is no longer than the animation: with one of 0.4 seconds, a call
    // with 0.6 does nothing. An animation that already plays isn't restarted, so this may be
    // called in every step.
    if (!vanishing || body->getCurrentAnimation() == vanishing || secondsLeft > vanishing->getDuration())
        return;
    _play("disappear", "disappear");
    if (Sprite* outline = mSprites[Outline])
        outline->setVisible(false);
}

// Only starts a countdown; _transform makes the change. Another call before that replaces the
// friend and starts the countdown again.
void StarSeed::transformInto(Character character) {
    mTransformTarget = character;
    mTransformTime = 0.25f;
}

PropertyList StarSeed::withoutFluidProperties(PropertyList properties) {
    for (const char* taste :
         {"AllowedFluid", "IgnoreFluid", "FluidTemperature", "FillTexture", "FillDirection"})
        properties.removeValueForKey(taste);
    return properties;
}

void StarSeed::_transform(float dt) {
    // A negative time means that no change is pending. The countdown runs inside the condition,
    // and the reset to -1 below makes the change happen once.
    if (mTransformTime < 0 || (mTransformTime -= dt) > 0)
        return;
    mTransformTime = -1;
    struct Form {
        FluidType fluid;
        const char* definition;
    };
    // Indexed by Character, so the rows must follow the order of that enum.
    static const Form kForms[kCharacterCount] = {{kWater, "/Fluvo/Objects/star.hs"},
                                                 {kPoison, "/Fluvo/Objects/star_poison.hs"},
                                                 {kSteam, "/Fluvo/Objects/star_steam_ferra.hs"}};
    const Form& form = kForms[mTransformTarget];
    mAllowedFluid = form.fluid;
    // Sets the tastes afresh, so that nothing of the old friend remains where the new definition
    // is silent. A steam duck ignores water, and the others ignore steam.
    mIgnoredFluid = form.fluid == kSteam ? kWater : kSteam;
    mTemperature = Temperature::Any;
    mFillsDownwards = false;
    const State state = mState;
    PropertyList own = withoutFluidProperties(getProperties());
    for (const char* key : {"PathPos0", "PinOffset", "SwitchBehavior", "MotorOn"})   // it moves on as before
        own.removeValueForKey(key);
    loadFromFile(form.definition, own);
    // definitionLoaded chooses a first state such as Waiting, so the old one is put back. This
    // bypasses setState to let mStateTime run on.
    mState = state;
    mSprites.play(Fill, "DUCK_TRANSFORMING");
    if (mLevel)
        mLevel->duckTransformed(*this);
}

void StarSeed::update(float dt) {
    InteractiveObject::update(dt);
    // Undoes the speed of the level: at a scale of 0.5, a dt of 0.01 becomes 0.02. The scale must
    // not be 0.
    const float duckTime = dt / mTimeScale;
    mStateTime += duckTime;
    mBobPhase += duckTime / 7.5f;
    mWavePhase += duckTime;
    _fillUp();
    _show();
    // Worked out after _show, which may just have ended an entrance; the duck can then travel in
    // the same step.
    const bool canBeReached = mState == Collecting && mAcceptsParticles;
    if (mKind == Traveller && canBeReached && !mRests) {
        mTravel.step(*this, duckTime);
        mEffectTime = std::min(mEffectTime + duckTime, 2.5f);
    }
    if (mState == Collecting && mShockwaveTime > 0)
        _spreadShockwave(duckTime);
    if (Sprite* star = mSprites[Star])
        star->setLocalAngle(star->getLocalAngle() + mSpin);
    if (mIsSponge && canBeReached && mStateTime > mSwallowSeconds)
        _wringOut();
    _transform(duckTime);
}

void StarSeed::_spreadShockwave(float dt) {
    mShockwaveTime -= dt;
    const float done = 1 - mShockwaveTime / kShockwaveSeconds;
    // The cube makes the ring start slowly: halfway through, its radius is 12.5 of 100.
    // drawOverlay uses the same cube, so the visible ring keeps pace with the sparks.
    const float radius = 100 * done * done * done;
    for (int i = 0; i < 40; ++i) {
        const float angle = Tessaro::Chance::show().between(0, 2 * Tessaro::kPi);
        DuckEvent spark = _event(DuckEvent::Shockwave, mCutRadius);
        spark.position += Vector2(Tessaro::cosine(angle), Tessaro::sine(angle)) * radius;
        report(spark);
    }
}

}
