/*
 * Keeps track of how much soil still covers a lost thing and has it collected once enough is gone.
 * lookAround() measures the cover and passes a state to _setState(), which restarts the state's
 * clock and tells the level at the first Free. From then on update() runs the fade, which ends in
 * requestRemoval(). The same clock drives the swinging shine and the glint that drawOverlay()
 * shows while the thing is buried and not yet owned.
 */
#include "game/objects/Collectible.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"
#include "game/ground/Soil.h"
#include "game/objects/LevelServices.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr int kBody = 0;   // indices of background sprites
constexpr int kShine = 1;

}

Collectible::Collectible(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Collectible, position, scale, angle) {
    mGlint = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/magic_star_yellow.png");
    mIsOn = false;
    mIsInteractive = true;
    auto& chance = Tessaro::Chance::show();
    mSpin = chance.between(0.01f, 0.015f) * (chance.below(2) ? 1.0f : -1.0f);
}

void Collectible::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    if (!p.keyExists("CollectibleID"))
        return;
    mId = p.getInt("CollectibleID");
    mIsOwned = p.getInt("VexoMode") == 1 ? GameSettings::isEvilObjectUnlocked(mId)
                                         : GameSettings::isCollectibleUnlocked(mId);
    if (mIsOwned)
        mColor = Tessaro::faded({}, 0.5f);
}

// Uses the colour that loadProperties() chose, so the properties must be loaded first. The shine's
// scale at rest is kept because update() scales from it, which stops the changes from adding up.
void Collectible::definitionLoaded() {
    for (int i : {kBody, kShine})
        if (Sprite* sprite = mSprites.get(ObjectSprites::Background, i))
            sprite->setColor(mColor);
    if (const Sprite* shine = mSprites.get(ObjectSprites::Background, kShine))
        mShineScale = shine->getLocalScale2D();
}

// The thing counts as free as soon as it looks free, although a few of its cells may still contain soil.
void Collectible::lookAround(const Soil& soil) {
    const Tessaro::AABB& box = shapes().bounds();
    // Rows are numbered against y, so the first row is at max.y.
    const GridCell first = soil.grid().getCellAtPosition({box.min.x, box.max.y});
    const GridCell last = soil.grid().getCellAtPosition({box.max.x, box.min.y});
    constexpr float kEnough = 0.85f;   // fraction of its cells
    int cells = 0, open = 0;
    // Only cells whose centre lies in the shape count. With 20 such cells, 18 open ones give Free,
    // 16 give Seen and 0 give Buried.
    for (int row = first.row; row <= last.row; ++row)
        for (int column = first.column; column <= last.column; ++column)
            if (shapes().findContaining(soil.grid().getCellCenter({column, row})) >= 0) {
                ++cells;
                open += soil.at({column, row}) == kEmpty;
            }
    _setState(float(open) >= kEnough * float(cells) ? Free : open > 0 ? Seen : Buried);
}

void Collectible::_setState(State state) {
    if (state == mState)
        return;
    mState = state;
    mStateTime = 0;
    // mFade is -1 until the first Free, so the level is told once, even if soil falls back and is
    // dug again.
    if (state != Free || mFade >= 0)
        return;
    mFade = 0;
    if (mLevel)
        mLevel->collected(*this);
}

void Collectible::update(float dt) {
    InteractiveObject::update(dt);
    mStateTime += dt;
    if (mFade >= 0)
        _fadeAway(dt);
    Sprite* body = mSprites.get(ObjectSprites::Background, kBody);
    Sprite* shine = mSprites.get(ObjectSprites::Background, kShine);
    if (!body || !shine)
        return;
    const float wave = Tessaro::sine(mStateTime * 8);
    if (mState == Seen)
        shine->setLocalAngle(wave * 8 * Tessaro::kDegree);
    else if (mState == Free)
        shine->setLocalScale(mShineScale * (1 + std::max(wave * 0.1f, 0.0f)));
    body->setLocalAngle(body->getLocalAngle() + mSpin);
}

void Collectible::drawOverlay(Tessaro::SpriteBatch& batch) {
    constexpr float kPause = 3.5f, kGlint = 0.8f, kSize = 5, kOpacity = 0.55f;
    // Negative for the first 2.7 of every 3.5 seconds, then 0 to 0.8. At mStateTime 3.1 it is 0.4,
    // so light is sin(pi / 2) = 1 and the glint is at its largest.
    const float time = std::fmod(mStateTime, kPause) - (kPause - kGlint);
    if (mState != Buried || mIsOwned || time < 0)
        return;
    const float light = Tessaro::sine(time / kGlint * Tessaro::kPi);
    batch.drawQuad(mGlint, {.centre = getWorldPosition2D(),
                            .size = Vector2(kSize, kSize) * light,
                            .color = Tessaro::faded({}, kOpacity * light),
                            .angle = time});
}

void Collectible::_fadeAway(float dt) {
    // mFade counts seconds but also serves as the share of opacity lost, so the fade takes one
    // second.
    mFade += dt;
    if (Sprite* shine = mSprites.get(ObjectSprites::Background, kShine))
        shine->setColor({0, 0, 0, 0});
    if (Sprite* body = mSprites.get(ObjectSprites::Background, kBody))
        body->setColor(Tessaro::faded(mColor, 1 - mFade));
    if (mFade >= 1)
        requestRemoval();
}

}
