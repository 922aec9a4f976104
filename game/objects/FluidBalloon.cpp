/*
 * Models a soft balloon that fills at a spout, grows with its contents and bursts. attachToSpout()
 * ties balloon and spout to each other. Drops enter through addContents(), which resizes the body
 * through _fitSize() and lets go of the spout when the balloon is full. update() pins the mouth to
 * the spout and pops the balloon if too many corners are stretched. pop() asks for removal and
 * tells the level, but leaves the drops in mContents until releaseContents() puts them into the
 * fluid. Balloon and spout know each other, so every parting has to clear both sides.
 */
#include "game/objects/FluidBalloon.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/PropertyReading.h"
#include "game/objects/Prospects.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

namespace Fluvo {

namespace {

constexpr float kTapSeconds = 0.5f;
constexpr float kHoldSeconds = 0.33f;   // after this time, the finger digs beside the balloon
constexpr float kGapToSpout = 0.4f;     // from the spout's mouth to the balloon's
constexpr int kMostDrops = 10000;       // limits the values in level files; more than a level can hold
constexpr float kSmallest = 0.1f;       // smallest scale, so that the size is never 0

}

FluidBalloon::FluidBalloon(Vector2 position, Vector2 scale, float angle)
    : SoftBody(ObjectType::Balloon, position, scale, angle) {
    mIsInteractive = true;
}

FluidBalloon::~FluidBalloon() {
    if (mSpout)
        mSpout->setSink(nullptr);
}

void FluidBalloon::loadProperties(const PropertyList& p) {
    SoftBody::loadProperties(p);
    // Kept apart because addContents() derives mGravityScale from it each time; working on the
    // current value would add up the lift.
    mOwnGravity = mGravityScale;
    mDryness = p.getFloat("ParticleDryness", mDryness);
    mMinimum = std::clamp(p.getInt("MinParticles", mMinimum), 0, kMostDrops);
    mMaximum = std::clamp(p.getInt("MaxParticles", mMaximum), 0, kMostDrops);
    mMaximumSteam = std::max(p.getInt("MaxSteamParticles", mMaximumSteam), 1);
    mSteamLift = p.getFloat("SteamLift", mSteamLift);
    mMinimumScale = p.getVector2("MinScale", mMinimumScale);
    mMaximumScale = p.getVector2("MaxScale", mMaximumScale);
    for (Vector2* scale : {&mMinimumScale, &mMaximumScale})
        *scale = {std::max(scale->x, kSmallest), std::max(scale->y, kSmallest)};
    mMouthCorner = std::size_t(std::max(p.getInt("AttachVertIndex", int(mMouthCorner)), 0));
    mMouthSprite = p.getInt("MouthSpriteIndex", mMouthSprite);
    mAttachedMouthScale = p.getFloat("MouthSpriteAttachScaleFactor", mAttachedMouthScale);
    mPopStretchMinimum = p.getFloat("StretchPopThresholdMin", mPopStretchMinimum);
    mPopStretchMaximum = p.getFloat("StretchPopThresholdMax", mPopStretchMaximum);
    mPopCorners = p.getInt("StretchPopVertThreshold", mPopCorners);
    mPoisonSprite = p.getInt("ContaminatedSpriteIndex", mPoisonSprite);
    mSteamSprite = p.getInt("SteamSpriteIndex", mSteamSprite);
    mMudSprite = p.getInt("MudSpriteIndex", mMudSprite);
    mWaterSprite = p.getInt("WaterSpriteIndex", mWaterSprite);
    if (p.keyExists("InitialParticles")) {
        mContents.clear();
        const auto words = readWords(p, "InitialParticles");
        // Words come in pairs of kind and count; a last word without a partner is skipped. The
        // limits must be read before this, because addContents() cuts the count to mMaximum.
        for (std::size_t i = 0; i + 1 < words.size(); i += 2)
            addContents(stringToFluidType(words[i]), Tessaro::Property(words[i + 1]).asInt(), mDryness);
    }
}

void FluidBalloon::definitionLoaded() {
    SoftBody::definitionLoaded();
    if (const Sprite* mouth = _mouth()) {
        mMouthScale = mouth->getLocalScale2D();
        mMouthAngle = mouth->getLocalAngle();
    }
    // _fitSize() stops early while there is no shape, so contents loaded before the definition get
    // their full effect only here.
    _fitSize();
    refreshShapes(true);
}

int FluidBalloon::countOfKind(FluidType kind) const {
    return int(std::count_if(mContents.begin(), mContents.end(),
                             [kind](const Content& c) { return c.kind == kind; }));
}

void FluidBalloon::addProspects(Prospects& prospects) const {
    InteractiveObject::addProspects(prospects);
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        if (const int drops = countOfKind(FluidType(kind)); drops > 0)
            prospects.supplies.push_back(
                {.kind = FluidType(kind), .drops = drops, .exit = getWorldPosition2D(), .canTravel = true});
}

float FluidBalloon::getFillFraction() const {
    // With minimum 10 and maximum 110, 60 drops give 0.5, and 10 or fewer give 0. The divisor is
    // at least 1, so equal limits don't divide by 0.
    return std::clamp(float(int(mContents.size()) - mMinimum) / float(std::max(mMaximum - mMinimum, 1)), 0.0f,
                      1.0f);
}

void FluidBalloon::_fitSize() {
    const float fill = getFillFraction();
    setLocalScale(lerp(mMinimumScale, mMaximumScale, fill));
    mPopStretch = mPopStretchMinimum + (mPopStretchMaximum - mPopStretchMinimum) * fill;
    if (mShapes.count() == 0 || mShapes.local(0).empty())
        return;
    mMouthCorner = std::min(mMouthCorner, mShapes.local(0).size() - 1);
    // The distance from the middle to the mouth corner. update() divides by it, hence the lower
    // limit.
    mReach = std::max((mShapes.local(0)[mMouthCorner] * getLocalScale2D()).length(), 0.01f);
    measureSprings();
}

void FluidBalloon::addContents(FluidType kind, int count, float dryness) {
    // Drops beyond the maximum are left out silently; for a full balloon the count is 0 and
    // nothing below runs.
    count = std::min(count, mMaximum - int(mContents.size()));
    if (count <= 0)
        return;
    if (kind == kOoze) {
        pop(Ooze);
        return;
    }
    mContents.insert(mContents.end(), std::size_t(count), {kind, dryness});
    // Poison spoils all water and mud in the balloon, and water that is added to poison spoils
    // too. Steam stays as it is.
    if (kind == kPoison || (kind == kWater && countOfKind(kPoison) > 0))
        for (Content& content : mContents)
            if (content.kind == kWater || content.kind == kMud)
                content = {kPoison, 0};
    _fitSize();
    // Reported while mSpout is still set, because a full balloon lets go just below.
    if (mLevel && mSpout)
        mLevel->balloonFilled(*this, kind);
    if (int(mContents.size()) == mMaximum)
        attachToSpout(nullptr);
    // Full lift is reached at three quarters of mMaximumSteam: with 40, 15 drops give half the
    // lift and 30 give all of it.
    const float steam = float(countOfKind(kSteam)) / (float(mMaximumSteam) * 0.75f);
    mGravityScale = mOwnGravity - mSteamLift * std::clamp(steam, 0.0f, 1.0f);
}

void FluidBalloon::attachToSpout(Spout* spout) {
    if (mSpout == spout)
        return;
    if (mSpout) {
        mSpout->setSink(nullptr);
        if (mLevel)
            mLevel->balloonLetGo(*this);
    }
    mSpout = spout;
    if (mSpout)
        mSpout->setSink(this);
    if (Sprite* mouth = _mouth()) {
        mouth->playAnimation(mSpout ? "spout" : "bind");
        // The neck from _drawNeck() takes the sprite's place while attached; the hidden sprite
        // still supplies its picture.
        mouth->setVisible(!mSpout);
        mouth->setLocalAngle(mMouthAngle);
    }
    if (mSpout && !masses().empty())
        _hang();
}

// Places the balloon at the spout, in the position in which it would come to rest.
void FluidBalloon::_hang() {
    const Vector2 mouth = mSpout->getMouthPosition(kGapToSpout);
    const Vector2 out = (mouth - mSpout->getMouthPosition()).normalized();
    const Vector2 corner = mShapes.local(0)[mMouthCorner];
    // Turns the body so that the mouth corner points back at the spout. For a spout aiming down,
    // out is (0, -1) and -out is at 90 degrees; a corner at (0, 5) is there already, so the angle
    // is 0.
    setLocalAngle(Tessaro::angleOf(-out.x, -out.y) - Tessaro::angleOf(corner.x, corner.y));
    setLocalPosition(mouth + out * mReach);
    refreshShapes(true);
}

Vector2 FluidBalloon::getMouth() const {
    return masses().empty() ? getWorldPosition2D() : masses()[mMouthCorner].position;
}

void FluidBalloon::objectRemoved(InteractiveObject& other) {
    if (mSpout == &other)
        attachToSpout(nullptr);
}

void FluidBalloon::blasted(bool isHit) {
    if (isHit)
        pop(Blast);
}

void FluidBalloon::pop(PopReason reason) {
    if (isRemovalRequested())
        return;
    // Comes before the calls below, so that a pop() that they lead to returns at once and the
    // level hears of it only once.
    requestRemoval();
    attachToSpout(nullptr);
    if (mLevel)
        mLevel->balloonPopped(*this, reason);
}

void FluidBalloon::touchUp(Vector2) {
    // A tap frees a balloon from its spout and pops a loose one. A press time of -1 means that no
    // press is being timed.
    if (mPressTime >= 0 && mPressTime < kTapSeconds) {
        if (mSpout)
            attachToSpout(nullptr);
        else
            pop(Tapped);
    }
    mPressTime = -1;
}

float FluidBalloon::getTouchRadius() const {
    return mPressTime >= kHoldSeconds ? 0 : InteractiveObject::getTouchRadius();
}

bool FluidBalloon::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (isRemovalRequested())
        return false;
    if (fluid.kindOf(particle) != kOoze)
        return SoftBody::handleParticle(fluid, particle, shape);
    pop(Ooze);
    return true;
}

