// Draws and animates ducks: they appear, nod, swell with each drop, and leave.

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/Curve.h"
#include "engine/ui/Inks.h"
#include "game/objects/FillMeter.h"
#include "game/objects/FillRing.h"
#include "game/objects/LevelServices.h"
#include "game/objects/StarSeed.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kEndSeconds = 0.25f;
constexpr float kRevealSeconds = 8;   // of a traveller's long entrance

}

// How a duck appears in one of its states.
struct StarSeed::Entrance {
    State state;
    // _runEntrance divides by this, so it must be above 0.
    float seconds;
    bool shrinks;        // true: from large to its normal size; false: it grows from nothing
    float cutStrength;   // size of the ring of puffs around it; 0: none
};

// Picks the animation for the present state. States with a row in the table share _runEntrance;
// Hidden and Waiting match nothing, so the sprites stay as they are.
void StarSeed::_show() {
    static const Entrance kEntrances[] = {
        {MegaAppears, 1, false, 2},          {MegaRevealed, 0.75f, true, 0},
        {TravellerAppears, 0.5f, false, 1},  {BabyAppears, 0.175f, false, 0.5f},
        {BabyRevealed, 0.175f, false, 0.5f}, {Appears, 0.2f, false, 0}};
    for (const Entrance& entrance : kEntrances)
        if (entrance.state == mState) {
            _runEntrance(entrance);
            return;
        }
    if (mState == Collecting || (mState == IsFull && mStays))
        _bob();
    else if (mState == IsFull || mState == IsSpoiled)
        _runEnd();
    else if (mState == TravellerRevealed)
        _runTravellerReveal();
}

void StarSeed::_runEntrance(const Entrance& entrance) {
    // This runs in every step of an entrance, so the flag limits the puffs to one ring.
    if (entrance.cutStrength > 0 && !mHasCut) {
        mHasCut = true;
        cut({}, entrance.cutStrength);
    }
    // This mega duck explodes as its entrance begins, with mRevealStage as the guard against a
    // repeat. A revealed one explodes at the end, further down, where the change to Collecting
    // prevents a repeat.
    if (entrance.state == MegaAppears && mRevealStage == 0) {
        mRevealStage = 1;
        report(_event(DuckEvent::MegaAppeared, mBlastRadius));
    }
    // Falls from 1 to 0 during the entrance. A revealed mega duck after 0.25 of its 0.75 seconds
    // has 0.67 left and is drawn at 2.33 times its size; a traveller after 0.125 of 0.5 seconds
    // has grown to a quarter.
    const float missing = std::max(1 - mStateTime / entrance.seconds, 0.0f);
    _fade(1 - missing);
    if (entrance.shrinks)
        _scaleSprites(1 + 2 * missing, 1);
    else
        _scaleSprites(1 - missing, 1 - missing);
    if (missing > 0)
        return;
    if (entrance.state == MegaRevealed) {
        report(_event(DuckEvent::MegaAppeared, mBlastRadius));
        cut({}, 2);
        mShockwaveTime = kShockwaveSeconds;
    }
    setState(Collecting);
    // The entrance is over, so the duck follows the speed of the level again.
    mTimeScale = 1;
}

void StarSeed::_runEnd() {
    const float gone = std::min(mStateTime / kEndSeconds, 1.0f);
    _fade(1 - gone);
    // A full duck swells to three times its size while it fades, and a spoiled one shrinks to
    // nothing. Halfway, their scales are 2 and 0.5.
    _scaleSprites(mState == IsFull ? 1 + 2 * gone : 1 - gone, 1);
    if (gone >= 1)
        requestRemoval();
}

void StarSeed::stay() {
    mStays = true;
    // _runEnd may already have begun to fade the duck. From now on, _show lets it nod instead.
    _fade(1);
}

// Runs in two stages: the burst for kRevealSeconds, then half a second of flash before the duck
// starts to collect.
void StarSeed::_runTravellerReveal() {
    mEffectTime = mStateTime;
    if (mRevealStage == 0 && mStateTime > kRevealSeconds) {
        mRevealStage = 1;
        // Both clocks restart, so that the flash is drawn from its beginning.
        mStateTime = mEffectTime = 0;
        report(_event(DuckEvent::Revealed, mCutRadius));
    } else if (mRevealStage == 1 && mStateTime > 0.5f) {
        // mEffectTime isn't reset here: update carries it on to 2.5 while the duck travels, so the
        // flash fades out without a jump.
        setState(Collecting);
        mBobPhase = 0;
    }
}

