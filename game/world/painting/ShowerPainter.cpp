/*
 * Sorts the particles that come from a character into falling ones, which become jets or short
 * drops, and slower ones, which are counted for the puddle. update() rebuilds the jets each time,
 * while the puddle and the leaping drops carry over from frame to frame. The draw functions only
 * read this state, so update() has to run before them.
 */
#include "game/world/painting/ShowerPainter.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/objects/InteractiveObject.h"   // LevelFriend.h only declares this class
#include "game/world/LevelFriend.h"

#include <algorithm>
#include <numeric>

namespace Fluvo {
namespace {

constexpr int kMostDrops = 40;   // of each fluid

struct Look {
    Tessaro::Color color, shade;
};
// Indexed by FluidType, so the rows have to keep its order.
constexpr Look kLooks[kFluidTypeCount] = {{{0xfc, 0xec, 0xce}, {0xd8, 0xb4, 0x8e}},
                                          {{0x55, 0xc8, 0xcc}, {0x27, 0x96, 0xac}},
                                          {{0xb5, 0x60, 0x7f}, {0x7b, 0x34, 0x57}},
                                          {{0xc3, 0xc0, 0x4a}, {0x7d, 0x81, 0x26}},
                                          {{0x8a, 0x56, 0x38}, {0x6a, 0x3d, 0x2e}}};

}

ShowerPainter::ShowerPainter() {
    for (Tessaro::ParticleSystem& drops : mDrops)
        drops.init(kMostDrops);
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    mStreak = textures.getTexture("/Fluvo/Textures/shower_streak.webp");
    mDrop.push_back(textures.getTexture("/Fluvo/Textures/shower_drop.webp"));
}

void ShowerPainter::update(const FluidSimulation& fluid, const LevelFriend& resident, float dt) {
    constexpr float kFast = 0.12f;   // units a frame
    constexpr float kHalfHead = 5.5f;
    // Units below the middle of the room. Fluid below the floor has run out of the room.
    constexpr float kKnees = 2, kFloor = 13;
    constexpr float kGravity = 60;
    constexpr float kDropLength = 0.25f, kJetLength = 3;   // fractions of the particle's trail
    constexpr float kShowerHeadHeight = 2.6f;              // it hides the upper ends of the jets
    const Vector2 room = resident.getPlace(), crown = resident.getCrown();
    const float highest = resident.getShowerPlace().y - kShowerHeadHeight;
    mJets.clear();
    Counts resting{};
    Vector2 floor = room;
    fluid.forEach([&](int particle) {
        if (!fluid.fromCharacter(particle))
            return;
        const Vector2 head = fluid.position(particle), before = fluid.trail(particle, 1);
        const FluidType kind = fluid.kindOf(particle);
        // To count as falling, a particle must have sunk by at least 0.12 in the last frame, and
        // by no less than it moved sideways: 0.2 down with 0.3 aside is not a jet.
        if (before.y - head.y < std::max(kFast, std::abs(before.x - head.x))) {
            if (head.y < room.y - kKnees && head.y > room.y - kFloor) {
                ++resting[kind];
                floor.y = std::min(floor.y, head.y);
            }
            return;
        }
        // Beside the friend, jets have broken into drops.
        const Vector2 way = fluid.trail(particle, FluidSimulation::kTrail - 1) - head;
        const bool isBesideFriend = head.y < crown.y || std::abs(head.x - room.x) > kHalfHead;
        // `way` leads back along the trail, so the quotient is the fraction of it at which a jet
        // reaches `highest`: 3 units below, with way.y at 2, it is 1.5. From above that height it
        // would be negative, and no jet is added.
        const float length = isBesideFriend ? kDropLength : std::min(kJetLength, (highest - head.y) / way.y);
        if (length > 0)
            mJets.push_back({kind, head, head + way * length});
        // The top of the head is a parabola, 3 units lower at its sides: at an `aside` of 0.5 it
        // is 0.75 lower. Comparing both frames makes a drop leap only when the particle crosses
        // this line.
        const float aside = (head.x - crown.x) / kHalfHead;
        const float top = crown.y - aside * aside * 3;
        if (std::abs(aside) < 1 && head.y < top && before.y >= top)
            _leap(kind, {head.x, top}, aside);
    });
    // Without resting particles the puddle keeps its place, so that it shrinks where it was.
    if (floor.y < room.y)
        mPuddle = floor;
    _spread(resting, dt);
    for (Tessaro::ParticleSystem& drops : mDrops) {
        for (int i = 0; i <= drops.getHighestIndex(); ++i)
            drops[i].force = {0, -kGravity};
        drops.step(dt);
    }
}

void ShowerPainter::_leap(FluidType kind, Vector2 from, float aside) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    Tessaro::Particle* drop = mDrops[kind].spawn();
    // Without a particle to use, this leap is left out.
    if (!drop)
        return;
    // Drops tend to fly outwards: at an `aside` of 0.5 the sideways speed is between -1 and 9
    // before the division by kRate.
    drop->launch(from, Vector2(aside * 8 + chance.between(-5, 5), chance.between(6, 14)) /
                           Tessaro::Particle::kRate);
    drop->size = drop->startSize = {0.7f, 0.7f};
    drop->endSize = {0.1f, 0.1f};
    drop->mass = drop->inverseMass = 1;
    drop->setLife(chance.between(0.25f, 0.45f));
    drop->fadeOutTime = 0;   // it shrinks instead, because overlapping pale drops would look like foam
}