void FluidBalloon::update(float dt) {
    SoftBody::update(dt);
    if (mPressTime >= 0)
        mPressTime += dt;
    if (masses().empty())
        return;
    if (mSpout) {
        // Pinned after the physics step, which may have moved it. Setting `previous` too leaves no
        // difference between the two that could act as speed.
        Mass& held = masses()[mMouthCorner];
        held.position = held.previous = mSpout->getMouthPosition(kGapToSpout);
        held.velocity = {};
    }
    _placeMouth();
    refreshShapes(false);
    int stretched = 0;
    // With mReach 5 and mPopStretch 1.6, a corner counts from a stretch of 8. mPopCorners has to
    // be at least 1, or the balloon pops at once.
    for (std::size_t i = 0; i < masses().size(); ++i)
        stretched += stretch(i) / mReach >= mPopStretch;
    if (stretched >= mPopCorners)
        pop(Stretched);
}

void FluidBalloon::_placeMouth() {
    Sprite* mouth = _mouth();
    if (!mouth)
        return;
    mouth->setLocalPosition(
        worldToLocal(mSpout ? mSpout->getMouthPosition() : masses()[mMouthCorner].position));
    // The division cancels the balloon's growth: at twice the minimum scale the factor is 0.5, so
    // the mouth keeps its size in the world.
    mouth->setLocalScale(mMouthScale * (mSpout ? mAttachedMouthScale : 1) * mMinimumScale /
                         getWorldScale2D());
    if (mSpout)
        mouth->setLocalAngle(mSpout->getWorldAngle() + Tessaro::kPi / 2 - getWorldAngle() + mMouthAngle);
}