void StarSeed::_bob() {
    const float nod = mBobCurve ? mBobCurve->evaluate(mBobPhase) : 0;
    // A note whose turn it isn't nods less.
    const float height = mKind == Note && !mAllowCollect ? 0.6f : 2.0f;
    // Starts from the stored positions each time, so the offsets don't add up.
    for (int i = 0; i < kSprites; ++i)
        if (Sprite* sprite = mSprites[i])
            sprite->setLocalPosition(mBasePositions[std::size_t(i)] + Vector2(0, height * nod));
    float swell = 1;
    // In its turn, a note also pulses, at twice the pace of its nod and by 30 percent where the
    // curve is 1.
    if (mKind == Note && mAllowCollect && mBobCurve)
        swell += 0.3f * mBobCurve->evaluate(2 * mBobPhase);
    // mStateTime is the time since the last drop. 0 stands for no gulp; used as a scale, it would
    // make the duck disappear. A gulp replaces the pulse of a note.
    if (const float gulp = mScaleCurve && mCollected > 0 ? mScaleCurve->evaluate(mStateTime) : 0; gulp != 0)
        swell = gulp;
    _scaleSprites(swell, 1);
}

// Covers half of the remaining distance in each step, whatever dt is. With 2 of 5 drops, the
// target is -0.6, so a level of -1 goes to -0.8 and then to -0.7. A duck that fills downwards uses
// the opposite sign.
void StarSeed::_fillUp() {
    const float share = float(mCollected) / float(std::max(mToHatch, 1));
    // mCollected is back at 0 in a full duck, so the state has to decide.
    const float up = mState == IsFull ? 1.0f : share - 1;
    mFillLevel += ((mFillsDownwards ? -up : up) - mFillLevel) * 0.5f;
}

void StarSeed::_fade(float share) {
    mColor = Tessaro::faded({}, share);
    // Goes by the count and not by kSprites, so that a cap fades too.
    for (int i = 0; i < mSprites.count(ObjectSprites::Foreground); ++i)
        mSprites[i]->setColor(mColor);
}

// Multiplies the sizes that definitionLoaded stored, so repeated calls don't build up. The star
// keeps its size.
void StarSeed::_scaleSprites(float body, float outline) {
    for (SpriteIndex i : {Fill, Body})
        if (Sprite* sprite = mSprites[i])
            sprite->setLocalScale(mFillScale * body);
    if (Sprite* sprite = mSprites[Outline])
        sprite->setLocalScale(mOutlineScale * outline);
}

void StarSeed::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    // During a traveller's long entrance, drawOverlay draws the duck instead, above the burst.
    if (layer == 2 && mState != TravellerRevealed)
        _drawFilled(batch);
}

// Draws from back to front: star and outline, vortex, shell, fluid, body and cap.
void StarSeed::_drawFilled(Tessaro::SpriteBatch& batch) {
    if (!mIsFillVisible || mState == Hidden || mState == Waiting)
        return;
    for (SpriteIndex i : {Star, Outline})
        if (const Sprite* sprite = mSprites[i])
            sprite->draw(batch);
    Vector2 next;
    Sprite* vortex = mSprites[mVortexSprite];
    // A negative value means that there is no vortex to draw. From 0 to 1, it grows to its full
    // size and makes two turns; at 0.5, one turn is left.
    if (const float near = mTravel.vanishing(next); vortex && near >= 0) {
        vortex->setLocalScale(mVortexScale * near);
        vortex->setLocalPosition(worldToLocal(next));
        vortex->setLocalAngle((near - 1) * 4 * Tessaro::kPi);
        vortex->draw(batch);
    }

    if (Sprite* fill = mSprites[Fill]) {
        fill->draw(batch);
        if (mState == Collecting && mCollected > 0) {
            const Tessaro::BatchMode mode = batch.getMode();
            // The meter is drawn outside the batch. Without the flush, the shell could be drawn
            // after the fluid and cover it.
            batch.flush();
            drawFillMeter(*fill, mFillTexture, {{mWavePhase, mFillLevel}, {1, 1}}, mColor);
            batch.start(mode);
        }
    }
    if (const Sprite* body = mSprites[Body])
        body->draw(batch);
    const Sprite* fill = mSprites[Fill];
    if (Sprite* cap = mSprites[mCapSprite]; cap && fill) {
        // _bob and _scaleSprites leave the cap alone, so it copies the shell just before it is
        // drawn.
        cap->setLocalPosition(fill->getLocalPosition2D());
        cap->setLocalScale(fill->getLocalScale2D());
        cap->draw(batch);
    }
}

