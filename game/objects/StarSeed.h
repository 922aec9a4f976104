#pragma once

#include "game/objects/DuckEvent.h"
#include "game/objects/DuckTravel.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/Mishap.h"
#include "game/objects/Temperature.h"

#include <array>

namespace Tessaro {
class Curve;
}

namespace Fluvo {

// A duck: an empty shell that sleeps until it is filled with the fluid that its friend wants. A few drops are
// enough to fill it; a drop of another fluid spoils it. Some ducks are special: a mega duck appears with an
// explosion, babies are small, travellers change their place, and notes play a tune.
class StarSeed : public InteractiveObject {
public:
    enum Kind { Normal, Mega, Baby, Traveller, Note };
    enum State {
        Collecting = 0,
        Hidden = 1,   // a special duck, until the screen reveals it
        IsFull = 10,
        IsSpoiled = 11,
        MegaAppears = 12,
        MegaRevealed = 13,   // during the long entrance at the start of some levels
        TravellerAppears = 14,
        TravellerRevealed = 15,
        BabyAppears = 16,
        BabyRevealed = 17,
        Waiting = 18,   // until the screen lets it appear
        Appears = 19
    };

    StarSeed(Vector2 position, Vector2 scale, float angle = 0);
    ~StarSeed() override;

    void loadProperties(const PropertyList& properties) override;
    void update(float dt) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    void drawOverlay(Tessaro::SpriteBatch& batch) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;

    Kind getKind() const { return mKind; }
    State getState() const { return mState; }
    void setState(State state);
    FluidType getAllowedFluid() const { return mAllowedFluid; }
    int getCollected() const { return mCollected; }
    int getParticlesToHatch() const { return mToHatch; }
    int getThirst() const { return mToHatch - mCollected - mSoaked; }   // drops that it still needs
    int getTravelId() const { return mTravelId; }
    DuckTravel& travel() { return mTravel; }
    const DuckTravel& travel() const { return mTravel; }

    void blasted(bool isHit) override;
    Mishap getMishap() const { return mMishap; }   // only has a meaning for a lost duck
    void addProspects(Prospects& prospects) const override;
    void setMotorOn(bool on) override {
        InteractiveObject::setMotorOn(on);
        mRests = !isMotorOn();   // a traveller may wait for a button
    }
    bool feedParticle();                      // adds one drop of the right fluid; true: the duck is full
    void transformInto(Character friendly);   // makes it a duck of this friend, who wants another fluid
    void setAcceptsParticles(bool accepts) { mAcceptsParticles = accepts; }
    void setAcceptsAnyFluid(bool accepts) { mAcceptsAnyFluid = accepts; }
    bool acceptsAnyFluid() const { return mAcceptsAnyFluid; }
    void setAllowCollect(bool allow);   // false: it isn't its turn; some challenges set the order
    void setFillVisible(bool visible) { mIsFillVisible = visible; }
    void stay();   // call it when the duck is full, so that it doesn't disappear
    // `scale` is the speed of the level. The duck moves at its usual pace, even in slow motion.
    void setTimeScale(float scale) { mTimeScale = scale; }

    float getCutRadius() const { return mCutRadius; }
    bool cutsRock() const { return mCutsRock; }
    bool isCollectable() const { return mAllowCollect; }
    float getBlastPower() const { return mBlastPower; }

    // Used by DuckTravel.
    void report(const DuckEvent& event);
    void cut(Vector2 offset, float strength);
    void appear();
    void disappear(float secondsLeft);

    static Kind parseKind(const std::string& word);
    // Drops the properties that depend on the fluid, for a duck that is given to another friend.
    static PropertyList withoutFluidProperties(PropertyList properties);

protected:
    void definitionLoaded() override;

private:
    enum SpriteIndex { Star, Outline, Fill, Body, kSprites };
    struct Entrance;

    void _play(const char* animation, const char* ofBody) const;
    void _putOnCap(const char* cap);
    void _prepareTravel();
    bool _likes(FluidType kind) const;
    bool _takes(FluidType kind, float temperature) const;
    void _take();
    void _becomeFull();
    void _becomeSpoiled();
    bool _soak(FluidType kind);   // true: it takes the drop, and counts it later
    void _wringOut();
    void _runEntrance(const Entrance& entrance);
    void _runEnd();
    void _runTravellerReveal();
    void _spreadShockwave(float dt);
    void _show();
    void _bob();
    void _transform(float dt);
    void _fade(float share);
    void _scaleSprites(float body, float outline);
    void _fillUp();
    void _drawFilled(Tessaro::SpriteBatch& batch);
    void _drawFlash(Tessaro::SpriteBatch& batch) const;
    void _drawBurst(Tessaro::SpriteBatch& batch) const;
    DuckEvent _event(DuckEvent::Type type, float radius = 0);

    Kind mKind = Normal;
    State mState = Collecting;
    float mStateTime = 0;   // since the last change of state, or the last drop
    float mTimeScale = 1;

    FluidType mAllowedFluid = kWater;
    FluidType mIgnoredFluid = kSteam;
    Temperature mTemperature = Temperature::Any;
    int mToHatch = 5;
    float mSwallowSeconds = 0.15f;   // from one drop to the next
    int mCollected = 0;
    bool mAllowCollect = true;
    bool mAcceptsParticles = true;
    bool mAcceptsAnyFluid = false;
    bool mStays = false;
    Mishap mMishap = Mishap::WrongFluid;
    bool mIsSponge = false;   // takes drops as fast as they come and counts them later
    int mSoaked = 0;
    bool mIsClean = true;

    float mCutRadius = 4;
    float mBlastRadius = 7.5f;
    float mBlastPower = 2000;
    bool mCutsRock = false;
    int mGnome = 0;
    bool mHasCut = false;

    int mTravelId = 0;
    bool mRests = false;
    DuckTravel mTravel;
    DuckTravel::Place mHome;
    int mVortexSprite = -1;
    Vector2 mVortexScale;
    int mCapSprite = -1;   // the sprite of a nightcap or a helmet; -1: none

    SharedPtr<Tessaro::Curve> mBobCurve;
    SharedPtr<Tessaro::Curve> mScaleCurve;
    std::array<Vector2, kSprites> mBasePositions;
    Vector2 mFillScale;
    Vector2 mOutlineScale;
    float mSpin;       // of the star, radians a step
    float mBobPhase;   // random at first, so that ducks don't nod all at once
    float mWavePhase = 0;
    float mFillLevel = -1;   // position of the picture of the fluid: -1 empty, 0 full
    bool mFillsDownwards = false;
    bool mIsFillVisible = true;
    Tessaro::Color mColor;
    SharedPtr<Tessaro::Texture> mFillTexture;

    int mRevealStage = 0;
    float mEffectTime = 2.5f;   // seconds since the flash that reveals a traveller began; at 2.5, it is over
    static constexpr float kShockwaveSeconds = 4;
    float mShockwaveTime = 0;    // seconds until it ends
    float mTransformTime = -1;   // seconds until it belongs to another friend; -1: it doesn't change
    Character mTransformTarget = kGubbo;
};

}