// Finds places for the drops around the middle of the balloon. The places are as far apart as drops must be.
// There is no soil between them, so that drops can't get through walls. Returns fewer places if there isn't
// enough room.
std::vector<Vector2> FluidBalloon::_findRoom(std::size_t drops) const {
    constexpr float kApart = 1.1f;
    struct Place {
        int x, y;   // steps from the middle
        int away() const { return x * x + y * y; }
        // Nearest first. x and y settle ties; without them the sets would take places at equal
        // distance for the same one.
        bool operator<(const Place& o) const {
            return std::tuple(away(), x, y) < std::tuple(o.away(), o.x, o.y);
        }
    };
    const Vector2 size = mShapes.bounds().size();
    // For a size of 10 and 16 drops this is 0.85 * 10 / 4 = 2.125; for 100 drops 0.85 is too close
    // and kApart is used.
    const float step =
        std::max(0.85f * std::min(size.x, size.y) / std::ceil(std::sqrt(float(drops))), kApart);
    const auto isOpen = [&](float x, float y) {
        const Material material =
            mLevel ? mLevel->materialAt(getWorldPosition2D() + Vector2(x, y) * step) : kEmpty;
        return material == kEmpty || material == kFixed;
    };
    std::vector<Vector2> found;
    // The middle is taken untested, so that one or more drops find at least one place.
    std::set<Place> rim = {{0, 0}}, known = rim;
    while (!rim.empty() && found.size() < drops) {
        const Place here = *rim.begin();
        rim.erase(rim.begin());
        found.push_back(getWorldPosition2D() + Vector2(float(here.x), float(here.y)) * step);
        for (const auto& [dx, dy] : {std::pair(1, 0), std::pair(-1, 0), std::pair(0, 1), std::pair(0, -1)}) {
            const Place next = {here.x + dx, here.y + dy};
            const float halfX = float(here.x) + 0.5f * float(dx), halfY = float(here.y) + 0.5f * float(dy);
            // The point halfway is tested as well, to notice a wall thinner than a step. A blocked
            // place isn't marked as known, as it may be reached from another side.
            if (!known.count(next) && isOpen(halfX, halfY) && isOpen(float(next.x), float(next.y))) {
                known.insert(next);
                rim.insert(next);
            }
        }
    }
    return found;
}

