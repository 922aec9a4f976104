/*
 * Shows the fluid marked fromCharacter as streaks, splashes and a puddle, and only reads the
 * simulation. Each update sorts these particles by their movement: falling ones become jets, and
 * slow ones well below the crown feed the puddle. Jets are rebuilt every time, while splash drops
 * and the puddle carry over. Drawing is split in two, so that the caller can put something between
 * jets and splashes.
 */
#include "game/world/Shower.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"

namespace Fluvo {
namespace {

constexpr std::size_t kMostDrops = 40;

struct Look {
    Tessaro::Color color, shade;
};
// Indexed by FluidType, so the rows must keep the order of that enum.
constexpr Look kLooks[kFluidTypeCount] = {{{0xfc, 0xec, 0xce}, {0xd8, 0xb4, 0x8e}},
                                          {{0x55, 0xc8, 0xcc}, {0x27, 0x96, 0xac}},
                                          {{0xb5, 0x60, 0x7f}, {0x7b, 0x34, 0x57}},
                                          {{0xc3, 0xc0, 0x4a}, {0x7d, 0x81, 0x26}},
                                          {{0x8a, 0x56, 0x38}, {0x6a, 0x3d, 0x2e}}};

}

Shower::Shower() {
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    mStreak = textures.getTexture("/Fluvo/Textures/shower_streak.webp");
    mDrop = textures.getTexture("/Fluvo/Textures/shower_drop.webp");
    mDrops.reserve(kMostDrops);
}

void Shower::update(const FluidSimulation& fluid, Vector2 crown, float dt) {
    constexpr float kFast = 0.12f;   // units a frame
    constexpr float kCap = 5.5f;     // half as wide as his head
    mJets.clear();
    int resting = 0;
    Vector2 floor = crown;
    fluid.forEach([&](int particle) {
        if (!fluid.fromCharacter(particle))
            return;
        const Vector2 head = fluid.position(particle), before = fluid.trail(particle, 1);
        const FluidType kind = fluid.kindOf(particle);
        // A jet falls at least 0.12 and no less than it moves sideways: 0.2 down with 0.3 aside
        // isn't one. Slow fluid near the crown counts as neither jet nor puddle.
        if (before.y - head.y < std::max(kFast, std::abs(before.x - head.x))) {
            if (head.y < crown.y - kCap) {
                ++resting;
                floor.y = std::min(floor.y, head.y);
                mPuddle.kind = kind;
            }
            return;
        }
        mJets.push_back({head, fluid.trail(particle, FluidSimulation::kTrail - 1), kind});
        const float aside = (head.x - crown.x) / kCap;
        // The head is taken as a parabola: at an aside of 0.5 its surface lies 0.75 below the
        // crown, at the edge 3. A particle splashes only when it passes from on or above this
        // surface to below it.
        const float top = crown.y - aside * aside * 3;
        if (std::abs(aside) < 1 && head.y < top && before.y >= top)
            _leap({head.x, top}, aside, kind);
    });
    _spread(floor, resting, dt);
    constexpr float kGravity = 60;
    for (Drop& drop : mDrops) {
        drop.speed.y -= kGravity * dt;
        drop.position += drop.speed * dt;
        drop.secondsLeft -= dt;
    }
    std::erase_if(mDrops, [](const Drop& drop) { return drop.secondsLeft <= 0; });
}

void Shower::_leap(Vector2 from, float aside, FluidType kind) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    if (mDrops.size() < kMostDrops)
        mDrops.push_back({from,
                          {aside * 8 + chance.between(-5, 5), chance.between(6, 14)},
                          chance.between(0.3f, 0.5f),
                          kind});
}

void Shower::_spread(Vector2 floor, int drops, float dt) {
    constexpr float kWidest = 19, kFull = 16, kSpeed = 3;
    // Without resting drops the puddle stays where it was while it shrinks.
    if (drops > 0)
        mPuddle.centre = floor;
    // 4 resting drops give half the full width, 9.5; from 16 on it stays at 19.
    const float width = kWidest * std::min(std::sqrt(float(drops) / kFull), 1.0f);
    // Closes part of the gap, 5 percent at 60 steps a second; the limit of 1 keeps a long step
    // from overshooting.
    mPuddle.width += (width - mPuddle.width) * std::min(kSpeed * dt, 1.0f);
}

void Shower::drawBehind(Tessaro::SpriteBatch& batch) const {
    constexpr float kWidth = 0.75f, kLonger = 1.3f;
    if (mPuddle.width > 1) {
        const Look& look = kLooks[mPuddle.kind];
        const Vector2 size(mPuddle.width, 1.4f);
        batch.drawQuad(mDrop, {.centre = mPuddle.centre, .size = size, .color = look.shade});
        batch.drawQuad(mDrop, {.centre = mPuddle.centre + Vector2(0, 0.3f),
                               .size = size * Vector2(0.94f, 0.8f),
                               .color = look.color});
    }
    for (const Jet& jet : mJets) {
        // The added length trails behind: the centre lies half the stretched way back from the
        // head.
        const Vector2 way = (jet.head - jet.tail) * kLonger;
        batch.drawQuad(mStreak, {.centre = jet.head - way / 2,
                                 .size = {way.length() + kWidth, kWidth},
                                 .color = kLooks[jet.kind].color,
                                 .angle = Tessaro::angleOf(way.x, way.y)});
    }
}

void Shower::drawInFront(Tessaro::SpriteBatch& batch) const {
    for (const Drop& drop : mDrops)
        batch.drawQuad(mDrop, {.centre = drop.position,
                               .size = {0.8f, 0.8f},
                               .color = Tessaro::faded(kLooks[drop.kind].color, drop.secondsLeft / 0.15f)});
}

}