void StarSeed::drawOverlay(Tessaro::SpriteBatch& batch) {
    const bool flashes =
        (mKind == Traveller && mState == Collecting && mEffectTime < 2.5f) || mState == TravellerRevealed;
    if (mState == TravellerRevealed && mRevealStage == 0)
        _drawBurst(batch);
    else if (flashes)
        _drawFlash(batch);
    if (mShockwaveTime > 0) {
        const float done = 1 - mShockwaveTime / kShockwaveSeconds;
        drawFillRing(batch, {.centre = getWorldPosition2D(),
                             .color = Tessaro::faded(Tessaro::Inks::kCream, 0.6f * (1 - done)),
                             .progress = done * done * done,
                             .waves = 4,
                             .phase = 7.5f});
    }
    // The effects have just covered the duck, so it is drawn once more on top of them.
    if (flashes || mShockwaveTime > 0)
        _drawFilled(batch);
}

// Darkens the level, and draws rings of stars that close in on the duck and turn in opposite directions.
void StarSeed::_drawBurst(Tessaro::SpriteBatch& batch) const {
    constexpr int kRings = 15;
    constexpr float kReach = 170, kLongest = 6;
    const Vector2 centre = getWorldPosition2D();
    if (mLevel) {
        const Tessaro::AABB view = mLevel->cameraBounds();
        const float veil = std::min(mEffectTime * 0.5f, 1.0f) * 0.5f;
        batch.drawQuad({.centre = view.centre(),
                        .size = view.size(),
                        .color = Tessaro::faded(Tessaro::Inks::kDark, veil)});
    }
    const auto star =
        Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/magic_star_yellow.png");
    // A quarter of a sine wave in 8 seconds: the stars rush in at first and slow down towards the
    // end.
    const float way = mEffectTime * Tessaro::kPi / 16;
    const float come = kReach * Tessaro::sine(way), came = kReach * Tessaro::sine(way - 0.04f);
    for (int ring = 0; ring < kRings; ++ring) {
        // Ring 0 starts at a distance of 100 and ring 14 at 170. Only distances from 0 up to 100
        // are drawn, so the outer rings appear later, and the last one reaches the duck after 8
        // seconds.
        const float start = 100 + 5.0f * float(ring), away = start - come;
        if (away < 0 || away >= 100)
            continue;
        // From 24 rays in the first ring down to 4 in the last, so the division by rays below
        // can't be by 0.
        const int rays = int(24 - float(ring) * 10 / 7);
        const float turn = (5 * away - 30 * mEffectTime) * (ring % 2 ? -1.0f : 1.0f);
        for (int ray = 0; ray < rays; ++ray) {
            const float angle = (float(ray) * 360 / float(rays) + turn) * Tessaro::kDegree;
            const Vector2 out(Tessaro::cosine(angle), Tessaro::sine(angle));
            const Vector2 head = centre + out * away;
            // The first argument equals come - came, the way that the star has covered in the last
            // 0.2 seconds. The tail therefore points outwards and gets shorter as the star slows
            // down.
            const Vector2 tail = head + out * std::min(start - came - away, kLongest);
            batch.drawLine(head, tail, 0.8f, Tessaro::faded(Tessaro::Inks::kCream, 0.25f), 4);
            batch.drawQuad(star, {.centre = head, .size = {2.25f, 2.25f}, .angle = away / 4, .layer = 5});
        }
    }
}

void StarSeed::_drawFlash(Tessaro::SpriteBatch& batch) const {
    if (mLevel && mEffectTime < 0.5f) {
        const Tessaro::AABB view = mLevel->cameraBounds();
        // Stays at 1 for the first quarter of a second, and falls after that.
        const float glow = 1 - std::clamp(2 * mEffectTime - 0.5f, 0.0f, 1.0f);
        batch.drawQuad(
            {.centre = view.centre(), .size = view.size(), .color = Tessaro::faded({}, glow * 0.6f)});
    }
    // Reaches 1 after 2.5 seconds, when the ring has its full size and is invisible. After 1.25
    // seconds, its progress is 0.125 and its opacity 0.3.
    const float growth = 0.4f * mEffectTime;
    drawFillRing(batch, {.centre = getWorldPosition2D(),
                         .color = Tessaro::faded(Tessaro::Inks::kCream, 0.6f * (1 - growth)),
                         .progress = std::min(growth * growth * growth, 1.0f),
                         .radius = 125,
                         .thickness = 4,
                         .segments = 64,
                         .fadeInner = true,
                         .waves = 7});
}

}