void FluidBalloon::releaseContents(FluidSimulation& fluid) {
    const std::vector<Vector2> places = _findRoom(mContents.size());
    for (std::size_t i = 0; i < mContents.size(); ++i) {
        // If places are short they are used again: with 4 places, drop 5 goes to place 1. Without
        // drops, the loop doesn't run and there is no modulo by 0.
        const int drop = fluid.addParticle(mContents[i].kind, places[i % places.size()]);
        if (drop == kNoParticle)
            continue;
        fluid.dryness(drop) = mContents[i].dryness;
        fluid.slowDown(drop, 0.1f, 8);
    }
    mContents.clear();
}

void FluidBalloon::draw(Tessaro::SpriteBatch& batch, int layer) {
    SoftBody::draw(batch, layer);
    if (layer != 0 || mContents.empty())
        return;
    const struct {
        FluidType kind;
        int sprite;
    } tints[] = {{kPoison, mPoisonSprite}, {kSteam, mSteamSprite}, {kMud, mMudSprite}};
    int most = int(mContents.size());
    for (const auto& tint : tints)
        most -= countOfKind(tint.kind);   // the rest is water
    int sprite = most > 0 ? mWaterSprite : -1;
    // A tint wins a tie against water, but the + 1 makes a later tint need more than an earlier
    // one: 5 poison, 5 steam and 5 water show poison.
    for (const auto& tint : tints)
        if (const int count = countOfKind(tint.kind); count > 0 && count >= most) {
            most = count + 1;
            sprite = tint.sprite;
        }
    if (sprite >= 0)
        drawMesh(batch, sprite, 10);
}

void FluidBalloon::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    if (mSpout && layer == 0 && !masses().empty())
        _drawNeck(batch);
}

void FluidBalloon::_drawNeck(Tessaro::SpriteBatch& batch) const {
    const Sprite* picture = _mouth();
    const Tessaro::SpriteAnimation* animation = picture ? picture->getCurrentAnimation() : nullptr;
    const Tessaro::SpriteFrame* frame = animation ? animation->getCurrentFrame() : nullptr;
    if (!frame)
        return;
    // The neck goes from the rim of the spout to the mouth of the balloon, and on to where the body begins.
    constexpr float kToRim = 2.3f, kToBody = 1.33f, kHalfWidth = 2.5f, kMouthInPicture = 0.65f;
    const Vector2 mouth = getMouth(), out = mSpout->getAim();
    const Vector2 in = (getWorldPosition2D() - mouth).normalized();
    // Three cross-sections; the middle one faces halfway between the other two, so the bend is
    // spread over both pieces.
    const struct {
        Vector2 place, along;
        float v;
    } rings[] = {{mouth - out * kToRim, out, 0},
                 {mouth, (out + in).normalized(), kMouthInPicture},
                 {mouth + in * kToBody, in, 1}};
    Tessaro::SpriteBatch::Vertex strip[6];
    for (int i = 0; i < 3; ++i) {
        const Vector2 aside = Vector2(-rings[i].along.y, rings[i].along.x) * kHalfWidth;
        strip[2 * i] = {rings[i].place + aside, {0, rings[i].v}, {}};
        strip[2 * i + 1] = {rings[i].place - aside, {1, rings[i].v}, {}};
    }
    batch.drawStrip(frame->texture, strip, 6);
}

}