void ShowerPainter::_spread(const Counts& resting, float dt) {
    constexpr float kWidest = 19, kFull = 16, kSpeed = 3;
    const int drops = std::accumulate(resting.begin(), resting.end(), 0);
    // Keeps the last kind when nothing rests, because the puddle is still drawn while it shrinks.
    if (drops > 0)
        mPuddleKind = FluidType(std::ranges::max_element(resting) - resting.begin());
    // 4 resting particles give half the full width, 9.5; 16 or more give all 19.
    const float width = kWidest * std::min(std::sqrt(float(drops) / kFull), 1.0f);
    // The limit of 1 keeps a long frame from overshooting the width.
    mPuddleWidth += (width - mPuddleWidth) * std::min(kSpeed * dt, 1.0f);
}

void ShowerPainter::drawBehind(Tessaro::SpriteBatch& batch) const {
    constexpr float kWidth = 0.6f;
    if (mPuddleWidth > 1) {
        const Look& look = kLooks[mPuddleKind];
        const Vector2 size(mPuddleWidth, 1.4f);
        batch.drawQuad(mDrop[0], {.centre = mPuddle, .size = size, .color = look.shade});
        // Smaller and raised, so that the shade shows as a rim mainly at the bottom.
        batch.drawQuad(
            mDrop[0],
            {.centre = mPuddle + Vector2(0, 0.3f), .size = size * Vector2(0.94f, 0.8f), .color = look.color});
    }
    for (const Jet& jet : mJets) {
        const Vector2 way = jet.head - jet.tail;
        const Tessaro::Color color = kLooks[jet.kind].color;
        batch.drawQuad(mStreak, {.centre = jet.head - way / 2,
                                 .size = {way.length(), kWidth},
                                 .color = color,
                                 .angle = Tessaro::angleOf(way.x, way.y)});
        // Rounds off the streak with a drop of the same width at each end.
        for (const Vector2 end : {jet.head, jet.tail})
            batch.drawQuad(mDrop[0], {.centre = end, .size = {kWidth, kWidth}, .color = color});
    }
}

void ShowerPainter::drawInFront(Tessaro::SpriteBatch& batch) const {
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        mDrops[std::size_t(kind)].draw(batch, mDrop, kLooks[kind].color, 0);
}

}
